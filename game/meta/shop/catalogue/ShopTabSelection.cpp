/*
 * Keeps a row of toggles, one for each title, and reports the index of the one that is turned on.
 * SetData replaces the row; a toggle that turns on reaches OnToggled, which posts the index found
 * by Selected. Silent changes let the owner move the selection without hearing of it.
 */
#include "game/meta/shop/catalogue/ShopTabSelection.h"

#include "engine/assets/Instantiate.h"

#include <algorithm>

namespace game {

void TabSectionItem::SetData(const std::string& title, engine::ToggleGroup& group) {
    textTitle->text = title;
    toggle->SetGroup(&group);
}

void TabSectionItem::Active(bool isOn, bool silent) {
    silent ? toggle->SetOnSilently(isOn) : toggle->SetOn(isOn);
}

void ShopTabSelection::SetData(const std::vector<std::string>& titles) {
    Clear();
    for (const std::string& title : titles) {
        TabSectionItem& tab = engine::Instantiate(*selectionItemPrefab, itemHolder.Get());
        tab.SetData(title, *toggleGroup);
        tab.toggle->onValueChanged.Add(this, &ShopTabSelection::OnToggled);
        sectionItems.emplace_back(&tab);
    }
    // Without titles there is nothing to select, and Selected then gives -1.
    SetSelect(0, true);
}

void ShopTabSelection::SetSelect(int index, bool silent) {
    for (int tab = 0; tab < std::ssize(sectionItems); ++tab) sectionItems[tab]->Active(tab == index, silent);
}

int ShopTabSelection::Selected() const {
    auto found = std::ranges::find_if(sectionItems, [](const auto& tab) { return tab->toggle->IsOn(); });
    return found == sectionItems.end() ? -1 : static_cast<int>(found - sectionItems.begin());
}

void ShopTabSelection::Clear() {
    for (const auto& tab : sectionItems) {
        // Unsubscribes first, so that a tab on its way out can't report a selection.
        tab->toggle->onValueChanged.Remove(this, &ShopTabSelection::OnToggled);
        Destroy(&tab->GetObject());
    }
    sectionItems.clear();
}

void ShopTabSelection::OnToggled(bool isOn) {
    // A switch turns one tab off and another on; only the latter is posted.
    if (isOn) onValueChanged.Post(Selected());
}

} // namespace game
