#include "game/ui/tabs/TabBarItem.h"

namespace game {
namespace {

constexpr float restingAlpha = 0.65f; // of titles and icons while another tab is chosen

} // namespace

void TabBarItem::OnCreated() {
    button->onClick.Add(this, &TabBarItem::OnClicked);
}

void TabBarItem::SetData(int index, const BaseTabBarItemData* data, const ITabBar& bar) {
    TabIndex = index;
    if (!data) return;
    textTitle->text = data->title;
    if (imageIcon) imageIcon->sprite = data->icon;
}

void TabBarItem::SetTitle(const std::string& title) {
    textTitle->text = title;
    GetObject().SetName("Tab_" + title);
}

void TabBarItem::ShowChosen(bool isChosen) {
    highLightObject->SetActive(isChosen);
    textTitle->alpha = isChosen ? 1 : restingAlpha;
    if (imageIcon) imageIcon->alpha = textTitle->alpha;
}

void UserProfileTabItem::OnCreated() {
    button->onClick.Add(this, &UserProfileTabItem::OnClicked);
}

void UserProfileTabItem::SetData(int index, const BaseTabBarItemData* data, const ITabBar& bar) {
    TabIndex = index;
    tabCount = bar.TabCount;
    if (!data) return;
    normalTitleText->text = data->title;
    highlightedTitleText->text = data->title;
}

void UserProfileTabItem::SetVisible(bool isVisible) {
    canvasGroup->alpha = isVisible ? 1 : 0;
    canvasGroup->interactable = isVisible;
}

void UserProfileTabItem::Select(int) {
    HideSplitters();
    ShowChosen(true);
}

void UserProfileTabItem::Deselect(int selected) {
    ShowSplitters(selected);
    ShowChosen(false);
}

void UserProfileTabItem::ShowChosen(bool isChosen) {
    highLightObject->SetActive(isChosen);
    highlightedTitleText->GetObject().SetActive(isChosen);
    normalTitleText->GetObject().SetActive(!isChosen);
}

void UserProfileTabItem::ShowSplitters(int selected) {
    splitterLeft->SetActive(TabIndex != 0 && TabIndex - 1 != selected);
    splitterRight->SetActive(TabIndex != tabCount - 1 && TabIndex + 1 != selected);
}

void UserProfileTabItem::HideSplitters() {
    splitterLeft->SetActive(false);
    splitterRight->SetActive(false);
}

void PersonalLeaderboardTabItem::SetData(int index, const BaseTabBarItemData* data, const ITabBar& bar) {
    UserProfileTabItem::SetData(index, data, bar);
    auto* tab = dynamic_cast<const PersonalLeaderItemData*>(data);
    if (!tab) return;
    isLocked = tab->isLocked;
    lockObject->SetActive(isLocked);
}

void PersonalLeaderboardTabItem::Select(int) {
    HideSplitters();
    highLightObject->SetActive(true);
}

void PersonalLeaderboardTabItem::Deselect(int selected) {
    ShowSplitters(selected);
    highLightObject->SetActive(false);
}

void PersonalLeaderboardTabItem::OnClicked() {
    if (!isLocked) UserProfileTabItem::OnClicked();
}

} // namespace game
