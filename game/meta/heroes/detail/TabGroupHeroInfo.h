#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "game/ui/panels/APanel.h"

#include <map>

namespace game {

enum class TabName : std::int32_t { Hero_Info, Hero_Inventory, Hero_Upgrade, Hero_Skill };
REFLECT_ENUM(TabName, Hero_Info, Hero_Inventory, Hero_Upgrade, Hero_Skill)

/// A button that shows its own panel while it is on.
class TabHeroInfo final : public engine::Component {
public:
    std::string sprOnBgr, sprOffBgr; // box styles
    std::string sprOnIcon, sprOffIcon;
    engine::Ref<engine::Image> imgIcon, imgBgr;
    engine::Ref<APanel> ownPanel;
    engine::Ref<engine::Button> btnToggle;
    TabName tabName{};
    REFLECT(TabHeroInfo, sprOnBgr, sprOffBgr, sprOnIcon, sprOffIcon, imgIcon, imgBgr, ownPanel, btnToggle, tabName)

    bool CurState() const { return isOn; }
    void SetState(bool on);
    /// Turns it on if it is off. The other tabs stay as they are.
    void Toggle() {
        if (!isOn) SetState(true);
    }

private:
    bool isOn = false;
};

/// The tabs of a hero's details, of which one is on.
class TabGroupHeroInfo final : public APanel {
public:
    std::vector<engine::Ref<TabHeroInfo>> tabHeroInfos;
    REFLECT_DERIVED(TabGroupHeroInfo, APanel, tabHeroInfos)

    /// From now on the tabs take taps. Throws when two of them have one name.
    void Initialize();
    /// On the first tab.
    void Open() override;

    void ToggleTo(TabName name);
    void ToggleToInfo() { ToggleTo(TabName::Hero_Info); }
    void ToggleToInventory() { ToggleTo(TabName::Hero_Inventory); }
    void ToggleToUpgrade() { ToggleTo(TabName::Hero_Upgrade); }
    void ToggleToSkill() { ToggleTo(TabName::Hero_Skill); }
    void OnChooseEquip() { ToggleToInventory(); }

    engine::Button& HeroInventoryPos() const { return *dicTabHeroInfo.at(TabName::Hero_Inventory)->btnToggle; }
    engine::Button& HeroLevelUpPos() const { return *dicTabHeroInfo.at(TabName::Hero_Upgrade)->btnToggle; }

private:
    std::map<TabName, engine::Ref<TabHeroInfo>> dicTabHeroInfo;
};

} // namespace game
