/*
 * Lists the chapters as a strip of cards and handles choosing, playing and claiming. `Open`
 * fetches the session's data first; `TakeProgress` then copies it into the window, and
 * `ShowChapters` fills the cards from those copies, so the two run in that order. A card's place
 * in `allItems` equals its chapter's place in `dungeonDatas`, which the selection, the scrolling
 * and the prize button rely on. Clicks, swipes and the prize button all pass through
 * `OnChapterSelected`, which ends in `HighlightLastUnlockedChapter`. Playing and claiming run as
 * tasks that wait for the server.
 */
#include "game/meta/menu/chapters/ChapterSelectionWindow.h"

#include "engine/assets/Instantiate.h"
#include "engine/core/Loop.h"
#include "engine/tween/UiTweens.h"
#include "game/account/services/EarnAllianceService.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/AccountModels.h"
#include "game/core/events/AttributionCustomEvents.h"
#include "game/core/events/AttributionEventData.h"
#include "game/core/events/RunEventData.h"
#include "game/core/storage/FactoryStorage.h"
#include "game/core/storage/Storages.h"
#include "game/hud/tutorials/TutorialSystem.h"
#include "game/meta/heroes/inventory/ReloadBelongings.h"
#include "game/meta/menu/hub/MenuRoutes.h"
#include "game/meta/shop/rewards/RewardCollectedPopup.h"
#include "game/session/APIData.h"
#include "game/session/CanAfford.h"
#include "game/session/DungeonGameViewModel.h"
#include "game/session/MyInfoViewModel.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/popups/ConfirmPopup.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace game {
namespace {

/// By chapter id, from 1.
constexpr const char* chapterUnlockEvents[]{
    // An event's place is its chapter's id less one, so a row put in the middle would shift the
    // events of all later chapters.
    AttributionCustomEvents::FIRST_UNLOCKED_CAMPAIGN_JUNGLE1,
    AttributionCustomEvents::FIRST_UNLOCKED_CAMPAIGN_JUNGLE2,
    AttributionCustomEvents::FIRST_UNLOCKED_CAMPAIGN_DESERT1,
    AttributionCustomEvents::FIRST_UNLOCKED_CAMPAIGN_DESERT2,
    AttributionCustomEvents::FIRST_UNLOCKED_CAMPAIGN_PUMPKIN1,
    AttributionCustomEvents::FIRST_UNLOCKED_CAMPAIGN_PUMPKIN2,
    AttributionCustomEvents::FIRST_UNLOCKED_CAMPAIGN_ICE1,
    AttributionCustomEvents::FIRST_UNLOCKED_CAMPAIGN_ICE2,
    AttributionCustomEvents::FIRST_UNLOCKED_CAMPAIGN_VOLCANO1,
    AttributionCustomEvents::FIRST_UNLOCKED_CAMPAIGN_VOLCANO2,
};

DungeonGameViewModel& Campaign() {
    return *APIManager::Data().GameViewModel;
}

// Decides only the colour of the price on the cards. `BuyChapterRun` fetches the player's data and
// checks again before it opens a run. Without player data the answer is false.
bool HasEnoughResourceToPlay(int cost) {
    const auto player = APIManager::Data().VmMyInfo->MyInfo();
    return player && player->energy >= cost;
}

std::vector<DungeonRewardConfig> GetDungeonRewards(int chapterId) {
    std::vector<DungeonRewardConfig> rewards;
    for (const auto& reward : Campaign().GetAllDungeonReward(chapterId)) rewards.push_back(*reward);
    return rewards;
}

/// The unlocked ones first.
std::vector<std::shared_ptr<const DungeonConfig>> ListedChapters() {
    std::vector<std::shared_ptr<const DungeonConfig>> chapters;
    for (const DungeonConfig& row : Campaign().allDungeons()) {
        if (row.IsListingOnUI) chapters.push_back(std::make_shared<DungeonConfig>(row));
    }
    // The pair starts with "is locked", and false sorts before true; the id decides within each
    // group. With 1 and 3 unlocked and 2 locked, the order is 1, 3, 2.
    std::ranges::stable_sort(chapters, {}, [](const auto& chapter) {
        return std::pair(!Campaign().CheckUnlockedDungeon(chapter.get()), chapter->ID);
    });
    return chapters;
}

Task<> FetchChapters() {
    auto campaign = APIManager::Data().GameViewModel;
    co_await campaign->FetchAllDungeon();
    co_await campaign->FetchDungeonUserData();
}

Task<> ReportSecondChapter() {
    // The stored flag keeps the event from being sent again after a success. With another status
    // than 200 it stays unset, so a later opening of the window tries again.
    if (FactoryStorage::Get<StorageEarnAlliance>()->Get().UnlockJungle2) co_return;
    const int status = co_await earnAllianceService->PostEvent("unlock_jungle_2");
    if (status == 200) FactoryStorage::Get<StorageEarnAlliance>()->Get().UnlockJungle2 = true;
}

/// False when the player lacks the energy.
Task<bool> BuyChapterRun(std::shared_ptr<const DungeonConfig> chapter) {
    ApiLoading loading;
    auto session = APIManager::Instance().data;
    // The energy known to the session may be out of date, so it is fetched before the check.
    co_await session->VmMyInfo->FetchMyInfo();
    if (!CanAfford(chapter->PlayCostItem, chapter->PlayCostItemAmount)) co_return false;
    session->GameViewModel->SelectedDungeon = chapter;
    session->GameViewModel->SelectedDungeonGameData = co_await session->GameViewModel->PostNewGame(chapter->ID, 1);
    co_return true;
}

Task<> PlayChapter(std::shared_ptr<const DungeonConfig> chapter) {
    // Without the energy no event is posted, so the player stays in the menu. The event follows
    // only after `BuyChapterRun` has put the chapter and the new run into the session.
    if (!co_await BuyChapterRun(chapter)) co_return;
    APIEventManager::Dispatcher().PostEvent(
        EventID::PlayGame, PlayGameEventData{GameplayModes::Campaign, SceneNameType::GamePlay_Campaign});
    co_await APIManager::Data().VmMyInfo->FetchMyInfo();
}

/// What was claimable with this record: items summed by id, equipment piece by piece.
std::shared_ptr<RewardCollectedPopupProperties> ClaimableRewards(const DungeonProgress& record) {
    auto claimed = std::make_shared<RewardCollectedPopupProperties>();
    for (const DungeonRewardConfig& row : GetDungeonRewards(record.CampaignID)) {
        // Rewards that are already claimed or still out of reach are not part of this claim.
        if (GetRewardStatus(row, record) != RewardUnlockStatus::Unlocked) continue;
        // Ids and amounts are paired by place, and the shorter list sets the end: three ids with
        // two amounts give two items. Equipment and rarities below work the same way.
        for (std::size_t i = 0; i < std::min(row.FirstRewards.size(), row.FirstRewardValues.size()); ++i) {
            claimed->AddItem(row.FirstRewards[i], row.FirstRewardValues[i]);
        }
        const auto& rarities = row.FirstRewardEquipmentValues;
        for (std::size_t i = 0; i < std::min(row.FirstRewardEquipments.size(), rarities.size()); ++i) {
            claimed->equipments.emplace_back(row.FirstRewardEquipments[i], rarities[i]);
        }
    }
    return claimed;
}

/// Once the server has accepted the claim, a failing refresh no longer fails it.
Task<> ClaimChapterRewards(DungeonProgress record) {
    {
        // The inner block ends the loading sign before the popup opens.
        ApiLoading loading;
        co_await APIManager::Data().GameViewModel->ClaimDungeonFirstReward(record.CampaignID);
        co_await Logged(FetchChapters());
        co_await ReloadBelongings();
    }
    // `record` is the copy from before the claim. With the refreshed one, these rewards would
    // already count as claimed and the popup would be empty.
    SpecialExtensionUI::ShowAfWindow(UINameType::RewardCollectedPopup, ClaimableRewards(record));
}

} // namespace

