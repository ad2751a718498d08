/*
 * Helpers for development: objects that remove themselves on creation, a logged check of one
 * sound, and a button that goes straight to a guild boss's battle. The button's path is the
 * longest: it selects the dungeon, asks the server for a run, posts the event that starts play,
 * and fetches the player's info if the run was granted.
 */
#include "game/meta/menu/hub/DevObjects.h"

#include "engine/assets/Assets.h"
#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/sound/SoundClip.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/DungeonConfig.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/events/RunEventData.h"
#include "game/session/APIData.h"
#include "game/session/DungeonGameViewModel.h"
#include "game/session/MyInfoViewModel.h"
#include "game/ui/SpecialExtensionUI.h"

using namespace engine;

namespace game {

void DevObject::OnCreated() {
    Destroy(&GetObject());
}

void EnvDetector::OnCreated() {
    if (APIManager::Config().Environment != VersionEnvironment::Env::AlphaTest) Destroy(&GetObject());
}

void LoadScriptTestController::OnStarted() {
    // The log asks whether the clip is null, so "False" is the good answer.
    Log::Info("audio == null {}", Assets::TryLoad<SoundClip>("Sfx/Hero/Fox/Skill2_02") ? "False" : "True");
}

/// The battle starts even when the server refuses the run.
static Task<> StartGuildBossTest() {
    constexpr int dungeonId = 1002;
    const auto session = APIManager::Instance().data;
    DungeonGameViewModel& dungeons = *session->GameViewModel;
    const DungeonConfig* dungeon = ContentManager::Instance()->GetDungeonConfig(dungeonId);
    // The session gets its own copy, or null when the content has no such dungeon; the run is
    // requested either way.
    dungeons.SelectedDungeon = dungeon ? std::make_shared<DungeonConfig>(*dungeon) : nullptr;

    SpecialExtensionUI::ShowApiLoadingScreen();
    auto logRefusal = [](const std::exception& failure) { Log::Error("API New game error {}", failure.what()); };
    // A refusal is logged and leaves `run` empty, so SelectedDungeonGameData keeps its earlier
    // value and the player's info isn't fetched.
    const auto run = co_await Reported(dungeons.PostNewGame(dungeonId, 1), logRefusal);
    if (run) dungeons.SelectedDungeonGameData = *run;
    SpecialExtensionUI::HideApiLoadingScreen();

    APIEventManager::Dispatcher().PostEvent(
        EventID::PlayGame, PlayGameEventData{GameplayModes::GuildBoss, SceneNameType::Gameplay_GuildBoss});
    if (run) co_await session->VmMyInfo->FetchMyInfo();
}

void GuildBossTest::OnCreated() {
    btn->onClick.Add(this, [] { Start(StartGuildBossTest()); });
}

void GuildBossTest::OnStarted() {
    // Hides the button's object only; the listener from OnCreated stays, so the button works once
    // it is shown.
    btn->GetObject().SetActive(false);
}

} // namespace game
