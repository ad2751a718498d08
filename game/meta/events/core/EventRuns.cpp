/*
 * Takes the player into a race or survival run and hands out the reward afterwards. Entering
 * checks the cost, has the server open the run, and leaves the chosen dungeon, the run's data and
 * the way back in shared session state for the scene that follows. Claiming marks the event and
 * then refreshes events and belongings, while the reward popup is filled from the leaderboard's
 * reward rows.
 */
#include "game/meta/events/core/EventRuns.h"

#include "engine/data/Numbers.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/EventModels.h"
#include "game/core/events/RunEventData.h"
#include "game/meta/events/overview/EventOverviewPopup.h"
#include "game/meta/heroes/inventory/ReloadBelongings.h"
#include "game/meta/shop/rewards/RewardCollectedPopup.h"
#include "game/modes/run/RunRequests.h"
#include "game/session/APIData.h"
#include "game/session/BaseEventViewModel.h"
#include "game/session/CanAfford.h"
#include "game/session/DungeonGameViewModel.h"
#include "game/session/SpecialExtensionGame.h"
#include "game/ui/panels/ToastNew.h"
#include "game/ui/windows/MainMenuSceneData.h"

using namespace engine;

namespace game {

bool MayEnterEvent(const BaseEventModel& event, HeroCheck check) {
    // Guests are refused first, so HeroCheck::Skip doesn't let them in.
    if (SpecialExtensionGame::IsGuest()) return false;
    if (check == HeroCheck::Skip || event.CanPlay()) return true;
    ShowHeroCondition(event);
    return false;
}

void ShowHeroCondition(const BaseEventModel& event) {
    ToastNew::Show("You have to use hero " + event.GetHeroCondition() + " to participate");
}

Task<PlayGameEventData> OpenEventRun(std::shared_ptr<const BaseEventModel> event, TypeEventGameName type) {
    const auto games = APIManager::Data().GameViewModel;
    co_await games->FetchAllDungeon();
    // Opening the run costs energy and one of the plays, so the dungeon is looked up first.
    auto dungeon = games->GetDungeonConfigById(event->DungeonID);
    // An unknown dungeon is replaced by the first in the list. The request below still names the
    // event's own DungeonID; the substitute just becomes SelectedDungeon.
    if (!dungeon && !games->allDungeons().empty()) dungeon = games->GetDungeonConfigById(games->allDungeons()[0].ID);
    if (!dungeon) throw std::runtime_error("There is no dungeon to play");

    games->SelectedDungeonGameData = co_await games->PostNewGameEvent(event->EventID, event->DungeonID);
    games->SelectedDungeon = dungeon;
    // Set after the server has opened the run, so a failed request leaves the earlier way back in
    // place. It captures the type alone and doesn't hold the event.
    MainMenuSceneData::GetInstance()->continueAt = [type] { EventOverviewPopup::OpenAt(type); };
    const bool isSurvival = type == TypeEventGameName::SURVIVAL;
    co_return PlayGameEventData{GameplayModes::RacingEvent,
                                isSurvival ? SceneNameType::Gameplay_Survival : SceneNameType::Gameplay_EventRace};
}

Task<bool> EnterEventRun(std::shared_ptr<const BaseEventModel> event, TypeEventGameName type) {
    if (!CanAfford(event->PlayCostItem, event->PlayCostItemAmount)) co_return false;
    co_return co_await Shown(EnterRun(OpenEventRun(event, type)));
}

Task<> ClaimEventResult(std::shared_ptr<BaseEventModel> event) {
    const auto events = APIManager::Data().EventViewModel;
    co_await events->PostClaimReward(event->EventID);
    event->claimed = true; // the list keeps this record if the next fetch fails
    // Awaited last, so the claim ends when both events and belongings are reloaded. If the events
    // fail to load, that await isn't reached.
    const Task<> belongings = ReloadBelongings();
    co_await events->GetAllEvent();
    co_await belongings;
}

void ShowRankReward(const std::vector<DataEventLeaderboardReward>& rewards, int rank) {
    for (const DataEventLeaderboardReward& reward : rewards) {
        if (reward.Rank != rank) continue;
        RewardCollectedPopupProperties given;
        // Ids and values are paired up to the shorter list: 3 ids with 2 values give 2 items.
        for (std::size_t i = 0; i < std::min(reward.ItemIDs.size(), reward.ItemValues.size()); i++) {
            given.items.emplace_back(reward.ItemIDs[i], reward.ItemValues[i]);
        }
        // An absent TokenValues compares as less than 0, so it is dereferenced only when it holds
        // a number. A missing Token becomes id 0.
        if (reward.TokenValues > 0) given.items.emplace_back(reward.Token.value_or(0), *reward.TokenValues);
        // The id arrives as text; when it doesn't parse as a number, the popup gets no equipment.
        if (const auto id = ParseNumber<int>(reward.EquipmentIDs)) {
            given.equipments.emplace_back(*id, reward.EquipmentRarities);
        }
        given.trophy = reward.GuildTrophies;
        RewardCollectedPopup::Open(std::move(given));
    }
}

} // namespace game
