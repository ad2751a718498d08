#pragma once
#include "engine/core/Cancel.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/ui/panels/BasePanel.h"

#include <utility>

namespace game {

/// Keeps the player from tapping anything while something runs.
///
///     BlockSceen::ShowLoading(purchaseId);   // only its own `Hide(purchaseId)` ends it now
class BlockSceen final : public BasePanel, public IBackClickHandler {
public:
    engine::Ref<engine::Text> txt;
    engine::Ref<engine::Button> btnCancel;
    REFLECT_DERIVED(BlockSceen, BasePanel, txt, btnCancel)

    /// Without a message it says "Processing". With an index other than 0 it belongs to whoever gave it.
    static BlockSceen* Show(const std::string& message, int index = 0);
    static BlockSceen* ShowLoading(int index = 0) { return Show("Loading", index); }
    /// The token is cancelled by the player.
    static std::pair<BlockSceen*, engine::CancelToken> ShowWithCancelButton(const std::string& message);
    /// Ends the one of this owner.
    static void Hide(int indexOff);

    void AddListener() override;
    /// Does nothing while it belongs to somebody.
    void TurnOff() override;
    void AfterTurnOn() override {}
    void BackClick() override {}

private:
    void OnCancelClick() { _cts.Cancel(); }
    engine::CancelSource _cts;
};

} // namespace game
