/*
 * Starts a run on the server and puts its data into the session before the caller switches scenes.
 * Both functions check what they need locally, wait for `StoreNewRun`, and only after it write
 * which adventure was picked and return the event data. An exception on the way skips those last
 * writes.
 */
#include "game/meta/menu/adventure/AdventureRuns.h"

#include "game/backend/core/APIManager.h"
#include "game/backend/models/HeroModels.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/AdventureConfig.h"
#include "game/modes/run/RunRequests.h"
#include "game/player/SceneData.h"
#include "game/session/APIData.h"
#include "game/session/DungeonGameViewModel.h"
#include "game/session/HeroInfoViewModel.h"
#include "game/session/ListHeroViewModel.h"

using namespace engine;

namespace game {

Task<PlayGameEventData> OpenTowerRun(AdventureConfig tower, int floor) {
    const DungeonConfig* dungeon = ContentManager::Instance()->GetDungeonConfig(tower.DungeonID);
    if (!dungeon) throw ContentError(fmt::format("There is no dungeon {}", tower.DungeonID));
    ScriptableAdventureGameData& choice = *ScriptableAdventureGameData::GetInstance();
    choice.IsPlayAgain = false;
    // The row is copied, so the stored run has a DungeonConfig of its own instead of a pointer
    // into the content tables.
    co_await StoreNewRun(APIManager::Data().GameViewModel->PostNewGame(tower.DungeonID, floor),
                         std::make_shared<DungeonConfig>(*dungeon));
    choice.SetSelectedAdventureID(tower.ID);
    choice.SetSelectedStartLevel(floor);
    co_return PlayGameEventData{GameplayModes::Adventure, tower.GamePlayScene};
}

Task<PlayGameEventData> OpenChallengeRun(ChallengeAdventureConfig challenge) {
    const auto games = APIManager::Data().GameViewModel;
    // The request carries the hero's id, so a missing selection throws here before anything is
    // sent.
    const auto hero = APIManager::Data().VmListHero->SelectedHero();
    if (!hero) throw std::runtime_error("No hero is selected");
    co_await StoreNewRun(games->PostNewGameAdventureV2(challenge.challenge_id, hero->HeroData->id),
                         games->GetDungeonConfigById(challenge.dungeon_id));
    // `challenge` is moved from here, so its ids have to be read before this line.
    games->ChallengeAdventureConfig = std::make_shared<ChallengeAdventureConfig>(std::move(challenge));
    co_return PlayGameEventData{GameplayModes::Adventure, SceneNameType::Gameplay_Adventure_Mode2};
}

} // namespace game
