/*
 * Runs the screen of one tower: choosing a floor, challenging it and sweeping the cleared ones.
 * `OnSetProperties` stores the tower, reads the player's progress and fills the scroller;
 * `OnOpeningFinished` then scrolls to the chosen floor and shows what a run left behind. Taps,
 * drags and progress updates change `selectedFloorIndex` or `dungeonHistory`, and
 * `ApplyChallengeInfo` rebuilds the detail panel from them. Challenges and sweeps both pass
 * through `MayPlay` before their coroutines start. Most helpers read `adventure` unchecked, so
 * they may be called only while a tower is set.
 */
#include "game/meta/menu/adventure/AdventureDetailLayout1.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/backend/core/Refresher.h"
#include "game/content/ContentManager.h"
#include "game/content/helpers/AdventureHelper.h"
#include "game/content/rows/AdventureMode1AdditionalConfig.h"
#include "game/hud/tutorials/TutorialSystem.h"
#include "game/meta/heroes/inventory/ReloadBelongings.h"
#include "game/meta/menu/adventure/AdventureRuns.h"
#include "game/meta/shop/rewards/RewardCollectedPopup.h"
#include "game/modes/run/RunRequests.h"
#include "game/player/SceneData.h"
#include "game/player/UserInventoryManager.h"
#include "game/session/APIData.h"
#include "game/session/CanAfford.h"
#include "game/session/DungeonGameViewModel.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/popups/ConfirmPopup.h"

#include <algorithm>

using namespace engine;