// If the fetch throws, the window is not opened, even when chapters are known from before.
Task<> ChapterSelectionWindow::Open(MenuRequest request) {
    {
        ApiLoading loading;
        co_await FetchChapters();
    }
    request.Open(std::make_shared<ChapterSelectionWindowProperties>());
}

void ChapterSelectionWindow::AddListeners() {
    for (std::size_t index = 0; index < buttonsDifficult.size(); ++index) {
        buttonsDifficult[index]->onSelect.Add(this, [this, index](auto&) { Start(OnSelectDifficult(index)); });
    }
    inTransitionFinished.Add(this, &ChapterSelectionWindow::OnFadingFinished);
    scroll->onDragEnded.Add(this, &ChapterSelectionWindow::OnSwiped);
    btnPrizes->onClick.Add(this, [this] {
        // Goes to the leftmost card out of sight that has a reward waiting. The place is looked up
        // again at the click, as -1 means that none is left.
        const int place = PlaceOfHiddenPrizes(ChosenPlace());
        if (place >= 0) OnChapterSelected(*allItems[place]);
    });
}

void ChapterSelectionWindow::OnSetProperties(ChapterSelectionWindowProperties&) {
    // The buttons take their look at once, without a tween, as the window is only about to appear.
    for (std::size_t index = 0; index < buttonsDifficult.size(); ++index) {
        buttonsDifficult[index]->Active(index == currentSelectDifficult, false);
    }
    TakeProgress();
    ShowChapters();
    TrackUnlockedChapters();
    Start(OfferTutorial());
}

