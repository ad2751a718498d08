#pragma once
#include "engine/ui/Text.h"
#include "engine/ui/UiGroup.h"
#include "game/guild/browser/GuildDetailBasicInfo.h"

namespace game {

struct UpdateGuildForm;

/// The player's guild, and all that is done with it. The office and the history show one each.
class GuildOfficeDetail final : public engine::Component {
public:
    engine::Ref<GuildDetailBasicInfo> guildDetailBasicInfo;
    engine::Ref<engine::Text> textResourceTrophy;
    engine::Ref<engine::Button> buttonAddTrophies, buttonGuildBoss, buttonGuildQuest, buttonRentNft;
    engine::Ref<engine::SceneObject> loadingObject;
    engine::Ref<engine::UiGroup> content; // unseen until the guild is known
    REFLECT(GuildOfficeDetail, guildDetailBasicInfo, textResourceTrophy, buttonAddTrophies, buttonGuildBoss,
            buttonGuildQuest, buttonRentNft, loadingObject, content)

    std::function<void()> onClaimTrophySuccess; // the player has seen what a donation earned

    /// The members come first: the card shows how many they are.
    void SetMemberData(std::vector<GuildMemberViewData> members) { guildMember = std::move(members); }
    void SetData(const GuildOfficeDetailData& shown);
    /// Also forgets a guild that the player is no longer in.
    void ShowLoadingObject(bool isLoading);

    void OnCreated() override;

private:
    void ShowContent(bool isShown);
    int GetGuildMemberCount() const;

    engine::Task<> OnAddTrophies();
    engine::Task<> OnLevelUpGuild();
    engine::Task<> OnGuildInfoClicked();
    engine::Task<> OnGuildSettingsClicked();
    engine::Task<> OnGuildBossClicked();
    engine::Task<> OnGuildQuestClicked();
    engine::Task<> OnRentNftClicked();
    void OnDisbandGuild(const std::string& guildName);

    std::optional<GuildOfficeDetailData> data; // none before the first one
    std::vector<GuildMemberViewData> guildMember;
};

} // namespace game
