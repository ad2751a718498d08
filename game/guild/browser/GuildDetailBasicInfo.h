#pragma once
#include "engine/core/Cancel.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/guild/hub/IGuildDatasource.h"
#include "game/widgets/profile/AvatarComponent.h"

#include <functional>
#include <optional>

namespace game {

/// Who leads a guild, with the leader's verified social account if there is one.
class GuildFounderBar final : public engine::Component {
public:
    engine::Ref<engine::Text> textGuildMaster, textSocialType;
    engine::Ref<engine::Image> titleBarImage;
    engine::Color linkedSocialColor, notLinkedSocialColor;
    engine::Ref<engine::SceneObject> socialContent, textNotLinkedAnnounce; // one of them shows
    engine::Ref<engine::Text> textUsernameSocial, textUserAccountSocial;
    engine::Ref<engine::Image> socialAvatarFrame, imageSocialAvatar, imageVerifiedTick;
    engine::Color individualAvatarFrame, organizerAvatarFrame, individualTickColor, organizerTickColor;
    engine::Ref<engine::SceneObject> loadingAvatarObject;
    engine::Ref<engine::Button> buttonMoreInfo;
    REFLECT(GuildFounderBar, textGuildMaster, textSocialType, titleBarImage, linkedSocialColor, notLinkedSocialColor,
            socialContent, textNotLinkedAnnounce, textUsernameSocial, textUserAccountSocial, socialAvatarFrame,
            imageSocialAvatar, imageVerifiedTick, individualAvatarFrame, organizerAvatarFrame, individualTickColor,
            organizerTickColor, loadingAvatarObject, buttonMoreInfo)

    void SetData(const std::string& guildMaster, const GuildFounderSocialViewData* social);

    void OnCreated() override;

private:
    void ShowAccount(const GuildFounderSocialViewData& social);
    engine::Task<> ApplyAvatar(std::string url, engine::CancelToken replaced);

    std::string socialPage; // what `buttonMoreInfo` opens
    engine::CancelSource loading;
};

struct GuildDetailBasicInfoData {
    std::string guildName;
    std::string guildMaster;
    int guildLevel = 0;
    std::string guildAvatar;
    int guildMemberCurrent = 0;
    int guildMemberMax = 0;
    int guildCurrentExp = 0;        // trophies
    std::optional<int> guildMaxExp; // for the next level; none at the highest
    int guildRank = 0;
};

/// The card on top of a guild's details: who it is and who leads it.
class GuildDetailBasicInfo : public engine::Component {
public:
    engine::Ref<AvatarComponent> avatarComponent;
    engine::Ref<engine::Button> buttonViewInfo, buttonViewSettings, buttonLevelUp;
    engine::Ref<GuildFounderBar> guildFounderBar;
    engine::Ref<engine::Text> textGuildName, textGuildRank, textGuildLevel, textGuildLevelProgress;
    engine::Ref<engine::Text> textGuildMember; // optional
    engine::Ref<engine::Image> guildLevelProgressBar;
    REFLECT(GuildDetailBasicInfo, avatarComponent, buttonViewInfo, buttonViewSettings, buttonLevelUp, guildFounderBar,
            textGuildName, textGuildRank, textGuildLevel, textGuildLevelProgress, textGuildMember,
            guildLevelProgressBar)

    // What its buttons do; which of them show depends on the player's role.
    std::function<void()> onViewInfo, onViewSetting, onLevelUp;

    /// `founder` may be none.
    virtual void SetData(const GuildDetailBasicInfoData& guild, const GuildFounderSocialViewData* founder);
    void SetRoleFunction(SdkGuildHelper::GuildRole role);
    void ShowButtonLevelUp(bool canLevelUp) { buttonLevelUp->interactable = canLevelUp; }

    void OnCreated() override;

private:
    void ShowProgress(int trophies, std::optional<int> needed);
};

/// The same with a cup for the three best guilds.
class ExtendedGuildDetailBasicInfo final : public GuildDetailBasicInfo {
public:
    engine::Ref<engine::Image> imageCup;
    std::vector<std::string> imageCups; // sprites, the best guild's first
    REFLECT_DERIVED(ExtendedGuildDetailBasicInfo, GuildDetailBasicInfo, imageCup, imageCups)

    void SetData(const GuildDetailBasicInfoData& guild, const GuildFounderSocialViewData* founder) override;
};

} // namespace game