Task<> ChapterSelectionWindow::FetchAnew() {
    co_await FetchChapters();
    TakeProgress();
    ShowChapters();
    // `ApplyData` has put every card into its unselected look. The choice is found by chapter id,
    // since a newly unlocked chapter can change the order.
    for (const auto& card : allItems) card->InitShowSelect(card->DungeonConfig->ID == chosenChapter);
}

void ChapterSelectionWindow::TakeProgress() {
    // The window has its own copy of the progress, which `OnClaimReward` may correct without
    // touching the session.
    dungeonHistory.assign(Campaign().dungeonProgresses().begin(), Campaign().dungeonProgresses().end());
    dungeonDatas = ListedChapters();
}

void ChapterSelectionWindow::ShowChapters() {
    // Cards are kept for reuse, so those left over from a longer list have to stay hidden; the
    // loop shows the ones it fills.
    for (const auto& card : allItems) card->GetObject().SetActive(false);
    // Hidden until a card is chosen, as the choice decides which prizes are out of sight.
    btnPrizes->GetObject().SetActive(false);
    dungeonDatas.empty() ? state->ShowEmpty("There are no chapters yet") : state->Hide();
    lastUnlockedChapterIndex = -1;
    for (std::size_t place = 0; place < dungeonDatas.size(); ++place) {
        const auto& chapter = dungeonDatas[place];
        const bool isUnlocked = Campaign().CheckUnlockedDungeon(chapter.get());
        // `CreateItem` appends to `allItems`, so a new card gets exactly this place.
        ChapterSelectionItem& card = place < allItems.size() ? *allItems[place] : CreateItem();
        card.ApplyData(chapter, GetChapterProgress(chapter->ID), GetDungeonRewards(chapter->ID), isUnlocked,
                       Campaign().GetDungeonUnlockText(chapter.get()),
                       HasEnoughResourceToPlay(chapter->PlayCostItemAmount));
        card.GetObject().SetActive(true);
        // Unlocked chapters come first, so this ends as the place of the last one. It stays at -1
        // when there are none, which `HighlightLastUnlockedChapter` ignores.
        if (isUnlocked) lastUnlockedChapterIndex = static_cast<int>(place);
    }
}

// The listeners are added once for the life of the card. They read its chapter when the event
// comes, so refilling the card does not need new ones.
ChapterSelectionItem& ChapterSelectionWindow::CreateItem() {
    ChapterSelectionItem& item = Instantiate(*itemPrefab, &chapterHolder->GetObject());
    item.onSelected.Add(this, &ChapterSelectionWindow::OnChapterSelected);
    item.onPlay.Add(this, [](ChapterSelectionItem& card) { Start(Shown(PlayChapter(card.DungeonConfig))); });
    item.onClaimReward.Add(this, [this](ChapterSelectionItem& card, ChapterRewardItem& slot) {
        // The reward is handed over as a copy, since the slot may be refilled while the claim
        // waits for the server.
        Start(OnClaimReward(&card, *slot.RewardConfig));
    });
    allItems.emplace_back(&item);
    return item;
}

