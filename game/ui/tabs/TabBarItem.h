#pragma once
#include "engine/core/Event.h"
#include "engine/core/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiGroup.h"

#include <string>

namespace game {

/// What an item may ask of its bar.
struct ITabBar {
    int TabCount = 0;
    bool IsInitialized = false;
};

struct BaseTabBarItemData {
    virtual ~BaseTabBarItemData() = default;
    std::string title;
    std::string icon; // a sprite
    REFLECT(BaseTabBarItemData, title, icon)
};

struct PersonalLeaderItemData : BaseTabBarItemData {
    bool isLocked = false;
    REFLECT_DERIVED(PersonalLeaderItemData, BaseTabBarItemData, isLocked)
};

/// One tab of a bar.
class BaseTabBarItem : public engine::Component {
public:
    REFLECT(BaseTabBarItem)

    int TabIndex = 0; // its place in the bar
    engine::Event<int> onSelect;

    /// `selected` is the place of the tab that is chosen now.
    virtual void Select(int selected) {}
    virtual void Deselect(int selected) {}
    /// Without data it stays as its layout is.
    virtual void SetData(int index, const BaseTabBarItemData* data, const ITabBar& bar) { TabIndex = index; }
    virtual void Show() {}
    virtual void Hide() {}
};

/// A tab with a title, and perhaps an icon.
class TabBarItem : public BaseTabBarItem {
public:
    engine::Ref<engine::Text> textTitle;
    engine::Ref<engine::Image> imageIcon;
    engine::Ref<engine::SceneObject> highLightObject;
    engine::Ref<engine::Button> button;
    REFLECT_DERIVED(TabBarItem, BaseTabBarItem, textTitle, imageIcon, highLightObject, button)

    void Select(int selected) override { ShowChosen(true); }
    void Deselect(int selected) override { ShowChosen(false); }
    void SetData(int index, const BaseTabBarItemData* data, const ITabBar& bar) override;
    void Show() override { GetObject().SetActive(true); }
    void Hide() override { GetObject().SetActive(false); }
    /// Also names its object.
    void SetTitle(const std::string& title);

    void OnCreated() override;

private:
    void ShowChosen(bool isChosen);
    void OnClicked() { onSelect.Post(TabIndex); }
};

/// A tab that keeps its place while it is hidden. Lines stand between neighbours of which none is chosen.
class UserProfileTabItem : public BaseTabBarItem {
public:
    engine::Ref<engine::SceneObject> highLightObject;
    engine::Ref<engine::Button> button;
    engine::Ref<engine::UiGroup> canvasGroup;
    engine::Ref<engine::Text> normalTitleText;
    engine::Ref<engine::Text> highlightedTitleText;
    engine::Ref<engine::SceneObject> splitterLeft;
    engine::Ref<engine::SceneObject> splitterRight;
    REFLECT_DERIVED(UserProfileTabItem, BaseTabBarItem, highLightObject, button, canvasGroup, normalTitleText,
                    highlightedTitleText, splitterLeft, splitterRight)

    void Select(int selected) override;
    void Deselect(int selected) override;
    void SetData(int index, const BaseTabBarItemData* data, const ITabBar& bar) override;
    void Show() override { SetVisible(true); }
    void Hide() override { SetVisible(false); }

    void OnCreated() override;

protected:
    virtual void OnClicked() { onSelect.Post(TabIndex); }
    void ShowSplitters(int selected);
    void HideSplitters();

private:
    void ShowChosen(bool isChosen);
    void SetVisible(bool isVisible);

    int tabCount = 0;
};

/// Its title looks the same whether it is chosen or not.
class PersonalLeaderboardTabItem final : public UserProfileTabItem {
public:
    engine::Ref<engine::SceneObject> lockObject;
    REFLECT_DERIVED(PersonalLeaderboardTabItem, UserProfileTabItem, lockObject)

    void Select(int selected) override;
    void Deselect(int selected) override;
    void SetData(int index, const BaseTabBarItemData* data, const ITabBar& bar) override;

protected:
    void OnClicked() override;

private:
    bool isLocked = false;
};

} // namespace game
