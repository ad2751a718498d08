/*
 * Shows how far the player has come along the referral milestones and claims their rewards. A list
 * of quests sets the bar and goes out to the slots in order; a click on a slot claims its reward,
 * reloads, reports the event and presents the prizes. Only then does the slot mark its quest as
 * claimed, so a failed claim leaves the button usable.
 */
#include "game/meta/menu/referral/ItemUIReferralMilestone.h"

#include "game/backend/clients/APIGame.h"
#include "game/backend/core/Failures.h"
#include "game/core/events/AttributionCustomEvents.h"
#include "game/core/events/AttributionEventData.h"
#include "game/ui/SpecialExtensionUI.h"

#include <algorithm>

using namespace engine;

namespace game {
namespace {

void AttributionTrackingClaimReward(std::string_view questId) {
    constexpr std::pair<std::string_view, const char*> events[]{
        {"GQ1_001", AttributionCustomEvents::FIRST_REFERRAL_1ACTIVE},
        {"GQ1_002", AttributionCustomEvents::FIRST_REFERRAL_3ACTIVE},
        {"GQ1_003", AttributionCustomEvents::FIRST_REFERRAL_5ACTIVE},
        {"GQ1_004", AttributionCustomEvents::FIRST_REFERRAL_10ACTIVE},
    };
    for (const auto& [milestone, event] : events) {
        if (milestone == questId) PostAttributionEvent({.eventName = event});
    }
}

Task<> CollectMilestone(std::string questId) {
    const Prizes prizes = co_await ClaimReferralPrizes(questId);
    AttributionTrackingClaimReward(questId);
    PresentPrizes(prizes);
}

} // namespace

Task<Prizes> ClaimReferralPrizes(std::string questId) {
    // Lives until the coroutine ends, so it also covers the reload, and is gone before the caller
    // presents the prizes.
    ApiLoading loading;
    Prizes prizes;
    for (const GiftCodeData& reward : co_await API::APIGame->ClaimReferralQuest(questId)) {
        prizes.push_back(Prize::Of(reward.id, reward.amount, reward.rarity));
    }
    co_await ReloadAfterClaim(prizes);
    co_return prizes;
}

void ItemUIReferralMilestoneReward::OnCreated() {
    btnClaim->onClick.Add(this, [this] { Start(ProcessClaim()); });
}

void ItemUIReferralMilestoneReward::LoadData(ModelApiReferralQuest quest) {
    data = std::move(quest);
    UpdateData();
}

void ItemUIReferralMilestoneReward::UpdateData() {
    txtMilestoneReward->text = data.data.description_eng;
    // Only the first item is shown; a quest without items gets a default reward.
    const DataItemReward reward = data.data.items.empty() ? DataItemReward() : data.data.items.front();
    Prize::Of(reward.id, reward.value, reward.rarity).ShowIn(*itemReward, data.claimed);
    itemReward->TurnOnRewardSlot(data.can_claim);
    btnClaim->interactable = data.can_claim && !data.claimed;
}

Task<> ItemUIReferralMilestoneReward::ProcessClaim() {
    const std::string questId = data.data.quest_id;
    // The slot may get another quest during the claim; the id copied beforehand keeps that one
    // from being marked as claimed.
    if (!co_await Shown(CollectMilestone(questId)) || data.data.quest_id != questId) co_return;
    data.claimed = true;
    UpdateData();
}

void ItemUIReferralMilestone::LoadData(const std::vector<ModelApiReferralQuest>& quests) {
    const auto reached =
        std::ranges::count_if(quests, [](const auto& quest) { return quest.can_claim || quest.claimed; });
    // Three reached quests fill 3 / 4 = 0.75; more than four stay at 1.
    sliderProgress->fill = std::min(1.0f, static_cast<float>(reached) / MAX_MILESTONE_REWARD);
    for (std::size_t i = 0; i < std::min(quests.size(), arrMilestoneReward.size()); i++) {
        arrMilestoneReward[i]->LoadData(quests[i]);
    }
}

} // namespace game
