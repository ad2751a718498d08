/*
 * Turns a chosen boss into a fight that is ready to load. It refreshes the boss list, checks that
 * a hero and the boss's dungeon exist, asks the server for a run and copies the dungeon, health,
 * run id and hero id into the session. The caller gets back only the mode and the scene, so these
 * fields must be set before that scene starts.
 */
#include "game/meta/menu/worldboss/WorldBossRuns.h"

#include "game/backend/core/APIManager.h"
#include "game/backend/models/HeroModels.h"
#include "game/session/APIData.h"
#include "game/session/DungeonGameViewModel.h"
#include "game/session/HeroInfoViewModel.h"
#include "game/session/ListHeroViewModel.h"
#include "game/session/WorldBossViewModel.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/windows/MainMenuSceneData.h"

namespace game {

engine::Task<PlayGameEventData> OpenWorldBossRun(std::string seasonCode, WorldBossModel boss) {
    const auto session = APIManager::Instance().data;
    WorldBossViewModel& bosses = *session->WorldBossViewModel;
    // The returned list is dropped. `boss` stays the caller's copy, so the health stored below
    // comes from there.
    co_await bosses.GetListWorldBoss(seasonCode);

    // Opening the run costs energy and one of the day's plays, so everything else is checked first.
    const auto hero = session->VmListHero->SelectedHero();
    if (!hero) throw std::runtime_error("No hero is selected");
    const auto dungeon = session->GameViewModel->GetDungeonConfigById(boss.dungeon_id);
    if (!dungeon) throw std::runtime_error(fmt::format("There is no dungeon {}", boss.dungeon_id));

    const WorldBossGameModel run = co_await bosses.NewWorldBossGame(seasonCode, boss.id);
    // These fields are written only after the server has answered, so a failed request leaves
    // their earlier values.
    session->GameViewModel->SelectedDungeon = dungeon;
    bosses.SelectedBossCurrentHP = boss.hp;
    bosses.SelectedBossMaxHp = boss.extra_data.max_hp;
    bosses.PlayGameId = run.id;
    bosses.PlayHeroId = hero->HeroData->id;
    MainMenuSceneData::GetInstance()->continueAt = [] {
        SpecialExtensionUI::ShowAfWindow(UINameType::WorldBossWindow);
    };
    co_return PlayGameEventData{GameplayModes::WorldBoss, SceneNameType::Gameplay_WorldBoss};
}

} // namespace game