namespace game {

/// What the run that has just ended left for this screen, once.
static void ShowNewsOfTheRun() {
    using ShowType = ScriptableAdventureLayout1WindowData::ShowType;
    auto& news = *ScriptableAdventureLayout1WindowData::GetInstance();
    const ShowType showType = std::exchange(news.showType, ShowType::Normal);
    if (showType == ShowType::ShowError) Log::Info("SHOW ERROR POPUP");
    if (showType != ShowType::ShowRewards) return;
    RewardCollectedPopupProperties collected;
    for (const auto& [id, amount] : news.collectedGameItemReward) collected.items.emplace_back(id, amount);
    collected.equipments = news.collectedEquipmentReward;
    RewardCollectedPopup::Open(std::move(collected));
}

// Opening

void AdventureDetailLayout1::AddListeners() {
    floorDetail->buttonSweep->onClick.Add(this, [this] { Sweep(DEFAULT_FAST_SWEEP_TIME); });
    floorDetail->buttonChallenge->onClick.Add(this, &AdventureDetailLayout1::OnButtonChallengeClicked);
    floorDetail->onPlaysReset.Add(this, &AdventureDetailLayout1::OnProgressChanged);
    floorScroller->onFloorTapped.Add(this, &AdventureDetailLayout1::OnFloorTapped);
    floorScroller->onDraggedToFloor.Add(this, &AdventureDetailLayout1::OnDraggedToFloor);
    inTransitionFinished.Add(this, &AdventureDetailLayout1::OnOpeningFinished);
    // An update that comes while the screen is inactive is dropped here; `OnSetProperties` reads
    // the progress again when a tower is next shown.
    onCaughtUp->Add(this, [this] {
        if (IsActive()) OnProgressChanged();
    });
}

void AdventureDetailLayout1::OnSetProperties(AdventureDetailWindowProperties& props) {
    adventure = props.adventureConfig;
    if (!adventure) Log::Info("Adventure Detail Properties Not Set");
    const auto* dungeon = adventure ? ContentManager::Instance()->GetDungeonConfig(adventure->DungeonID) : nullptr;
    const bool hasFloors = dungeon && dungeon->FloorNum > 0;
    floorDetail->GetObject().SetActive(hasFloors);
    if (!hasFloors) {
        // With `adventure` cleared, `OnProgressChanged` and `ApplyChallengeInfo` return early, so
        // a late callback can't work on a tower without floors.
        adventure = nullptr;
        floorScroller->SetData(0, 1);
        return state->ShowEmpty("This tower has no floors yet");
    }
    state->Hide();
    props.HeaderBarWindowName = dungeon->Name;
    OnUncovered(); // posts the header's look with that name

    // Has to come before `ShowFloors`, which picks the floor through `NextFloor` and so from
    // `dungeonHistory`.
    ReadProgress();
    ShowFloors(dungeon->FloorNum);
    Start(OfferTutorial());
}

void AdventureDetailLayout1::ShowFloors(int floors) {
    // With all of 10 floors cleared, `NextFloor` is 11 and the selection stops at 10, while the
    // scroller is still passed 11.
    selectedFloorIndex = std::clamp(NextFloor(), 1, floors);
    ApplyChallengeInfo();
    floorScroller->SetData(floors, NextFloor(), unlockText);
}

void AdventureDetailLayout1::OnProgressChanged() {
    if (!adventure) return;
    // Taken before `ReadProgress` overwrites the history. If the next floor hasn't moved, the
    // player's selection stays and only the panel is refreshed; otherwise the selection jumps to
    // the new next floor.
    const int formerNextFloor = NextFloor();
    ReadProgress();
    if (NextFloor() == formerNextFloor) return ApplyChallengeInfo();
    // A floor was won after all, or this tower's reset has also taken the cleared floors back.
    ShowFloors(floorScroller->FloorCount());
    floorScroller->SelectFloor(selectedFloorIndex, clickScrollTime);
}

void AdventureDetailLayout1::ReadProgress() {
    const DungeonGameViewModel& games = *APIManager::Data().GameViewModel;
    const auto record = games.GetDungeonProgress(adventure->DungeonID);
    dungeonHistory = record ? *record : DungeonProgress{};
    unlockText = games.GetAdventureUnlockText(*adventure);
}

Task<> AdventureDetailLayout1::OfferTutorial() {
    co_await Delay(0.5);
    TutorialSystem& tutorials = TutorialSystem::Instance();
    if (!tutorials.IsCompleteTut(E_Tutorial::Tutorial5)) tutorials.ActiveTut(E_Tutorial::Tutorial5, 3);
}

void AdventureDetailLayout1::OnOpeningFinished() {
    ShowNewsOfTheRun();
    Log::Info("SCROLL REAL INDEX: {}", floorScroller->FloorCount() - selectedFloorIndex);
    floorScroller->SelectFloor(selectedFloorIndex, clickScrollTime);
    Start(ApplyAfterScrolling());
}

// The selected floor

void AdventureDetailLayout1::OnFloorTapped(int floor) {
    selectedFloorIndex = floor;
    Start(ApplyAfterScrolling());
}

void AdventureDetailLayout1::OnDraggedToFloor(int floor) {
    selectedFloorIndex = floor;
    floorScroller->SelectFloor(floor, clickScrollTime);
    ApplyChallengeInfo();
}

Task<> AdventureDetailLayout1::ApplyAfterScrolling() {
    // Waits as long as the scroll is given, and only then reads `selectedFloorIndex`. After two
    // quick taps both waiting calls show the floor tapped last.
    co_await Delay(clickScrollTime);
    ApplyChallengeInfo();
}

void AdventureDetailLayout1::ApplyChallengeInfo() {
    if (!adventure) return;
    const auto rewards = FloorRewards();
    // The sweep price is checked for the count that a press would really use: with 3 plays left
    // that is 3 and not 5. A floor without reward rows passes a null reward.
    floorDetail->ApplyChallengeInfo({
        .adventureConfig = adventure,
        .floorConfig = FloorConfig(),
        .currentReward = rewards.empty() ? nullptr : rewards[0],
        .isLevelUnlocked = IsCleared(),
        .isLocked = IsLocked(),
        .remainSweepCount = PlaysLeft(),
        .defaultFastSweepTime = DEFAULT_FAST_SWEEP_TIME,
        .enoughResourceToChallenge = CanPay(1),
        .enoughResourceToSweep = CanPay(std::clamp(PlaysLeft(), 0, DEFAULT_FAST_SWEEP_TIME)),
    });
}

int AdventureDetailLayout1::PlaysLeft() const {
    return AdventureHelper::CalculateCurrentPlayCount(*adventure, &dungeonHistory);
}

static ItemAmounts PriceOf(const AdventureMode1AdditionalConfig& floor, int times) {
    return AdventureHelper::GetNeededItem(floor.PlayResources, floor.PlayResourceValues, times);
}

// Looks only at the inventory, to tell the panel what is within reach. A press is checked again in
// `MayPlay`, through `CanAfford`.
bool AdventureDetailLayout1::CanPay(int times) const {
    const AdventureMode1AdditionalConfig* floor = FloorConfig();
    return floor && UserInventoryManager::Instance().IsInventoryHasItems(PriceOf(*floor, times));
}

const AdventureMode1AdditionalConfig* AdventureDetailLayout1::FloorConfig() const {
    return ContentManager::Instance()->GetAdventureMode1AdditionalConfig(adventure->ID, selectedFloorIndex);
}

std::vector<std::shared_ptr<const DungeonRewardConfig>> AdventureDetailLayout1::FloorRewards() const {
    auto rows = APIManager::Data().GameViewModel->GetAllDungeonReward(adventure->DungeonID);
    std::erase_if(rows, [this](const auto& row) { return row->ModeLevel != selectedFloorIndex; });
    return rows;
}

// Playing and sweeping

bool AdventureDetailLayout1::MayPlay(bool isFloorOpen, int times) const {
    const std::string locked = unlockText.empty() ? "Level is not unlocked" : unlockText;
    // A closed floor comes before a lack of turns, so a locked tower gives its unlock text even
    // when no plays are left.
    const std::string refusal = !isFloorOpen ? locked : PlaysLeft() < 1 ? "You don't have enough sweep turn" : "";
    if (!refusal.empty()) {
        SpecialExtensionUI::ShowConfirm({.message = refusal, .title = "Cannot Sweep", .textConfirm = "OK"});
        return false;
    }
    // `all_of` stops at the first price that can't be met, so `CanAfford` isn't asked about the
    // rest. An empty price passes, but a floor without a config can't be played.
    const AdventureMode1AdditionalConfig* floor = FloorConfig();
    return floor && std::ranges::all_of(PriceOf(*floor, times),
                                        [](const auto& price) { return CanAfford(price.first, price.second); });
}

void AdventureDetailLayout1::OnButtonChallengeClicked() {
    // On a cleared floor this button sweeps once. Since floors beyond the next one count as
    // locked, a run can start only on the next floor itself.
    if (IsCleared()) return Sweep(1);
    if (!MayPlay(!IsLocked(), 1)) return;
    Start(Shown(EnterRun(OpenTowerRun(*adventure, selectedFloorIndex))));
}

void AdventureDetailLayout1::Sweep(int count) {
    // With 2 plays left and 5 asked for, 2 are swept. With none left `sweeps` is 0, and `MayPlay`
    // refuses before anything is claimed.
    const int sweeps = std::clamp(PlaysLeft(), 0, count);
    if (MayPlay(IsCleared(), sweeps)) Start(Shown(ClaimSweeps(sweeps)));
}

Task<> AdventureDetailLayout1::ClaimSweeps(int sweeps) {
    // Worked out before the first wait, so the popup lists the rewards of the floor that was
    // swept, whichever floor is selected once the replies are in.
    RewardCollectedPopupProperties rewards = SweepRewards(sweeps);
    {
        // The inner block ends the life of `loading` before the events go out and the popup opens.
        ApiLoading loading;
        const auto games = APIManager::Data().GameViewModel;
        co_await games->SweepDungeon(adventure->DungeonID, selectedFloorIndex, sweeps);
        dungeonHistory.RetryCount += sweeps; // in case the refresh fails, which doesn't undo the sweep
        // `ReadProgress` replaces the whole history, so the sweeps added by hand above aren't
        // counted on top of the refreshed ones.
        if (co_await Logged(games->FetchDungeonUserData())) ReadProgress();
        co_await ReloadBelongings();
    }
    EventDispatcher& bus = APIEventManager::Dispatcher();
    bus.PostEvent(EventID::UserInventoryItemUpdate);
    for (const auto& [id, rarity] : rewards.equipments) {
        bus.PostEvent(EventID::UserEquipItemUpdate, EquipUpdateEventData{id, 1, rarity});
    }
    ApplyChallengeInfo();
    // Moved only now, because the event loop above still reads `rewards.equipments`.
    RewardCollectedPopup::Open(std::move(rewards));
}

RewardCollectedPopupProperties AdventureDetailLayout1::SweepRewards(int sweeps) const {
    RewardCollectedPopupProperties rewards;
    for (const auto& row : FloorRewards()) {
        for (std::size_t i = 0; i < std::min(row->RetryRewards.size(), row->RetryRewardValues.size()); ++i) {
            rewards.AddItem(row->RetryRewards[i], sweeps * row->RetryRewardValues[i]);
        }
        const auto& rarities = row->RetryRewardEquipmentValues;
        for (std::size_t i = 0; i < std::min(row->RetryRewardEquipments.size(), rarities.size()); ++i) {
            // Equipment is listed piece by piece, so 3 sweeps insert the same id and rarity 3
            // times. Item amounts are multiplied instead: 3 sweeps of 20 add 60.
            rewards.equipments.insert(rewards.equipments.end(), sweeps, {row->RetryRewardEquipments[i], rarities[i]});
        }
    }
    return rewards;
}

} // namespace game
