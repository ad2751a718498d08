#pragma once
#include "game/backend/models/EventModels.h"
#include "game/meta/heroes/visuals/CharVisualComponent.h"
#include "game/meta/shop/rewards/RewardCell.h"
#include "game/ui/lists/ScrollRows.h"
#include "game/widgets/cells/RankComponent.h"
#include "game/widgets/kit/ListState.h"
#include "game/widgets/profile/AvatarComponent.h"

#include <span>

namespace game {

/// The cells of one rank's reward, made anew for each fill.
class RankRewardCells {
public:
    enum class Share { Items, Equipment, Trophies, Token };

    /// Adds cells for the shares of the reward that are named, in that order.
    void Add(const DataEventLeaderboardReward& reward, std::span<const Share> order, RewardCell& prefab,
             engine::SceneObject& container);
    void Clear();

private:
    std::vector<engine::Ref<RewardCell>> cells;
};

/// One runner in the window of a race or survival.
class RacingEventRank final : public engine::Component {
public:
    std::vector<std::string> sprRanks; // the first place's first
    engine::Ref<engine::Image> icnRank, icnHero, icnAvatar;
    engine::Ref<engine::Text> txtRank, txtPlayerName, txtTime, txtTrophies, txtGuildName, txtZizevevaValue;
    engine::Ref<engine::SceneObject> goRankTxt, goTrophies, containerReward, zizeveva;
    engine::Ref<RewardCell> reward;
    engine::Ref<AvatarComponent> avatarComponent; // the guild's
    REFLECT(RacingEventRank, sprRanks, icnRank, icnHero, icnAvatar, txtRank, txtPlayerName, txtTime, txtTrophies,
            txtGuildName, txtZizevevaValue, goRankTxt, goTrophies, containerReward, zizeveva, reward, avatarComponent)

    /// With the reward of its rank on the board that was fetched last.
    void SetRank(const DataEventLeaderboard& row, bool isSurvivalEvent);
    /// The player, who has no rank yet.
    void SetEmptyRank();

private:
    void ShowPlace(int rank);
    void SetGuild(const std::string& name, int level, std::string_view icon);
    void SetTrophies(int count);
    void SetZizeveva(std::optional<int> amount);
    void SetHeroIcon(std::string_view heroId);
    engine::Task<> SetUserGuild(engine::CancelToken cancel);

    RankRewardCells rewardCells;
    engine::CancelSource guildLoads; // the last fill counts
};

class ItemUIEventRow final : public engine::ListCell {
public:
    engine::Ref<RacingEventRank> eventRank;
    bool isSurvival = false;
    REFLECT_DERIVED(ItemUIEventRow, ListCell, eventRank, isSurvival)

    void LoadData(const std::shared_ptr<DataEventLeaderboard>& row) { eventRank->SetRank(*row, isSurvival); }
};

/// The runners of an event, and the player's own row.
class EventLeaderboardPart final : public ScrollRowBasePanel<std::shared_ptr<DataEventLeaderboard>, ItemUIEventRow> {
public:
    using Runners = std::vector<std::shared_ptr<DataEventLeaderboard>>;

    engine::Ref<ItemUIEventRow> playerRank;
    engine::Ref<ListState> state;
    REFLECT_DERIVED(EventLeaderboardPart, ScrollRowBasePanel, playerRank, state)

    /// `Open` shows them.
    void SetData(Runners rows);

private:
    engine::Task<Runners> LoadData(engine::CancelToken) override { co_return _listData; }

    Runners _listData;
};

/// The block of a panel that shows the player's hero, name, rank and reward.
struct LeaderboardExtraData {
    engine::Ref<CharVisualComponent> charVisual;
    engine::Ref<RankComponent> rankComponent;
    engine::Ref<engine::Text> txtPlayerName;
    engine::Ref<RewardCell> rewardPrefab;
    engine::Ref<engine::SceneObject> rewardContainer;
    engine::Ref<EventLeaderboardPart> eventLeaderBoardPart; // only for `Init()`
    bool IsSurvival = false;                                // a run needn't be finished to earn its reward
    REFLECT(LeaderboardExtraData, charVisual, rankComponent, txtPlayerName, rewardPrefab, rewardContainer,
            eventLeaderBoardPart, IsSurvival)

    /// From the board of the race or survival that was fetched last, which it also lists.
    void Init();
    /// From this board and its own rewards.
    void Init(const ModelApiEventLeaderboard& board);
    void ClearReward() { rewards.Clear(); }
    void SetCharVisual();

    RankRewardCells rewards;
};

} // namespace game