Task<> ChapterSelectionWindow::OfferTutorial() {
    // The lesson points at a card, which has its place only after a layout.
    co_await NextFrame();
    co_await NextFrame();
    TutorialSystem& tutorials = TutorialSystem::Instance();
    // Once the tutorial is done, `OnFadingFinished` makes the first choice instead.
    if (tutorials.IsCompleteTut(E_Tutorial::Tutorial3)) co_return;
    tutorials.ActiveTut(E_Tutorial::Tutorial3, 2);
    // The first card is chosen and the strip jumps there without a glide, so the card is in place
    // for the lesson.
    HighlightLastUnlockedChapter(0, false);
}

void ChapterSelectionWindow::TrackUnlockedChapters() const {
    for (const auto& chapter : dungeonDatas) {
        if (!Campaign().CheckUnlockedDungeon(chapter.get())) continue;
        // The array has 10 events, so id 10 takes the last one and id 11 has none.
        const bool hasEvent = chapter->ID >= 1 && chapter->ID <= std::ssize(chapterUnlockEvents);
        if (hasEvent) PostAttributionEvent({.eventName = chapterUnlockEvents[chapter->ID - 1]});
        if (chapter->ID == 2) Start(ReportSecondChapter());
    }
}

// Chooses the card at any given place, not just the last unlocked one. A place outside the list,
// such as -1, changes nothing.
void ChapterSelectionWindow::HighlightLastUnlockedChapter(int position, bool animated) {
    if (position < 0 || position >= std::ssize(dungeonDatas)) return;
    chosenChapter = dungeonDatas[position]->ID;
    for (int place = 0; place < std::ssize(allItems); ++place) allItems[place]->InitShowSelect(place == position);

    // The button shows only while a card far enough to the left has a reward waiting, so each new
    // choice has to work it out again.
    btnPrizes->GetObject().SetActive(PlaceOfHiddenPrizes(position) >= 0);

    // The strip moves left by one step for each place: with a step of 600, place 2 gives x =
    // -1200. The height stays as it is.
    const glm::vec2 target{-static_cast<float>(position) * CardStep(), chapterHolder->anchoredPosition.y};
    // A strip that still coasts from a swipe, or an earlier glide, would move the holder against
    // the new tween.
    scroll->StopMoving();
    scrolling.Kill();
    scrolling = TweenAnchoredPosition(*chapterHolder, target, 0.35f).SetEase(Ease::InOutSine);
    if (!animated) scrolling.Complete();
}

void ChapterSelectionWindow::OnChapterSelected(ChapterSelectionItem& chosen) {
    // `allItems` can be longer than the list, as it also keeps spare cards.
    for (int place = 0; place < std::ssize(dungeonDatas) && place < std::ssize(allItems); ++place) {
        const bool isChosen = allItems[place].Get() == &chosen;
        allItems[place]->ShowSelected(isChosen);
        if (isChosen) HighlightLastUnlockedChapter(place, true);
    }
}

void ChapterSelectionWindow::OnFadingFinished() {
    // Until the tutorial is done, `OfferTutorial` chooses the first card, and a glide to another
    // one would take the lesson's target away.
    if (!TutorialSystem::Instance().IsCompleteTut(E_Tutorial::Tutorial3)) return;
    HighlightLastUnlockedChapter(lastUnlockedChapterIndex, true);
}

/// A card's neighbour, with its dot, is in sight.
int ChapterSelectionWindow::PlaceOfHiddenPrizes(int shownPlace) const {
    // The card just left of the shown one is left out: from place 4 the loop looks at 0, 1 and 2,
    // and from 0 or 1 at none.
    for (int place = 0; place < shownPlace - 1; ++place) {
        if (allItems[place]->HasWaitingRewards()) return place;
    }
    return -1;
}

