#include "game/arena/session/match/ArenaPvpGameplayController.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/Time.h"
#include "engine/network/Network.h"
#include "game/arena/session/core/EntityManager.h"
#include "game/arena/session/match/PlayersScoreData.h"
#include "game/arena/session/room/ArenaRoomController.h"
#include "game/backend/core/APIManager.h"
#include "game/core/time/ExtensionTime.h"
#include "game/session/APIData.h"
#include "game/session/ArenaViewModel.h"

#include <algorithm>

using namespace engine;

namespace arena {
namespace {

constexpr int nobody = -1;                    // in place of a user id
constexpr std::int64_t killCreditSeconds = 4; // for which a hero's hit earns a kill that the zone completes
constexpr int rankReportTries = 10;           // the match's result repeats what none of them has told
constexpr double rankReportPause = 0.5;       // seconds after a failure; clients hear of a rank only after its report
constexpr double longestWaitForReports = 5;   // seconds from the decision until the clients are told anyway

/// Tries again after a failure. The answer's status is not read.
Task<> SubmitUserScore(std::string matchId, int userId, int rank, int retryTime) {
    while (retryTime > 0) {
        try {
            co_await game::APIManager::Data().ArenaViewModel->PutUpdateUserScore(matchId, userId, rank,
                                                                                 *ArenaRoomDeployData::serverApiKey);
            co_return;
        } catch (const std::exception& failure) {
            if (WasCancelled(failure)) throw;
            Log::Error("The rank of user {} was not taken: {}", userId, failure.what());
        }
        if (--retryTime > 0) co_await Delay(rankReportPause);
    }
}

} // namespace

// Hits and deaths

void ArenaPvpGameplayController::OnEntityTakeDamage(const TakeDamageData& data) {
    IArenaAttackableEntity* target = data.target ? data.target->AsAttackable() : nullptr;
    if (!target) return;
    if (!data.isMissed && target->CanTakeDamage()) {
        damageLogger.Log(data.from.Get(), data.target.Get(), data.damage);
        target->TakeDamage(data.from.Get(), data.damage, data.from != deadZoneEntity);
    }
    ShowDamageOnClients(data); // after the hit, so a lethal one shows no number
}

void ArenaPvpGameplayController::OnCharacterDie(const CharacterDieData& data) {
    if (!IsServer() || !data.victim) return;
    EntityManager().RemoveEntity(data.victim.Get());
    const auto* victim = dynamic_cast<ArenaHero*>(data.victim.Get());
    if (!victim) return data.victim->Remove();
    if (isDecided) return; // the winner has been ranked already

    const ArenaHero* killer = KillerOf(data);
    const int playerId = EntityManager().GetPlayerId(victim);
    const int killerId = EntityManager().GetPlayerId(killer);
    if (playerId != nobody) Start(OnPlayerHeroFinish(playerId, killerId != nobody, killerId));
    LogKillScore(killer, *victim);
    EndIfDecided();
}

ArenaHero* ArenaPvpGameplayController::KillerOf(const CharacterDieData& death) const {
    auto asHero = [](const Ref<ArenaEntity>& entity) { return dynamic_cast<ArenaHero*>(entity.Get()); };
    if (ArenaHero* suspect = asHero(death.suspect)) return suspect;
    const std::int64_t now = game::ExtensionTime::GetUtcNowTimestamp();
    const std::vector<DamageLogData> hits = damageLogger.FilterLog([&](const DamageLogData& hit) {
        return now < hit.time + killCreditSeconds && hit.target == death.victim && asHero(hit.from);
    });
    return hits.empty() ? nullptr : asHero(hits.front().from);
}

void ArenaPvpGameplayController::LogKillScore(const ArenaHero* heroSuspect, const ArenaHero& heroVictim) {
    if (!heroSuspect) return;
    const int userSuspectId = EntityManager().GetPlayerId(heroSuspect);
    Post(GameTrackingEvent::PlayerKill, userSuspectId);
    ClientRpcShowKillLog(userSuspectId, EntityManager().GetPlayerId(&heroVictim));
}

// Ranks

void ArenaPvpGameplayController::EndIfDecided() {
    // Counts the unranked rather than the living: one death may cause another before it is heard of here.
    std::vector<int> unranked = gameplayData.userIds;
    for (int userId : Scores().playerPositions) std::erase(unranked, userId);
    if (unranked.size() > 1) return;
    isDecided = true;
    if (!unranked.empty()) Start(OnPlayerHeroFinish(unranked.front(), false, nobody));
    ChangeState(GameState::SuccessfulEnded);
}

Task<> ArenaPvpGameplayController::OnPlayerHeroFinish(int playerId, bool haveKiller, int killerId) {
    const auto rank = static_cast<int>(std::ssize(gameplayData.players) - std::ssize(Scores().playerPositions));
    Log::Info("Player {} finish with rank {}", playerId, rank);
    Post(GameTrackingEvent::PlayerFinish, playerId);
    unsentNotices.push_back({playerId, rank, haveKiller, killerId});

    ++openRankReports;
    co_await SubmitUserScore(gameplayData.gameId, playerId, rank, rankReportTries);
    --openRankReports;
    // The last notices go together: either of the best two has every client open its result.
    if (!isDecided) SendFinishNotice(playerId);
}

void ArenaPvpGameplayController::SendFinishNotice(int userId) {
    const auto found = std::ranges::find(unsentNotices, userId, &FinishNotice::userId);
    const FinishNotice notice = *found;
    unsentNotices.erase(found);
    if (!IsServer()) return; // the room has stopped meanwhile
    ObserverRpcUpdatePlayerCount(static_cast<int>(GetRemainPlayers().size()));
    ObserverRpcPlayerHeroFinish(notice.userId, notice.rank, notice.haveKiller, notice.killerId);
}

/// Clients leave at the end broadcast, so all notices go before it.
Task<> ArenaPvpGameplayController::AnnounceEnd() {
    const double deadline = Time::Now() + longestWaitForReports;
    co_await Until([this, deadline] { return openRankReports == 0 || Time::Now() >= deadline; });
    if (IsServer()) ObserverRpcFinalOrder(FinalOrder()); // who is back but not ready yet has missed its own notice
    while (!unsentNotices.empty()) SendFinishNotice(unsentNotices.front().userId);
    if (IsServer()) ClientRpcEndGame();
}

std::vector<int> ArenaPvpGameplayController::FinalOrder() {
    const std::vector<int>& finished = Scores().playerPositions;
    return {finished.rbegin(), finished.rend()};
}

void ArenaPvpGameplayController::SendResult(ConnectionId connection) {
    TargetRpcShowResult(connection, FinalOrder());
}

// Spectators

int ArenaPvpGameplayController::UserToWatch(bool haveKiller, int killerId) const {
    const ArenaHero* killer = haveKiller ? EntityManager().GetUserHero(killerId) : nullptr;
    if (killer && !killer->IsDead()) return killerId;
    const std::vector<ArenaCharacter*> alive = GetRemainPlayers();
    return alive.empty() ? killerId : EntityManager().GetPlayerId(alive.front());
}

void ArenaPvpGameplayController::OnSpectatorRequest(ConnectionId connection, bool haveKiller, int killerId) {
    const int watchedUser = UserToWatch(haveKiller, killerId);
    ArenaHero* watched = EntityManager().GetUserHero(watchedUser);
    if (!watched) return;
    std::vector<int>& audience = usersAudience[watchedUser];
    audience.push_back(network->UserIdOf(connection).value());
    TargetRpcUpdateSpectatorCount(watched->Owner(), static_cast<int>(audience.size()));
    TargetRpcInspect(connection, watched);
}

} // namespace arena
