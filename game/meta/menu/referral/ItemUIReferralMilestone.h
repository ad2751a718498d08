#pragma once
#include "engine/core/Task.h"
#include "game/backend/models/AccountModels.h"
#include "game/meta/menu/quests/Prize.h"
#include "game/widgets/cells/RewardItem.h"

namespace game {

/// Claims a referral quest or milestone behind the loading screen.
engine::Task<Prizes> ClaimReferralPrizes(std::string questId);

/// The reward for a number of invited players.
class ItemUIReferralMilestoneReward final : public engine::Component {
public:
    engine::Ref<RewardItem> itemReward;
    engine::Ref<engine::Text> txtMilestoneReward;
    engine::Ref<engine::Button> btnClaim;
    REFLECT(ItemUIReferralMilestoneReward, itemReward, txtMilestoneReward, btnClaim)

    void LoadData(ModelApiReferralQuest quest);

    void OnCreated() override;

private:
    void UpdateData();
    engine::Task<> ProcessClaim();

    ModelApiReferralQuest data;
};

/// The referral screen's bar over four rewards ("Parts/ItemUIReferralMilestone").
class ItemUIReferralMilestone final : public engine::Component {
public:
    static constexpr int MAX_MILESTONE_REWARD = 4;

    engine::Ref<engine::Image> sliderProgress;
    std::vector<engine::Ref<ItemUIReferralMilestoneReward>> arrMilestoneReward;
    REFLECT(ItemUIReferralMilestone, sliderProgress, arrMilestoneReward)

    /// Slots beyond the list keep what they show.
    void LoadData(const std::vector<ModelApiReferralQuest>& quests);
};

} // namespace game
