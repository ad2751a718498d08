#include "game/ui/tabs/TabBar.h"

#include "engine/assets/Instantiate.h"

namespace game {

void BaseTabBar::SelectTab(int index, bool shouldNotify) {
    currentSelectTabIndex = index;
    if (shouldNotify) onSelectTab.Post(index);
    for (const auto& item : items) {
        if (item->TabIndex == index) {
            item->Select(index);
        } else {
            item->Deselect(index);
        }
    }
}

void BaseTabBar::OnTabSelected(int index) {
    if (index != currentSelectTabIndex) SelectTab(index);
}

std::shared_ptr<BaseTabBarItemData> TabBar::Tab(std::string title, std::string icon) {
    auto tab = std::make_shared<BaseTabBarItemData>();
    tab->title = std::move(title);
    tab->icon = std::move(icon);
    return tab;
}

void TabBar::OnCreated() {
    if (autoInitialize) InitializeTabs();
}

void TabBar::InitializeTabs(const Tabs& tabs) {
    if (!autoInitialize) SetTabItems(tabs);
    TabCount = static_cast<int>(tabs.size());
    for (int index = 0; index < TabCount; index++) {
        BaseTabBarItem& item = index < std::ssize(items) ? *items[index] : AddItem();
        item.SetData(index, tabs[index].get(), *this);
        item.Show();
    }
    for (int index = TabCount; index < std::ssize(items); index++) items[index]->Hide();
    IsInitialized = true;
}

BaseTabBarItem& TabBar::AddItem() {
    BaseTabBarItem& item = engine::Instantiate(*itemPrefab, &tabHolder->GetObject());
    item.onSelect.Add(this, &TabBar::OnTabSelected);
    items.emplace_back(&item);
    return item;
}

void PersonalLeaderboardTabBar::SetTabItems(const Tabs& tabs) {
    tabItems.clear();
    for (const auto& tab : tabs) tabItems.emplace_back(tab, &dynamic_cast<PersonalLeaderItemData&>(*tab));
}

void StaticTabBar::OnCreated() {
    for (const auto& item : items) item->onSelect.Add(this, &StaticTabBar::OnTabSelected);
}

void StaticTabBar::InitializeTabs() {
    TabCount = static_cast<int>(items.size());
    for (int index = 0; index < TabCount; index++) items[index]->SetData(index, nullptr, *this);
    IsInitialized = true;
}

} // namespace game
