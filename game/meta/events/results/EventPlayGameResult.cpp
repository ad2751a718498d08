/*
 * Fills the reward popup for an ended race or survival and sends its claim. Setting the properties
 * puts an icon and a board into the popup and starts a load, which finds the player's own row,
 * shows the rank with its reward, and keeps that reward as the task's result. The claim button
 * plays its effect, then awaits the same task, so the reward presented afterwards comes from the
 * board on view. Whether the claim succeeds or fails, the popup is then closed through
 * `OnClaimRewardDone`.
 */
#include "game/meta/events/results/EventPlayGameResult.h"

#include "game/backend/core/Failures.h"
#include "game/backend/models/AccountModels.h"
#include "game/meta/events/EventGameManager.h"
#include "game/meta/events/core/EventRuns.h"
#include "game/meta/events/overview/EventPlayGameBoard.h"
#include "game/meta/events/results/RankRewardQueue.h"
#include "game/session/SpecialExtensionGame.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/lookups/Localization.h"

using namespace engine;

namespace game {
namespace {

using RunRankController = EventPlayGameResultPopupController;
using RunReward = std::optional<DataEventLeaderboardReward>;

constexpr std::string_view raceIconPath = "UI/Other/EventPlayGame/ZumboRace_Mode_Icon";
constexpr std::string_view survivalIconPath = "UI/Other/EventPlayGame/Survival_Mode_Icon";
constexpr std::string_view runBoardPath = "UI/Other/EventPlayGame/EventPlayGameResultScrollViewHolder";

// IDs and values are parallel lists, cut to the shorter one, and a missing rarity counts as 0:
// three IDs, two values and one rarity give two entries, the second with rarity 0. Trophies come
// last, even when there are none.
std::vector<RankingRewardItemModel> EntriesOf(const DataEventLeaderboardReward& reward) {
    std::vector<RankingRewardItemModel> entries;
    for (std::size_t i = 0; i < std::min(reward.ItemIDs.size(), reward.ItemValues.size()); i++) {
        const int rarity = i < reward.ItemRarities.size() ? reward.ItemRarities[i] : 0;
        entries.push_back({std::to_string(reward.ItemIDs[i]), reward.ItemValues[i], rarity});
    }
    if (!reward.EquipmentIDs.empty()) {
        entries.push_back({reward.EquipmentIDs, reward.EquipmentValues, reward.EquipmentRarities});
    }
    entries.push_back({std::string(RunRankController::trophyItemId), reward.GuildTrophies, 0});
    return entries;
}

// The load is awaited before the claim, so a failed load sends nothing. A rank without a reward is
// still claimed, but nothing is presented.
Task<> SendRunClaim(std::shared_ptr<BaseEventModel> event, Task<RunReward> rankLoad) {
    RunReward reward;
    {
        ApiLoading loading;
        reward = co_await rankLoad;
        co_await ClaimEventResult(event);
    }
    if (reward) ShowRankReward(event->rewards, reward->Rank);
}

Task<> ClaimRunReward(std::shared_ptr<BaseEventModel> event, Task<RunReward> rankLoad,
                      Ref<EventLeaderboardRewardPopup> popup) {
    const bool isPaid = co_await Shown(SendRunClaim(event, rankLoad));
    // Closing fetches the events again, which would offer this result at once.
    if (RankRewardQueue* queue = RankRewardQueue::Instance(); queue && !isPaid) queue->Withhold(event->EventID);
    if (popup) popup->OnClaimRewardDone();
}

} // namespace

void RunRankController::OnSetProperties(const EventLeaderboardRewardPopupPropertyData& properties) {
    type = properties.TypeEvent;
    Delegate->ActiveGuildAvatarRenderer(false);
    Delegate->ActivePagination(false);
    CreateIconContent(type == TypeEventGameName::ZUMBO_RACING ? raceIconPath : survivalIconPath);
    leaderboardPart = &CreateContent<EventPlayGameResultPart>(runBoardPath);
    // A record set by the opener wins over the listed one. With neither, nothing loads and the
    // claim button only closes the popup.
    if (auto listed = EventGameManager::Instance().GetPlayEvent(type); listed && !data) data = std::move(listed);
    if (!data) return;
    Delegate->SetClaimButtonText(Localization::Get(data->claimed ? TextId::Common_Claimed : TextId::Common_Ok));
    leaderboardPart->state->btnRetry->onClick.Add(this, &RunRankController::StartLoad);
    StartLoad();
}

void RunRankController::StartLoad() {
    rankLoad = LoadData();
    Start(Logged(*rankLoad));
}

Task<RunReward> RunRankController::LoadData() {
    const auto board = co_await leaderboardPart->Load(type, data->EventID);
    const auto own = board->GetMyLeaderboard();
    Delegate->ActiveCharacterRenderer(own != nullptr);
    if (!own) co_return std::nullopt;
    ShowOwnRank(own->rank);
    // Ranks count from 1 and rewards from 0: with three rewards, rank 3 takes index 2, while ranks
    // 0 and 4 earn nothing though the rank is already shown.
    if (own->rank < 1 || own->rank > std::ssize(data->rewards)) co_return std::nullopt;
    const DataEventLeaderboardReward& reward = data->rewards[own->rank - 1];
    Delegate->ShowCurrentRewardedItem(EntriesOf(reward));
    co_return reward;
}

void RunRankController::OnClaimAction() {
    Delegate->PlayEffectClaim([self = Ref(this)] { self->ProcessClaim(); }, {});
}

void RunRankController::ProcessClaim() {
    if (!data || data->claimed) return Delegate->OnClaimRewardDone();
    // A running load is joined, not repeated. One that is neither running nor done has no reward
    // to give, so a new one takes its place.
    if (!rankLoad->IsRunning() && !rankLoad->IsDone()) rankLoad = LoadData();
    Start(ClaimRunReward(data, *rankLoad, Delegate));
}

} // namespace game
