#pragma once
#include "engine/core/Event.h"
#include "engine/ui/UiRect.h"
#include "game/ui/tabs/TabBarItem.h"

#include <memory>
#include <vector>

namespace game {

/// What all tab bars share: one of their items is chosen, by a tap or by code.
class BaseTabBar : public engine::Component, public ITabBar {
public:
    std::vector<engine::Ref<BaseTabBarItem>> items;
    REFLECT(BaseTabBar, items)

    /// Another tab was chosen; the items change their looks afterwards.
    engine::Event<int> onSelectTab;

    void SelectTab(int index, bool shouldNotify = true);
    /// -1 at first.
    int CurrentSelectTabIndex() const { return currentSelectTabIndex; }

protected:
    void OnTabSelected(int index);

private:
    int currentSelectTabIndex = -1;
};

/// Makes an item for each of its tabs.
///
///     tabs->InitializeTabs({Tab("Heroes"), Tab("Campaign")});
///     tabs->onSelectTab.Add(this, &LeaderboardWindow::ShowBoard);
///     tabs->SelectTab(0);
class TabBar : public BaseTabBar {
public:
    using Tabs = std::vector<std::shared_ptr<BaseTabBarItemData>>;

    Tabs tabsName;
    bool autoInitialize = false; // with the tabs of its layout
    engine::Ref<engine::UiRect> tabHolder;
    engine::Ref<BaseTabBarItem> itemPrefab;
    REFLECT_DERIVED(TabBar, BaseTabBar, tabsName, autoInitialize, tabHolder, itemPrefab)

    static std::shared_ptr<BaseTabBarItemData> Tab(std::string title, std::string icon = {});

    /// Items of an earlier call are used again. The choice stays as it is.
    void InitializeTabs(const Tabs& tabs);
    /// The same tabs as last time, or those of its layout.
    void InitializeTabs() { InitializeTabs(TabItems()); }

    virtual Tabs TabItems() const { return tabsName; }
    virtual void SetTabItems(const Tabs& tabs) { tabsName = tabs; }

    void OnCreated() override;

private:
    BaseTabBarItem& AddItem();
};

/// Its tabs may be locked.
class PersonalLeaderboardTabBar final : public TabBar {
public:
    std::vector<std::shared_ptr<PersonalLeaderItemData>> tabItems;
    REFLECT_DERIVED(PersonalLeaderboardTabBar, TabBar, tabItems)

    Tabs TabItems() const override { return {tabItems.begin(), tabItems.end()}; }
    /// All must be a `PersonalLeaderItemData`.
    void SetTabItems(const Tabs& tabs) override;
};

/// Has the items that its layout gives it, in that order.
class StaticTabBar final : public BaseTabBar {
public:
    REFLECT_DERIVED(StaticTabBar, BaseTabBar)

    void InitializeTabs();

    void OnCreated() override;
};

} // namespace game
