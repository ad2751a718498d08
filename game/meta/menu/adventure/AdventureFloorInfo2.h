#pragma once
#include "engine/screens/ItemList.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/backend/models/ChallengeAdventureConfig.h"
#include "game/meta/menu/adventure/RewardScroller.h"
#include "game/ui/widgets/Countdown.h"

namespace game {

struct AdventureV2LeaderboardModel;

/// One rule of a challenge, lit when it is met.
class ConditionItem final : public engine::ItemCell<ChallengeDemand> {
public:
    engine::Ref<engine::Text> txtCondition;
    REFLECT(ConditionItem, txtCondition)

    void UpdateContent(const ChallengeDemand& demand) override;
};

class ConditionScroller final : public engine::ItemList<ChallengeDemand> {
public:
    REFLECT_DERIVED(ConditionScroller, RecyclingList, cellPrefab, cellSize)
};

/// The selected challenge: its rules, rewards and cost, and the time until the rankings begin anew.
class AdventureFloorInfo2 final : public engine::Component {
public:
    engine::Ref<engine::Text> txtTitle, txtTime, txtCost;
    engine::Ref<ConditionScroller> scrollerCondition;
    engine::Ref<RewardScroller> scrollerReward;
    engine::Ref<engine::Button> btnChallenge, btnLeaderboard;
    engine::Ref<engine::SceneObject> content;
    REFLECT(AdventureFloorInfo2, txtTitle, txtTime, txtCost, scrollerCondition, scrollerReward, btnChallenge,
            btnLeaderboard, content)

    std::shared_ptr<const ChallengeAdventureConfig> config;
    engine::Event<> OnTimeEnd;
    engine::Event<const ChallengeAdventureConfig&> OnPlay;
    engine::Event<std::shared_ptr<const AdventureV2LeaderboardModel>> onLeaderboardClick;

    /// Without a challenge it shows nothing.
    void InitConfig(std::shared_ptr<const ChallengeAdventureConfig> challenge, bool isClaim);
    /// Replaces the countdown that runs. The deadline is in Unix seconds; 0 is none.
    void CountDownTo(std::int64_t deadline);

    void OnCreated() override;

private:
    void InitCondition();
    void SetCost();
    void SetTime(std::int64_t seconds);
    void OnChallengeClick();
    engine::Task<> OnLeaderboardClick();

    bool IsMatchCondition = false;
    Countdown timeLeft{*this};
};

} // namespace game
