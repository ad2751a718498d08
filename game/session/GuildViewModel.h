/*
 * Declares the asynchronous guild requests and holds the two records that describe the current
 * boss run. The requests are const and so cannot fill those records: whoever starts a run takes
 * the answer of PostNewGuildBossGame and sets both fields itself. No answer is cached here, so a
 * screen that needs one again must keep it or ask again.
 */
#pragma once
#include "game/session/ViewModel.h"

#include <cstdint>

namespace game {

// Forward declarations are enough for shared pointers and for return types, and they keep the
// backend models out of this header. Code that reads an answer, or awaits a vector of these, has
// to include the full definitions.
struct DonateResultData;
struct GameServerGuildInfo;
struct GuildBossData;
struct GuildBossItemModel;
struct GuildBossLeaderboardData;
struct GuildEndGameBossData;
struct GuildGameConfigData;
struct GuildJoinRequestData;
struct GuildMemberInfo;
struct GuildMemberModelData;
struct GuildNewBossGameData;
struct GuildQuestData;
struct SearchedUserData;
struct UserGuildJoinRequestStatus;

/// The game server's side of guilds: level, members, bosses, quests. Keeps nothing of it but the boss that is fought;
/// who owns a guild and its seats is known by the share platform.
class GuildViewModel : public ViewModel<> {
public:
    using CancelToken = engine::CancelToken;
    // The default argument lets a request without an answer be written as Task<>. Such a task
    // still has to be awaited, as that is where its failure shows.
    template <class T = void>
    using Task = engine::Task<T>;

    static constexpr std::string_view GUILD_MASTER = "GUILD_MASTER"; // the master's `role` among the members

    // The run against a boss, from its start to its report. Its starter sets them before the battle loads.
    std::shared_ptr<GuildNewBossGameData> SelectedGuildBossItemModel;
    // Inside the class this name hides the type game::GuildBossData, which is why GetGuildBosses
    // spells out the namespace. The field holds a single boss, not the answer that lists them.
    std::shared_ptr<GuildBossItemModel> GuildBossData;

    Task<std::shared_ptr<GuildNewBossGameData>> PostNewGuildBossGame(std::int32_t dungeonId) const;
    Task<std::shared_ptr<GuildEndGameBossData>> PostEndGameBossGuild(std::int32_t gameId, std::int32_t damage) const;
    Task<std::shared_ptr<game::GuildBossData>> GetGuildBosses(std::string guildId) const;
    Task<std::shared_ptr<GuildBossLeaderboardData>> GetGuildBossLeaderboard(std::string guildId,
                                                                            std::int32_t dungeonId) const;

    Task<std::shared_ptr<GameServerGuildInfo>> GetGuildInfo(std::string platformGuildId) const;
    Task<std::shared_ptr<GameServerGuildInfo>> UpdateGuildInfo(std::string guildId, std::string guildDescription,
                                                               std::string guildSymbol) const;
    Task<std::shared_ptr<GuildGameConfigData>> GetGuildGameConfig(std::string guildId) const;
    Task<std::shared_ptr<DonateResultData>> DonateGuild(std::string guildId, std::string itemId,
                                                        std::int32_t amount) const;
    Task<> UpgradeGuildLevel(std::string guildId) const;
    Task<std::vector<GuildQuestData>> GetGuildQuestData(std::string guildId) const;
    Task<> PostClaimGuildQuest(std::string guildId, std::string questId) const;

    // Players
    Task<std::vector<SearchedUserData>> SearchUsers(std::vector<std::string> kovexUserIds) const;
    Task<std::vector<GuildMemberModelData>> GetGuildMember(std::string guildId, bool isOfficePage = false) const;
    Task<std::shared_ptr<GuildMemberInfo>> GetGuildMemberInfo(std::string guildId, std::int32_t memberId) const;
    Task<> PostKickMember(std::string guildId, std::int32_t userId, std::string reason, CancelToken cancel = {}) const;
    // Without further arguments this asks for page 1 with a limit of 100. Later pages are not
    // fetched on their own, so a caller who wants them has to pass the page number.
    Task<std::shared_ptr<GuildJoinRequestData>> GetGuildJoinRequest(std::string guildId, std::int32_t page = 1,
                                                                    std::int32_t limit = 100,
                                                                    CancelToken cancel = {}) const;
    Task<> ApproveJoinRequest(std::string guildId, std::int32_t memberId, bool approve, CancelToken cancel = {}) const;
    Task<std::shared_ptr<UserGuildJoinRequestStatus>> GetJoinGuildRequestStatus(std::string guildId,
                                                                                CancelToken cancel = {}) const;
};

} // namespace game
