/*
 * Fills the reward popup for an ended monster-defeat event and sends its claim. One task looks up
 * the player's row in the event's ranking, shows rank and reward, and keeps the reward as its
 * result; the claim awaits that task before it posts anything. After a successful claim the reward
 * popup opens on top, and closing it fetches the hunts and closes the rank popup. A claim that
 * throws withholds the event in the queue and closes the rank popup directly.
 */
#include "game/meta/events/results/MonsterDefeatRewardController.h"

#include "game/backend/clients/APIGame.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/AccountModels.h"
#include "game/meta/events/monsters/MonsterDefeatPersonalLeaderboardPart.h"
#include "game/meta/events/results/RankRewardQueue.h"
#include "game/meta/menu/quests/Prize.h"
#include "game/meta/shop/rewards/RewardCollectedPopup.h"
#include "game/session/SpecialExtensionGame.h"
#include "game/ui/panels/ToastNew.h"

using namespace engine;

namespace game {
namespace {

using MonsterRankController = MonsterDefeatEventGuildLeaderboardRewardPopupController;
using EarnedReward = std::optional<MonsterItemRewardData>;

constexpr std::string_view monsterIconPath = "UI/Other/EventMonsterDefeat/MonsterDefeat_Mode_Icon";
constexpr std::string_view monsterBoardPath = "UI/Other/EventMonsterDefeat/MonsterDefeatPersonalScrollViewHolder";

// `finish` runs exactly once on either path: at once when the rank earned nothing, otherwise as
// the reward popup's `OnClose`. Calling it earlier would take the rank popup away from under the
// reward.
void PresentMonsterReward(const EarnedReward& reward, Ref<EventLeaderboardRewardPopup> popup) {
    auto finish = [popup] {
        Start(Logged(FetchHunts()));
        popup->OnClaimRewardDone();
    };
    if (!reward) return finish();
    RewardCollectedPopupProperties given = RewardPopupOf(*reward);
    given.OnClose = finish;
    RewardCollectedPopup::Open(std::move(given));
}

Task<> SendMonsterClaim(std::shared_ptr<ModelApiMonsterDefeat> event, Task<EarnedReward> rankLoad,
                        Ref<EventLeaderboardRewardPopup> popup) {
    EarnedReward reward;
    {
        ApiLoading loading;
        // Awaited before the post, so that a failed load throws while the reward is still
        // unclaimed.
        reward = co_await rankLoad;
        if (!co_await API::APIGame->PostClaimEventReward(event->EventID)) co_return;
        event->claimed = true; // the list keeps this record if the next fetch fails
        co_await ReloadAfterClaim({});
    }
    PresentMonsterReward(reward, popup);
}

Task<> ClaimMonsterReward(std::shared_ptr<ModelApiMonsterDefeat> event, Task<EarnedReward> rankLoad,
                          Ref<EventLeaderboardRewardPopup> popup) {
    bool hadNoKills = false;
    // Captures a local by reference, which holds because this coroutine waits for `Reported` to
    // end before it goes on. A refusal for no kills gets a toast and a log entry; other failures
    // go to the general display.
    auto explain = [&hadNoKills](const std::exception& failure) {
        hadNoKills = IsRefusalForNoKills(failure);
        if (!hadNoKills) return ExtensionException::ShowException(failure);
        Logger::LogException(failure);
        ToastNew::Show(std::string(noKillsMessage));
    };
    if (co_await Reported(SendMonsterClaim(event, rankLoad, popup), explain)) co_return;

    // Closing fetches the events again, which would offer this result at once.
    if (RankRewardQueue* queue = RankRewardQueue::Instance()) queue->Withhold(event->EventID);
    if (hadNoKills) {
        ApiLoading loading;
        co_await Logged(FetchHunts());
    }
    popup->OnClaimRewardDone();
}

} // namespace

void MonsterRankController::OnSetProperties(const EventLeaderboardRewardPopupPropertyData& data) {
    // The cast is to a reference, so a record of another type throws `std::bad_cast` here, before
    // anything is put into the popup.
    event = dynamic_cast<const MonsterDefeatEventGuildLeaderboardRewardPopupProperties&>(data).data;
    CreateIconContent(monsterIconPath);
    auto& board = CreateContent<MonsterDefeatPersonalLeaderboardPart>(monsterBoardPath);
    rankLoad = LoadRank();
    Start(Logged(*rankLoad));
    board.OpenWithParam(event);
}

Task<EarnedReward> MonsterRankController::LoadRank() {
    const auto board = co_await API::APIGame->ListLeaderboardBasedEvent(event->EventID);
    const auto own = board ? board->GetMyLeaderboard() : nullptr;
    Delegate->ActiveCharacterRenderer(own != nullptr);
    if (!own) co_return std::nullopt;
    // With five rewards, rank 5 takes index 4, while rank 6 is shown without a reward. An empty
    // reward list pays no rank.
    const bool isPaid = own->rank >= 1 && own->rank <= std::ssize(event->rewards);
    const EarnedReward reward = isPaid ? EarnedReward(event->rewards[own->rank - 1]) : std::nullopt;
    ShowRank(own->rank, reward);
    co_return reward;
}

void MonsterRankController::ShowRank(int rank, const EarnedReward& reward) {
    ShowOwnRank(rank);
    if (!reward) return;
    std::vector<RankingRewardItemModel> items;
    for (const ItemRewardData& item : ItemsAndEquipmentOf(*reward)) {
        items.push_back({std::to_string(item.ItemID), item.ItemValue, item.ItemRarity});
    }
    items.push_back({std::string(trophyItemId), reward->GuildTrophies, 0});
    Delegate->ShowCurrentRewardedItem(items);
}

void MonsterRankController::OnClaimAction() {
    Delegate->PlayEffectClaim([self = Ref(this)] { self->StartClaim(); }, {});
}

void MonsterRankController::StartClaim() {
    // This is the one place where the controller loads the rank again. A load still running is
    // shared with the claim.
    const bool isUsable = rankLoad && (rankLoad->IsRunning() || rankLoad->IsDone());
    if (!isUsable) rankLoad = LoadRank();
    Start(ClaimMonsterReward(event, *rankLoad, Delegate));
}

} // namespace game
