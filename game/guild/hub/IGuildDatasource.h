#pragma once
#include "engine/core/Task.h"
#include "game/backend/models/GuildModels.h"
#include "game/sdk/GuildFounderSocialViewData.h"
#include "game/sdk/SdkGuildHelper.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

// A guild lives on the share platform and, with another id, on the game server. These records join both for the guild's
// screens. `guildId` is the platform's. Earnings are parts of 1, prices ETH.

namespace game {

/// One guild as the browser shows it.
struct GuildViewDataModel {
    std::shared_ptr<GuildInfoMetadata> metadata;
    std::shared_ptr<GuildFounderSocialViewData> socialViewData; // may be none
    std::string guildId;
    int guildTrophy = 0;
    int guildRank = 0;
    std::string guildAddress;
    std::string guildName;
    std::string guildAvatar;
    std::string guildLeader;
    int guildLevel = 0;
    int guildMember = 0; // without who was kicked
    int guildMaxMember = 0;
    double defaultSlotPrice = 0;
    std::shared_ptr<SellSeatData> sellSlotData; // may be none
    bool isCurrentGuild = false;                // the player's own
    double guildFractionOwnersEarnings = 0;
    double guildMasterEarnings = 0;
};

/// A member as the office, the browser and the history show it.
struct GuildMemberViewData : GuildMemberModelData {
    bool isOnline = false;
    bool isSellingSlot = false;
    std::string quorrent_id; // the platform's `_id` of the user; empty when it knows none

    bool IsMaster() const;
};

/// The player's own guild as the office shows it.
struct GuildOfficeDetailData {
    std::shared_ptr<GameServerGuildInfo> gameServerGuildInfo;
    std::optional<LevelUpConfig> currentGuildLevelConfig; // none for a level without a row
    std::shared_ptr<GuildInfoMetadata> metadata;
    std::shared_ptr<GuildFounderSocialViewData> verifySocialData; // may be none
    int todayDonatedTrophies = 0;
    std::string guildId;
    std::string guildName;
    std::shared_ptr<SellSeatData> buySlotPrice; // the platform's offer for a seat; may be none
    double defaultGuildPrice = 0;
    int maxMember = 0;
    std::string guildMaster;
    int numberAllowUpdate = 0; // edits of the fields on the chain that are left
    std::int64_t startAllowUpdateTimestamp = 0;
    std::int64_t endAllowUpdateTimestamp = 0;
    SdkGuildHelper::GuildRole guildRole{};
    double guildFractionOwnersEarnings = 0;
    double guildMasterEarnings = 0;
    double guildSeatOwnerEarnings = 0;
};

/// The player's guild on the profile.
struct UserProfileMyGuildData {
    std::shared_ptr<GameServerGuildInfo> gameServerGuildInfo; // none when the game server doesn't answer
    std::string guildId;
    std::string guildAvatar;
    std::string guildName;
    SdkGuildHelper::GuildRole guildRole{};
    int currentUserCount = 0;
    int maxUserCount = 0;
};

struct GuildUserProfileDetailDataModel {
    std::shared_ptr<UserProfileMyGuildData> myGuildData; // none without a guild
    std::string userId;                                  // of the maker's account
    std::string userAvatarUrl;
    std::string userName;
    std::int64_t joinTime = 0; // Unix seconds; 0 without a guild
    std::int64_t kovexPoint = 0;
    std::int64_t trophies = 0;
    double totalShares = 0;
    std::int64_t uniqueShares = 0; // guilds of which the player holds fractions
    bool isInGuild = false;
};

/// Where the panels of the guild window get the guild from. They never ask each other. What fails is the caller's to
/// show.
class IGuildDatasource {
public:
    virtual ~IGuildDatasource() = default;

    virtual engine::Task<GuildViewDataModel> GetMyGuildData() = 0;
    virtual engine::Task<GuildOfficeDetailData> GetMyGuildDetailData() = 0;
    virtual engine::Task<GuildUserProfileDetailDataModel> GetUserProfile() = 0;
    /// An empty id is the player's guild. Who is online is known only for members of the same guild.
    virtual engine::Task<std::vector<GuildMemberViewData>> GetGuildMembers(std::string guildId, bool isInThisGuild) = 0;
    virtual bool IsInGuild() const = 0;
    virtual bool HasSeatOnSale() const = 0;
    /// True when the player was kicked; the window then says so, and leads to the profile.
    virtual engine::Task<bool> CheckAndShowKickedUser() = 0;
};

/// Joins what both services know of any guild. Fails when the game server doesn't know it.
engine::Task<GuildViewDataModel> CreateGuildViewDataModel(GuildData guild);
/// "New user" for who has no account in this game.
engine::Task<std::string> GetGuildOwnerName(GuildData guild);
/// What the founder wrote, or the defaults of a guild without it: level 1, no rank.
std::shared_ptr<GuildInfoMetadata> MetadataOf(const GuildData& guild);
/// Members as guilds count them: without the master and who was kicked.
int CountMembers(const std::vector<GuildMemberModelData>& members);

} // namespace game
