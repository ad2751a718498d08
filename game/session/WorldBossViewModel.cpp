#include "game/session/WorldBossViewModel.h"

#include "game/backend/clients/APIGame.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Droppable.h"
#include "game/core/time/ServiceTime.h"
#include "game/session/APIData.h"
#include "game/session/SendWaiting.h"

namespace game {

using engine::CancelToken;
using engine::Task;

static bool HasGone(const WorldBossSeasonModel& model) {
    return model.season && model.season->show_time_end < ServiceTime::CurrentUnixTime();
}

Task<WorldBossSeasonModel> WorldBossViewModel::FetchWorldBossSeason() {
    const bool isUsable = season && (season->IsRunning() || (season->IsDone() && !HasGone(season->Result())));
    if (!isUsable) season = Droppable(GetWorldBossSeason());
    return *season;
}

Task<WorldBossSeasonModel> WorldBossViewModel::GetWorldBossSeason(CancelToken cancel) const {
    return API::APIGame->GetWorldBossSeason(cancel);
}

Task<std::shared_ptr<WorldBossListModel>> WorldBossViewModel::GetListWorldBoss(std::string seasonCode,
                                                                               CancelToken cancel) {
    ListWorldBosses = co_await API::APIGame->GetListWorldBosses(std::move(seasonCode), cancel);
    co_return ListWorldBosses;
}

Task<WorldBossGameModel> WorldBossViewModel::NewWorldBossGame(std::string seasonCode, std::int32_t bossId,
                                                              CancelToken cancel) const {
    co_await SettleFormerRuns();
    co_return co_await API::APIGame->PostNewWorldBossGame(std::move(seasonCode), bossId, cancel);
}

Task<WorldBossGameModel> WorldBossViewModel::EndWorldBossGame(std::int32_t gameId, std::int32_t damage,
                                                              std::int32_t heroId, CancelToken cancel) const {
    return API::APIGame->PostEndWorldBossGame(gameId, damage, heroId, cancel);
}

Task<WorldBossPersonalLeaderboardModel> WorldBossViewModel::FetchPersonalLeaderboard(std::int32_t bossId,
                                                                                     CancelToken cancel) const {
    return API::APIGame->GetWorldbossPersonalLeaderboard(bossId, cancel);
}

Task<WorldBossGuildLeaderboardModel> WorldBossViewModel::FetchWorldbossGuildLeaderboard(std::int32_t bossId,
                                                                                        CancelToken cancel) const {
    return API::APIGame->GetWorldbossGuildLeaderboard(bossId, cancel);
}

Task<WorldBossPersonalRewardModel> WorldBossViewModel::GetPersonalRewardData(std::int32_t bossId,
                                                                             CancelToken cancel) const {
    return API::APIGame->GetWorldbossPersonalReward(bossId, cancel);
}

Task<WorldBossGuildRewardModel> WorldBossViewModel::GetGuildRewardData(std::int32_t bossId, CancelToken cancel) const {
    return API::APIGame->GetWorldBossGuildReward(bossId, cancel);
}

Task<> WorldBossViewModel::ClaimPersonalReward(std::int32_t bossId, CancelToken cancel) const {
    return API::APIGame->ClaimPersonalWorldBossReward(bossId, cancel);
}

Task<> WorldBossViewModel::ClaimGuildReward(std::int32_t bossId, CancelToken cancel) const {
    return API::APIGame->ClaimGuildWorldBossReward(bossId, cancel);
}

// The season's times

bool WorldBossViewModel::IsSeasonOpening(const WorldBossSeasonModel& model) {
    auto& season = model.season;
    return season && season->show_time_start <= ServiceTime::CurrentUnixTime() &&
           ServiceTime::CurrentUnixTime() <= season->show_time_end;
}

bool WorldBossViewModel::IsEventAboutToStart(const WorldBossSeasonModel& model) {
    return IsSeasonOpening(model) && ServiceTime::CurrentUnixTime() < model.season->time_start;
}

bool WorldBossViewModel::IsEventStarted(const WorldBossSeasonModel& model) {
    auto& season = model.season;
    return season && season->time_start <= ServiceTime::CurrentUnixTime() &&
           ServiceTime::CurrentUnixTime() <= season->time_end;
}

bool WorldBossViewModel::IsEventAboutToEnd(const WorldBossSeasonModel& model) {
    return IsSeasonOpening(model) && model.season->time_end < ServiceTime::CurrentUnixTime();
}

std::int64_t WorldBossViewModel::GetOpenTime(const WorldBossSeasonModel& model) {
    return model.season ? model.season->time_start - ServiceTime::CurrentUnixTime() : 0;
}

std::int64_t WorldBossViewModel::GetEventDuration(const WorldBossSeasonModel& model) {
    return model.season ? model.season->time_end - ServiceTime::CurrentUnixTime() : 0;
}

std::int64_t WorldBossViewModel::GetCloseTime(const WorldBossSeasonModel& model) {
    return model.season ? model.season->show_time_end - ServiceTime::CurrentUnixTime() : 0;
}

} // namespace game
