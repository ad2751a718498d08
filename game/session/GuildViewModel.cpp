/*
 * Passes guild requests on to API::APIGame and hands back its tasks, keeping none of the answers.
 * Some requests go through WithFailureLogged, which logs an error and lets it travel on to the
 * caller; the others return the client's task as it is, so nothing is logged here when they fail.
 * Starting a boss run is the one request with a step before it, since former runs are settled
 * first. The end of that run is reported separately, through PostEndGameBossGuild.
 */
#include "game/session/GuildViewModel.h"

#include "engine/core/Log.h"
#include "game/backend/clients/APIGame.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/models/GuildModels.h"
#include "game/backend/models/RunModels.h"
#include "game/session/APIData.h"
#include "game/session/SendWaiting.h"

namespace game {

using engine::CancelToken;
using engine::Task;

/// Names the failure in the log before the caller gets it: several screens and the share platform ask for the same.
template <class T>
static Task<T> WithFailureLogged(Task<T> asked) {
    // The task is awaited inside the try block because its exception surfaces at the co_await;
    // handing the task on unawaited would carry the failure past these handlers. The parameter is
    // taken by value, so the coroutine owns the task for as long as it is suspended.
    try {
        co_return co_await asked;
    } catch (const engine::Cancelled&) {
        // A cancelled request is no failure, so it passes without a log entry. This handler has to
        // stay ahead of the next one, which would also catch a cancellation that derives from
        // std::exception.
        throw;
    } catch (const std::exception& e) {
        engine::Log::Error("{}", e.what());
        // A bare throw passes on the same exception with its full type, so a caller can still
        // catch a particular failure; throwing e instead would cut it down to std::exception.
        throw;
    }
}

Task<std::shared_ptr<GuildNewBossGameData>> GuildViewModel::PostNewGuildBossGame(std::int32_t dungeonId) const {
    // Must finish before the new run is asked for. If it throws, the exception leaves this
    // coroutine here and the server gets no request for a new run.
    co_await SettleFormerRuns();
    co_return co_await API::APIGame->PostNewGuildBoss(dungeonId);
}

Task<std::shared_ptr<GuildEndGameBossData>> GuildViewModel::PostEndGameBossGuild(std::int32_t gameId,
                                                                                 std::int32_t damage) const {
    // Not a coroutine and not wrapped: the caller gets the client's own task and has to deal with
    // a failed report itself, as this layer neither logs nor repeats it.
    return API::APIGame->PostEndGameGuildBoss(gameId, damage);
}

Task<std::shared_ptr<GuildBossData>> GuildViewModel::GetGuildBosses(std::string guildId) const {
    return WithFailureLogged(API::APIGame->GetGuildBosses(std::move(guildId)));
}

Task<std::shared_ptr<GuildBossLeaderboardData>> GuildViewModel::GetGuildBossLeaderboard(std::string guildId,
                                                                                        std::int32_t dungeonId) const {
    return WithFailureLogged(API::APIGame->GetGuildBossLeaderboard(std::move(guildId), dungeonId));
}

Task<std::shared_ptr<GameServerGuildInfo>> GuildViewModel::GetGuildInfo(std::string platformGuildId) const {
    return WithFailureLogged(API::APIGame->GetGuildInfo(std::move(platformGuildId)));
}

Task<std::shared_ptr<GameServerGuildInfo>>
GuildViewModel::UpdateGuildInfo(std::string guildId, std::string guildDescription, std::string guildSymbol) const {
    return WithFailureLogged(
        API::APIGame->PostUpdateGuild(std::move(guildId), std::move(guildDescription), std::move(guildSymbol)));
}

Task<std::shared_ptr<GuildGameConfigData>> GuildViewModel::GetGuildGameConfig(std::string guildId) const {
    return WithFailureLogged(API::APIGame->GetGuildGameConfig(std::move(guildId)));
}

Task<std::shared_ptr<DonateResultData>> GuildViewModel::DonateGuild(std::string guildId, std::string itemId,
                                                                    std::int32_t amount) const {
    return WithFailureLogged(API::APIGame->PostDonateGuild(std::move(guildId), std::move(itemId), amount));
}

Task<> GuildViewModel::UpgradeGuildLevel(std::string guildId) const {
    return WithFailureLogged(API::APIGame->PostUpgradeGuildLevel(std::move(guildId)));
}

Task<std::vector<GuildQuestData>> GuildViewModel::GetGuildQuestData(std::string guildId) const {
    // Returned without WithFailureLogged, like the claim below, so the caller is the one who
    // learns of a failure.
    return API::APIGame->GetGuildQuestData(std::move(guildId));
}

Task<> GuildViewModel::PostClaimGuildQuest(std::string guildId, std::string questId) const {
    return API::APIGame->PostClaimGuildQuest(std::move(guildId), std::move(questId));
}

Task<std::vector<SearchedUserData>> GuildViewModel::SearchUsers(std::vector<std::string> kovexUserIds) const {
    return WithFailureLogged(API::APIGame->SearchUserInfo(std::move(kovexUserIds)));
}

Task<std::vector<GuildMemberModelData>> GuildViewModel::GetGuildMember(std::string guildId, bool isOfficePage) const {
    return WithFailureLogged(API::APIGame->GetGuildMember(std::move(guildId), isOfficePage));
}

Task<std::shared_ptr<GuildMemberInfo>> GuildViewModel::GetGuildMemberInfo(std::string guildId,
                                                                          std::int32_t memberId) const {
    return API::APIGame->GetGuildMemberInfo(std::move(guildId), memberId);
}

Task<> GuildViewModel::PostKickMember(std::string guildId, std::int32_t userId, std::string reason,
                                      CancelToken cancel) const {
    // The token is merely handed to the client; nothing in this method checks it or reacts to a
    // cancellation.
    return API::APIGame->PostKickGuildMember(std::move(guildId), userId, std::move(reason), cancel);
}

Task<std::shared_ptr<GuildJoinRequestData>> GuildViewModel::GetGuildJoinRequest(std::string guildId, std::int32_t page,
                                                                                std::int32_t limit,
                                                                                CancelToken cancel) const {
    return API::APIGame->GetGuildJoinRequests(std::move(guildId), page, limit, cancel);
}

Task<> GuildViewModel::ApproveJoinRequest(std::string guildId, std::int32_t memberId, bool approve,
                                          CancelToken cancel) const {
    // One flag chooses between two different requests: true approves and false rejects. No value
    // leaves the join request undecided, so call this only once the decision is made.
    if (approve) return API::APIGame->PostApproveJoinRequest(std::move(guildId), memberId, cancel);
    return API::APIGame->PostRejectJoinRequest(std::move(guildId), memberId, cancel);
}

Task<std::shared_ptr<UserGuildJoinRequestStatus>> GuildViewModel::GetJoinGuildRequestStatus(std::string guildId,
                                                                                            CancelToken cancel) const {
    return API::APIGame->GetUserGuildJoinRequestStatus(std::move(guildId), cancel);
}

} // namespace game
