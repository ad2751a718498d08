/*
 * Switches between the panels of the hero details. Initialize maps names to tabs and connects the
 * buttons, and ToggleTo turns one tab on and the others off.
 */
#include "game/meta/heroes/detail/TabGroupHeroInfo.h"

#include <fmt/format.h>
#include <stdexcept>

using namespace engine;

namespace game {

// Doesn't compare with the old state, so a repeated call opens or closes the panel again; Toggle
// and the click handler check first.
void TabHeroInfo::SetState(bool on) {
    isOn = on;
    imgIcon->sprite = on ? sprOnIcon : sprOffIcon;
    imgBgr->style = on ? sprOnBgr : sprOffBgr;
    on ? ownPanel->Open() : ownPanel->Close();
}

void TabGroupHeroInfo::Initialize() {
    // A filled map means the listeners are already attached.
    if (!dicTabHeroInfo.empty()) return;
    for (const auto& tab : tabHeroInfos) {
        if (!dicTabHeroInfo.emplace(tab->tabName, tab).second)
            throw std::logic_error(fmt::format("Two tabs are named {}", EnumName(tab->tabName)));
        tab->btnToggle->onClick.Add(this, [this, tab] {
            if (!tab->CurState()) ToggleTo(tab->tabName);
        });
    }
}

void TabGroupHeroInfo::Open() {
    APanel::Open();
    for (std::size_t i = 0; i < tabHeroInfos.size(); i++) tabHeroInfos[i]->SetState(i == 0);
}

void TabGroupHeroInfo::ToggleTo(TabName name) {
    Initialize();
    // Throws for a name without a tab, before the other tabs are changed.
    dicTabHeroInfo.at(name)->Toggle();
    for (const auto& tab : tabHeroInfos) {
        if (tab->tabName != name) tab->SetState(false);
    }
}

} // namespace game
