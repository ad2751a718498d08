#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/guild/hub/GuildForms.h"
#include "game/sdk/SdkGuildHelper.h"
#include "game/widgets/profile/AvatarComponent.h"

namespace game {

/// What the player's guild is and how it shares its earnings.
class GuildInformationWindow final : public engine::WindowController<GuildInformationWindowProperties> {
public:
    engine::Ref<AvatarComponent> guildAvatarComponent;
    engine::Ref<engine::Text> textGuildName, textGuildDescription;
    engine::Ref<engine::Text> textGuildMasterEarnings, textFractionOwnerEarnings, textSeatOwnerEarnings, textSlotPrice;
    engine::Ref<engine::Button> btnClose;
    REFLECT_DERIVED(GuildInformationWindow, WindowScreen, guildAvatarComponent, textGuildName, textGuildDescription,
                    textGuildMasterEarnings, textFractionOwnerEarnings, textSeatOwnerEarnings, textSlotPrice, btnClose)

    void AddListeners() override;
    void OnPropertiesSet() override;
};

struct GuildInfoWindowProperties : engine::WindowProperties {
    std::string guildId; // the platform's
    std::string guildIconPath;
    std::string guildName;
    int guildLevel = 0;
    int guildCurrentExp = 0; // within the level
    int guildMaxExp = 0;     // needed for the next one
    std::string guildDescription;
    int guildRank = 0; // 0: none
    int guildCurrentMember = 0;
    int guildMaxMember = 0;
    std::int64_t guildSharePrice = 0;
    std::int64_t guildSlotPrice = 0;
    SdkGuildHelper::GuildRole guildRole{}; // the player's
};

/// A guild's card with its prices. Nothing opens it yet, and nothing is bought here.
class GuildInfoWindow final : public engine::WindowController<GuildInfoWindowProperties> {
public:
    engine::Ref<engine::Button> buttonClose;
    engine::Ref<AvatarComponent> guildIcon;
    engine::Ref<engine::Text> textGuildName, textGuildLevel, textGuildDescription, textGuildRank, textGuildMember;
    engine::Ref<engine::Image> guildLevelProgressBar;
    engine::Ref<engine::Text> textShare, textSlot;
    engine::Ref<engine::Button> buttonBuyShare, buttonBuySlot;
    REFLECT_DERIVED(GuildInfoWindow, WindowScreen, buttonClose, guildIcon, textGuildName, textGuildLevel,
                    textGuildDescription, textGuildRank, textGuildMember, guildLevelProgressBar, textShare, textSlot,
                    buttonBuyShare, buttonBuySlot)

    void AddListeners() override;
    void OnPropertiesSet() override;
};

} // namespace game
