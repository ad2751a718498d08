#pragma once
#include "engine/screens/ItemList.h"
#include "game/backend/models/AdventureV2Models.h"
#include "game/backend/models/ChallengeAdventureConfig.h"
#include "game/meta/menu/adventure/RewardScroller.h"
#include "game/widgets/cells/PaginationHolder.h"
#include "game/widgets/cells/RankComponent.h"
#include "game/widgets/kit/ListState.h"
#include "game/widgets/profile/AvatarComponent.h"

namespace game {

struct ChallengeLeaderboardData {
    AdventureV2Rank rank;
    ChallengeReward reward; // empty for a place that earns nothing
};

/// One player in the ranking of a challenge.
class ChallengeLeaderboardItem final : public engine::ItemCell<ChallengeLeaderboardData> {
public:
    engine::Ref<RankComponent> rankComponent;
    engine::Ref<engine::Image> icnHero;
    engine::Ref<engine::Text> txtPlayerName, txtTime, txtGuildName;
    engine::Ref<AvatarComponent> avatarComponent; // of the guild
    engine::Ref<RewardScroller> rewardScroller;
    REFLECT(ChallengeLeaderboardItem, rankComponent, icnHero, txtPlayerName, txtTime, txtGuildName, avatarComponent,
            rewardScroller)

    void UpdateContent(const ChallengeLeaderboardData& row) override;

private:
    void SetPlayer(const DataEventUser& user);
    void SetGuild(const DataEventGuild* guild);
    void SetTime(std::int64_t seconds);
};

class ChallengeLeaderboardScroller final : public engine::ItemList<ChallengeLeaderboardData> {
public:
    REFLECT_DERIVED(ChallengeLeaderboardScroller, RecyclingList, cellPrefab, cellSize)
};

/// The ranking of one challenge in pages, with the player's own place below it.
class AdventureChallengeLeaderboard final : public engine::Component {
public:
    engine::Ref<ChallengeLeaderboardScroller> scroller;
    engine::Ref<engine::Button> btnClose;
    engine::Ref<ChallengeLeaderboardItem> userLeaderboard;
    engine::Ref<PaginationHolder> pagination;
    engine::Ref<ListState> state;
    REFLECT(AdventureChallengeLeaderboard, scroller, btnClose, userLeaderboard, pagination, state)

    /// The challenge says what the places earn. No ranking is an empty one.
    void Open(std::shared_ptr<const AdventureV2LeaderboardModel> ranking,
              std::shared_ptr<const ChallengeAdventureConfig> challenge);
    void Close() { GetObject().SetActive(false); }

    void OnCreated() override;

private:
    void PageSelect(int page);
    ChallengeLeaderboardData RowOf(const AdventureV2Rank& rank) const;

    std::shared_ptr<const AdventureV2LeaderboardModel> leaderBoard;
    std::shared_ptr<const ChallengeAdventureConfig> adventureConfig;
};

} // namespace game
