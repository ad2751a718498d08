#pragma once
#include "engine/ui/Dropdown.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "game/guild/history/GuildHeroGrid.h"
#include "game/guild/history/GuildRentingProperties.h"
#include "game/ui/windows/BaseMainMenuWindow.h"

// Renting heroes within a guild. No service backs these screens yet, so they show samples and send nothing.

namespace game {

/// The heroes that a guild rents out.
class GuildRentNftWindow final : public BaseMainMenuWindow<GuildRentNftWindowProperties> {
public:
    engine::Ref<GuildRentNftScrollView> rentNftScrollView;
    REFLECT_DERIVED(GuildRentNftWindow, WindowScreen, rentNftScrollView)

    void AddListeners() override;
    void OnSetProperties(GuildRentNftWindowProperties& props) override;
};

/// One rented or leased hero and its terms.
class GuildRentLeaseNftHeroPopup final : public engine::WindowController<GuildRentLeaseNftHeroPopupProperties> {
public:
    engine::Ref<engine::Button> btnClose;
    engine::Ref<engine::Text> textHeroLevel;
    std::string heroLevelFormat = "Lv.{0}";
    engine::Ref<GuildRentNftViewItem> heroRentItem;
    engine::Ref<engine::Text> textDays, textCost, textRentRemainTime;
    std::string remainTimeFormat = "{0}";
    engine::Ref<engine::Image> imageRentProcess;
    REFLECT_DERIVED(GuildRentLeaseNftHeroPopup, WindowScreen, btnClose, textHeroLevel, heroLevelFormat, heroRentItem,
                    textDays, textCost, textRentRemainTime, remainTimeFormat, imageRentProcess)

    void AddListeners() override;
    void OnPropertiesSet() override;
};

/// Lies over the lease popup and lists the player's heroes.
class SelectHeroToLeaseComponent final : public engine::Component {
public:
    engine::Ref<GuildRentNftScrollView> leaseHeroScrollView;
    engine::Ref<engine::Button> buttonClose;
    REFLECT(SelectHeroToLeaseComponent, leaseHeroScrollView, buttonClose)

    void OnCreated() override;
    void Show();
    void Hide() { GetObject().SetActive(false); }
};

/// Offers a hero to the guild.
class GuildLeaseNftPopup final : public engine::WindowController<GuildLeaseNftPopupProperties> {
public:
    engine::Ref<engine::Button> btnClose;
    engine::Ref<GuildRentNftViewItem> heroRentItem;
    engine::Ref<SelectHeroToLeaseComponent> selectHeroToLeaseComponent;
    REFLECT_DERIVED(GuildLeaseNftPopup, WindowScreen, btnClose, heroRentItem, selectHeroToLeaseComponent)

    void AddListeners() override;
    void OnPropertiesSet() override;
    void OnBackKey() override;
};

} // namespace game
