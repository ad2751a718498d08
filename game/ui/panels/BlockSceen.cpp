/*
 * Shows one shared panel that blocks input, and remembers in `indexOn` who owns it. While there is
 * an owner, `TurnOff` is ignored and only `Hide` with the same index closes the panel.
 */
#include "game/ui/panels/BlockSceen.h"

#include "engine/core/App.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/ui/panels/PanelM.h"

using namespace engine;

namespace game {
namespace {

const PerApp<int> indexOn; // whose it is; 0 is nobody's

} // namespace

BlockSceen* BlockSceen::Show(const std::string& message, int index) {
    auto* panel = PanelM::KeepOnTop<BlockSceen>();
    panel->txt->text = message.empty() ? "Processing" : message;
    panel->btnCancel->GetObject().SetActive(false);
    // Index 0 leaves an earlier owner in place, while another index replaces it: after 3 and then
    // 7, only `Hide(7)` closes the panel.
    if (index != 0) *indexOn = index;
    return panel;
}

std::pair<BlockSceen*, CancelToken> BlockSceen::ShowWithCancelButton(const std::string& message) {
    BlockSceen* panel = Show(message);
    // A new source for each call, so that an earlier cancel doesn't reach this token. The button
    // only cancels the token; the panel stays until it is turned off.
    panel->_cts = {};
    panel->btnCancel->GetObject().SetActive(true);
    return {panel, panel->_cts.Token()};
}

void BlockSceen::Hide(int indexOff) {
    if (indexOff != *indexOn) return;
    *indexOn = 0;
    // The owner has to be reset before this, or `TurnOff` would return at once.
    if (auto* panel = PanelM::GetPanel<BlockSceen>()) panel->TurnOff();
}

void BlockSceen::AddListener() {
    btnCancel->onClick.Add(this, &BlockSceen::OnCancelClick);
}

void BlockSceen::TurnOff() {
    if (*indexOn != 0) return;
    BasePanel::TurnOff();
    _cts = {};
}

} // namespace game