// Gives the size of the list when the chosen chapter is not in it, so the result is not always a
// valid place.
int ChapterSelectionWindow::ChosenPlace() const {
    const auto chosen = std::ranges::find(dungeonDatas, chosenChapter, [](const auto& chapter) { return chapter->ID; });
    return static_cast<int>(chosen - dungeonDatas.begin());
}

float ChapterSelectionWindow::CardStep() const {
    // Taken from the prefab, so it works before any card exists.
    return itemPrefab->holderTransform->Width() + chapterLayoutGroup->spacing;
}

void ChapterSelectionWindow::OnSwiped() {
    constexpr float glideSeconds = 0.3f; // how far ahead of the finger the strip comes to rest
    // With an empty list the upper bound of the clamp would be -1, below the lower one, and there
    // would be no card to pick.
    if (dungeonDatas.empty()) return;
    // Aims for where the swipe would carry the strip. With an offset of 1000, a speed of 800 and a
    // step of 600, the goal is 1240, which is 2.07 steps and rounds to place 2. The clamp keeps a
    // hard swipe on the first or last card.
    const float goal = scroll->Offset().x + scroll->velocity.x * glideSeconds;
    const auto place = std::clamp<std::ptrdiff_t>(std::lround(goal / CardStep()), 0, std::ssize(dungeonDatas) - 1);
    OnChapterSelected(*allItems[place]);
}

Task<> ChapterSelectionWindow::OnSelectDifficult(std::size_t index) {
    // Clicks that come within 0.1 s of an accepted one are dropped, so the buttons' tweens are not
    // restarted in quick succession.
    if (index == currentSelectDifficult || isSelectingDifficult) co_return;
    currentSelectDifficult = index;
    isSelectingDifficult = true;
    for (std::size_t other = 0; other < buttonsDifficult.size(); ++other) {
        buttonsDifficult[other]->Active(other == index, true);
    }
    co_await Delay(0.1);
    isSelectingDifficult = false;
}

Task<> ChapterSelectionWindow::OnClaimReward(Ref<ChapterSelectionItem> card, DungeonRewardConfig reward) {
    const int chapterId = card->DungeonConfig->ID;
    // A copy from before the claim; both the popup and the correction below need the old state.
    const auto record = GetChapterProgress(chapterId);
    // The dereference below relies on a chapter without a record never counting as Unlocked. The
    // flag keeps a second click from sending another claim while the first is waiting.
    if (GetRewardStatus(reward, record) != RewardUnlockStatus::Unlocked || isClaimingReward) co_return;

    isClaimingReward = true;
    // `Shown` reports a failure as false, so the flag is reset either way and the player can try
    // again.
    const bool isClaimed = co_await Shown(ClaimChapterRewards(*record));
    isClaimingReward = false;
    if (!isClaimed) co_return;
    dungeonHistory.assign(Campaign().dungeonProgresses().begin(), Campaign().dungeonProgresses().end());
    // After a failed refresh the session's record still offers what was just claimed.
    auto progress = std::ranges::find(dungeonHistory, chapterId, &DungeonProgress::CampaignID);
    if (progress != dungeonHistory.end()) {
        // With level 8 reached and rewards claimed up to 5, the record now says 8. If the refresh
        // did work and brought a higher number, max keeps that one.
        progress->MaxLeveLRewardClaimed = std::max(progress->MaxLeveLRewardClaimed, record->UnlockedLevel);
    }
    // Only the slots are refilled, as `ApplyData` would also take away the card's selection.
    card->ShowRewards(GetDungeonRewards(chapterId), GetChapterProgress(chapterId));
}

ChapterSelectionItem::Record ChapterSelectionWindow::GetChapterProgress(int chapterId) const {
    // Gives a copy, or nothing when the player has no progress in the chapter. Callers may keep it
    // while `dungeonHistory` is replaced.
    auto record = std::ranges::find(dungeonHistory, chapterId, &DungeonProgress::CampaignID);
    return record == dungeonHistory.end() ? std::nullopt : std::optional(*record);
}

} // namespace game
