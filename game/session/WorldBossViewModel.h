#pragma once
#include "game/backend/models/WorldBossModels.h"
#include "game/session/ViewModel.h"

#include <cstdint>
#include <optional>
#include <utility>

namespace game {

/// The season of world bosses, the run against one of them, and the rewards that wait for the player. A boss id is that
/// of a `WorldBossModel`.
class WorldBossViewModel : public ViewModel<> {
public:
    using CancelToken = engine::CancelToken;
    template <class T = void>
    using Task = engine::Task<T>;

    // The run, from its start to its report. Its starter sets them before the battle loads.
    float SelectedBossMaxHp = 0;
    float SelectedBossCurrentHP = 0;
    std::int32_t PlayGameId = 0;
    std::int32_t PlayHeroId = 0; // `HeroDataModel::id`

    std::shared_ptr<WorldBossListModel> ListWorldBosses; // as last fetched

    // The rewards that are shown one after another, with their boss ids: first the player's, then those of the guild.
    std::vector<std::pair<std::int32_t, WorldBossPersonalRewardModel>> PersonalRewards;
    std::vector<std::pair<std::int32_t, WorldBossGuildRewardModel>> GuildRewards;
    std::int32_t CurrentSelectRewardIndex = 0; // in the list whose turn it is

    /// The current season. Everybody shares one request, until it fails or its season is over.
    Task<WorldBossSeasonModel> FetchWorldBossSeason();
    /// Always asks the server.
    Task<WorldBossSeasonModel> GetWorldBossSeason(CancelToken cancel = {}) const;
    Task<std::shared_ptr<WorldBossListModel>> GetListWorldBoss(std::string seasonCode, CancelToken cancel = {});

    Task<WorldBossGameModel> NewWorldBossGame(std::string seasonCode, std::int32_t bossId,
                                              CancelToken cancel = {}) const;
    Task<WorldBossGameModel> EndWorldBossGame(std::int32_t gameId, std::int32_t damage, std::int32_t heroId,
                                              CancelToken cancel = {}) const;

    Task<WorldBossPersonalLeaderboardModel> FetchPersonalLeaderboard(std::int32_t bossId,
                                                                     CancelToken cancel = {}) const;
    Task<WorldBossGuildLeaderboardModel> FetchWorldbossGuildLeaderboard(std::int32_t bossId,
                                                                        CancelToken cancel = {}) const;
    Task<WorldBossPersonalRewardModel> GetPersonalRewardData(std::int32_t bossId, CancelToken cancel = {}) const;
    Task<WorldBossGuildRewardModel> GetGuildRewardData(std::int32_t bossId, CancelToken cancel = {}) const;
    Task<> ClaimPersonalReward(std::int32_t bossId, CancelToken cancel = {}) const;
    Task<> ClaimGuildReward(std::int32_t bossId, CancelToken cancel = {}) const;

    // By the server's clock. Between seasons they are false and 0.
    static bool IsSeasonOpening(const WorldBossSeasonModel& model);     // its place on the screen is
    static bool IsEventAboutToStart(const WorldBossSeasonModel& model); // shown, but not to be played yet
    static bool IsEventStarted(const WorldBossSeasonModel& model);
    static bool IsEventAboutToEnd(const WorldBossSeasonModel& model); // only the results are still shown

    // Seconds until then, below 0 afterwards.
    static std::int64_t GetOpenTime(const WorldBossSeasonModel& model);      // it can be played
    static std::int64_t GetEventDuration(const WorldBossSeasonModel& model); // it can no longer be played
    static std::int64_t GetCloseTime(const WorldBossSeasonModel& model);     // it is no longer shown

private:
    std::optional<Task<WorldBossSeasonModel>> season; // the last request
};

} // namespace game
