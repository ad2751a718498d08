#pragma once
#include "game/backend/models/DungeonModels.h"
#include "game/core/TypeModeGame.h"
#include "game/session/ViewModel.h"

#include <cstdint>
#include <unordered_map>

namespace game {

struct AdventureConfig;
struct AdventureDungeonModel;
struct AdventureV2EndgameModel;
struct AdventureV2LeaderboardModel;
struct AdventureV2Rank;
struct AdventureV2Reward;
struct DungeonEventData;
struct DungeonGameModel;
struct DungeonPlayDataModel;

/// What can be played against the machine, how far the player has come there, and the run that is played. Announces
/// nothing: screens read it after they have waited for a call.
class DungeonGameViewModel : public ViewModel<> {
public:
    using Run = std::shared_ptr<DungeonGameModel>;

    DungeonGameViewModel();

    // The run that is started or played. Its starter sets them before the battle loads.
    std::shared_ptr<const DungeonConfig> SelectedDungeon;
    std::shared_ptr<const game::ChallengeAdventureConfig> ChallengeAdventureConfig;
    Run SelectedDungeonGameData;

    // Empty before the first fetch. Each fetch brings other records; the lookups below keep theirs.
    const std::vector<DungeonDataModel>& allDungeons() const;
    const std::vector<DungeonRewardDataModel>& allDungeonRewards() const;
    const std::vector<AdventureDungeonModel>& adventureConfigs() const; // see DungeonPlayDataModel.h
    const std::vector<DungeonUnlockModel>& dungeonUnlockConditions() const;
    const std::vector<std::int32_t>& unlockedDungeonConditions() const { return userData->UnlockedDungeonConditions; }
    const std::vector<DungeonPlayHistoryModel>& dungeonProgresses() const { return userData->DungeonProgresses; }
    const std::vector<game::ChallengeAdventureConfig>& adventureChallengeConfigs() const {
        return adventureV2Datas->challenges;
    }
    const game::AdventureV2UserData& AdventureV2UserData() const { return *adventureV2UserData; }

    // A newer call cancels the one before.
    engine::Task<> FetchAllDungeon();
    engine::Task<> FetchAdventureChallenges();
    engine::Task<> FetchDungeonUserData();
    engine::Task<> FetchAdventureV2UserData();
    /// `FetchAllDungeon` for a screen that asks by itself: it never cancels the fetch that the player is waiting for.
    engine::Task<> RefreshAllDungeon();

    /// The run with its planned loot. A newer start cancels the one before.
    engine::Task<Run> PostNewGame(std::int32_t dungeonId, std::int32_t floor = 1);
    engine::Task<Run> PostNewGameEvent(std::string eventId, std::int32_t dungeonId);
    engine::Task<Run> PostNewGameAdventureV2(std::string challengeId, std::int32_t heroId);

    // The report of a run. It reaches the server whatever the player does meanwhile, then the profile and the
    // monster-defeat events are fetched anew.
    engine::Task<Run> PostEndGame(std::int32_t gameId, std::int32_t highGetFloor, TypeModeGame modeGame, bool isWin);
    engine::Task<Run> PostEndGameEvent(std::int32_t gameId, std::int32_t highGetFloor, DungeonEventData eventData,
                                       bool isWin);
    engine::Task<std::shared_ptr<AdventureV2EndgameModel>>
    PostEndGameAdventureV2(std::int32_t gameId, std::int32_t heroId, std::int32_t time, bool isWin);
    /// Only leaves a line in the log: `GuildViewModel` starts and reports the runs against a guild's boss.
    void PostEndGameBossGuild(std::int32_t gameId, std::int32_t damage) const;

    // A newer call of either cancels the one before. Fetch the player's progress afterwards.
    /// With the id of a run that has won it, the claim waits until that run is reported.
    engine::Task<> ClaimDungeonFirstReward(std::int32_t dungeonId, std::int32_t wonGameId = 0);
    engine::Task<> SweepDungeon(std::int32_t dungeonId, std::int32_t level, std::int32_t sweepCount);

    engine::Task<> PostRevive();
    engine::Task<std::shared_ptr<AdventureV2LeaderboardModel>> GetAdventureV2RankByChallengeID(std::string challengeId);
    engine::Task<std::shared_ptr<AdventureV2Rank>> GetAdventureV2UserRank(std::string challengeId);
    engine::Task<std::shared_ptr<AdventureV2Reward>> PostAdventureV2ClaimReward();

    /// The last run that was started in a dungeon, if there is one.
    Run GetNewGameModelByFloor(std::int32_t dungeonId) const;
    void SetGame(std::int32_t dungeonId, Run run) { cachedGames[dungeonId] = std::move(run); }

    // None for an unknown id.
    std::shared_ptr<const DungeonConfig> GetDungeonConfigById(std::int32_t id) const;
    std::shared_ptr<const AdventureConfig> GetAdventureConfig(std::int32_t id) const;
    std::shared_ptr<const DungeonProgress> GetDungeonProgress(std::int32_t dungeonId) const;
    std::vector<std::shared_ptr<const DungeonRewardConfig>> GetAllDungeonReward(std::int32_t dungeonId) const;

    // When an adventure begins anew and when its plays come back, in Unix seconds. 0 for never and for an unknown id.
    std::int64_t NextResetOf(std::int32_t adventureId) const;
    std::int64_t NextPlaysResetOf(std::int32_t adventureId) const;

    bool CheckUnlockedDungeon(const DungeonConfig* dungeon) const;
    /// What the player has to do first.
    std::string GetDungeonUnlockText(const DungeonConfig* dungeon) const;
    /// What the player has to do before this adventure opens; empty once it is open.
    std::string GetAdventureUnlockText(const AdventureConfig& adventure) const;
    bool IsAvailableAdventureDungeon(const AdventureConfig&) const { return true; }

private:
    engine::Task<> FetchDungeons(engine::CancelToken cancel);
    /// The floors of that run on which the forest dealer's wheel was spun.
    std::vector<std::int32_t> DealersWonFrom(std::int32_t gameId) const;
    std::int64_t AfterFetch(std::int64_t seconds) const { return seconds > 0 ? dungeonsFetchedAt + seconds : 0; }

    std::int64_t dungeonsFetchedAt = 0; // Unix seconds; the adventures' resets count from here
    std::shared_ptr<DungeonPlayDataModel> dungeonDatas;
    std::shared_ptr<DungeonUserDataModel> userData = std::make_shared<DungeonUserDataModel>();
    std::shared_ptr<AdventureV2Model> adventureV2Datas = std::make_shared<AdventureV2Model>();
    std::shared_ptr<game::AdventureV2UserData> adventureV2UserData = std::make_shared<game::AdventureV2UserData>();
    std::unordered_map<std::int32_t, Run> cachedGames; // by dungeon
    engine::CancelSource starting, fetchingDungeons, fetchingChallenges, claiming;
};

} // namespace game
