/*
 * Provides the steps by which a scripted play prepares a player, enters a mode and plays it. A
 * step reads its arguments, lets the play go on while backend tasks run, and throws `PlayFailure`
 * for what can't be done. `start` makes a mode's requests and posts the event that opens its
 * scene; `autoplay` then plays the run, and `career` hands a whole number of days to `PlayCareer`.
 * The steps share the view models of `APIManager`, so what one step selects or fetches is there
 * for the next.
 */
#include "game/flow/RunSteps.h"

#include "engine/core/Log.h"
#include "engine/play/PlaySteps.h"
#include "game/arena/session/core/GameController.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/models/AccountModels.h"
#include "game/backend/models/DungeonPlayDataModel.h"
#include "game/backend/models/EventModels.h"
#include "game/backend/models/GuildModels.h"
#include "game/backend/models/HeroModels.h"
#include "game/combat/core/NormalGameControllerStates.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/events/RunEventData.h"
#include "game/flow/GameSteps.h"
#include "game/flow/autoplay/ArenaAutoplay.h"
#include "game/flow/autoplay/Career.h"
#include "game/guild/activities/GuildBossRuns.h"
#include "game/meta/events/core/EventRuns.h"
#include "game/meta/menu/adventure/AdventureRuns.h"
#include "game/meta/menu/worldboss/WorldBossRuns.h"
#include "game/session/APIData.h"
#include "game/session/ArenaViewModel.h"
#include "game/session/BaseEventViewModel.h"
#include "game/session/DungeonGameViewModel.h"
#include "game/session/EquipmentViewModel.h"
#include "game/session/GuildViewModel.h"
#include "game/session/HeroInfoViewModel.h"
#include "game/session/ListHeroViewModel.h"
#include "game/session/MyInfoViewModel.h"
#include "game/session/WorldBossViewModel.h"
#include "game/ui/SpecialExtensionUI.h"

using namespace engine;

namespace game {
namespace {

/// Plays until the task has ended, and gives its result or throws its failure.
template <class T>
T PlayedOut(Play& play, Task<T> task) {
    // The task belongs to this call and lives until its result has been taken. Once the wait is
    // over, `Result` can be read without waiting again.
    play.WaitUntil([&] { return !task.IsRunning(); }, 30);
    return task.Result();
}

/// The entry whose `key` is the id, or for 0 the first of all.
template <class Entries, class Key>
const auto& ChosenOf(const Entries& entries, int id, Key key, std::string_view what) {
    const auto found = id == 0 ? entries.begin() : std::ranges::find(entries, id, key);
    // Also reached for id 0 when there are no entries, since the first one is then the end.
    if (found == entries.end()) throw PlayFailure(fmt::format("there is no {} {}", what, id));
    // This is a reference into `entries`, so the caller has to keep the container for as long as
    // it uses the entry.
    return *found;
}

DungeonGameViewModel& Dungeons() {
    return *APIManager::Data().GameViewModel;
}

void SelectDungeon(int id) {
    // Stored before the check, so an unknown id leaves no dungeon selected. The configurations
    // must have been fetched by now, which `StartStep` does.
    Dungeons().SelectedDungeon = Dungeons().GetDungeonConfigById(id);
    if (!Dungeons().SelectedDungeon) throw PlayFailure(fmt::format("there is no dungeon {}", id));
}

// Each of these makes the requests of its mode's start screen, and says which scene to load.

Task<PlayGameEventData> StartCampaign(int chapter) {
    // Here 0 means chapter 1 by its id, not the first entry of a list as in the other modes.
    SelectDungeon(chapter == 0 ? 1 : chapter);
    Dungeons().SelectedDungeonGameData = co_await Dungeons().PostNewGame(Dungeons().SelectedDungeon->ID);
    co_return PlayGameEventData{GameplayModes::Campaign, SceneNameType::GamePlay_Campaign};
}

Task<PlayGameEventData> StartTower(int id) {
    const AdventureConfig tower = ChosenOf(Dungeons().adventureConfigs(), id, &AdventureConfig::ID, "tower");
    const auto progress = Dungeons().GetDungeonProgress(tower.DungeonID);
    // One above the highest unlocked level: with `UnlockedLevel` at 4 the run opens on floor 5,
    // and without any progress on floor 1.
    const int floor = progress ? progress->UnlockedLevel + 1 : 1;
    return OpenTowerRun(tower, floor);
}

Task<PlayGameEventData> StartChallenge(int dungeon) {
    // `StartStep` fetches dungeons and the player's progress but no challenges, so they are
    // requested here before one is chosen.
    co_await Dungeons().FetchAdventureChallenges();
    co_return co_await OpenChallengeRun(
        ChosenOf(Dungeons().adventureChallengeConfigs(), dungeon, &ChallengeAdventureConfig::dungeon_id, "challenge"));
}

Task<PlayGameEventData> StartEvent(TypeEventGameName type) {
    const auto events = APIManager::Data().EventViewModel;
    co_await events->GetAllEvent();
    // Any type but SURVIVAL is taken for the race. The events are fetched first, because both
    // getters are asked right after it.
    const auto event = type == TypeEventGameName::SURVIVAL ? events->GetSurvival() : events->GetRacing();
    if (!event) throw PlayFailure("no such event is running");
    co_return co_await OpenEventRun(event, type);
}

Task<PlayGameEventData> StartGuildBoss(int dungeon) {
    const auto membership = APIManager::Data().VmMyInfo->MyInfo()->user_guild_profile;
    if (!membership) throw PlayFailure("the player has no guild");
    const auto bosses = co_await APIManager::Data().GuildViewModel->GetGuildBosses(membership->guild_id);
    // Needs a name of its own: the chosen boss is a reference into this list, which has to last
    // until the run has been opened.
    const auto items = GuildBossItemsOf(*bosses, 1);
    co_return co_await OpenGuildBossRun(
        ChosenOf(items, dungeon, &GuildBossItemModel::inGameGuildBossCampaignId, "boss"));
}

Task<PlayGameEventData> StartWorldBoss(int dungeon) {
    const auto world = APIManager::Data().WorldBossViewModel;
    const auto season = (co_await world->GetWorldBossSeason()).season; // the shared one may be over by now
    if (!season) throw PlayFailure("no season of world bosses is running");
    const auto bosses = co_await world->GetListWorldBoss(season->code);
    // Refers into `bosses`, which the coroutine holds until the run has been opened.
    const WorldBossModel& boss = ChosenOf(bosses->current_bosses, dungeon, &WorldBossModel::dungeon_id, "boss");
    co_return co_await OpenWorldBossRun(season->code, boss);
}

// Isn't a coroutine itself, so an unknown mode throws at the call and not from a task. The id has
// no effect for "race" and "survival".
Task<PlayGameEventData> StartMode(std::string_view mode, int id) {
    if (mode == "campaign") return StartCampaign(id);
    if (mode == "tower") return StartTower(id);
    if (mode == "challenge") return StartChallenge(id);
    if (mode == "race") return StartEvent(TypeEventGameName::ZUMBO_RACING);
    if (mode == "survival") return StartEvent(TypeEventGameName::SURVIVAL);
    if (mode == "guildboss") return StartGuildBoss(id);
    if (mode == "worldboss") return StartWorldBoss(id);
    throw PlayFailure(fmt::format("there is no mode '{}'", mode));
}

/// Through the arena's own screens, until the room has given the player a hero.
void StartArena(Play& play) {
    PlayedOut(play, APIManager::Data().ArenaViewModel->FetchArenaConfig());
    SpecialExtensionUI::ShowWindow(WindowSignal::Arena);
    // Gives the window a moment to appear before its button is tapped.
    play.Run(0.5);
    play.Tap("btnFight");
    play.WaitUntil(
        [] {
            // The match can exist before the local player does, so both are checked.
            const auto* match = arena::AGameController::Instance();
            return match && match->LocalPlayer;
        },
        60);
    play.WaitUntilGone("LoadingProcessBar", 30);
}

void StartStep(Play& play, StepArguments& arguments) {
    const std::string_view mode = arguments.Word();
    // Comes before the id is read, because the arena takes none and goes through its own screens
    // instead of the event below.
    if (mode == "arena") return StartArena(play);
    // Without an id the mode gets 0 and falls back to its default, so "start tower" takes the
    // first tower.
    const int id = arguments.IsEmpty() ? 0 : arguments.Integer();
    // Both fetches must precede `StartMode`, whose functions look up configurations and progress
    // without requesting them.
    PlayedOut(play, Dungeons().FetchAllDungeon());
    PlayedOut(play, Dungeons().FetchDungeonUserData());
    // The argument is played out before the event is posted, so a failed request ends the step
    // while the old scene is still there.
    APIEventManager::Dispatcher().PostEvent(EventID::PlayGame, PlayedOut(play, StartMode(mode, id)));
    // A hero alone isn't enough: something may still lie over the scene, and the next step would
    // then act on a blocked game.
    play.WaitUntil([] { return NormalGameControllerStates::Hero() && playSteps->whatBlocks().empty(); }, 30);
}

void HeroStep(Play& play, StepArguments& arguments) {
    const int character = arguments.Integer();
    ListHeroViewModel& heroes = *APIManager::Data().VmListHero;
    PlayedOut(play, heroes.ReloadHeroList());
    const auto owned = heroes.GetHero(character);
    if (!owned) throw PlayFailure(fmt::format("the player hasn't got hero {}", character));
    // Takes two lookups, because the script names a character while the cache is keyed by the `id`
    // of the hero that the player owns.
    heroes.SetSelectedHero(heroes.DictCachedHero().find(owned->id)->second);
    PlayedOut(play, heroes.FetchSelectedHero());
    const auto fetchingGear = APIManager::Data().EquipmentViewModel->GetListEquipmentDataModelAsync();
    play.WaitUntil([&] { return !fetchingGear.IsRunning(); });
}

void UnlockStep(Play& play, StepArguments&) {
    UnlockFeatures();
    // Fetched again so that the shared view model reflects the state after the unlocking.
    PlayedOut(play, Dungeons().FetchDungeonUserData());
}

// Takes the seconds and then, if wanted, an outcome: "autoplay 120", "autoplay 120 win" or
// "autoplay 120 until THING". With no outcome `wins` stays unset, and a run that ends either way
// is accepted.
void AutoplayStep(Play& play, StepArguments& arguments) {
    AutoplayOrder order{.seconds = arguments.Number()};
    if (!arguments.IsEmpty()) {
        const std::string_view outcome = arguments.Word();
        if (outcome == "until") {
            order.until = arguments.Word();
        } else if (outcome == "win" || outcome == "lose") {
            order.wins = outcome == "win";
        } else {
            throw PlayFailure("the outcome is 'win', 'lose' or 'until THING'");
        }
    }
    const AutoplayResult result = IsInArenaMatch() ? AutoplayArena(play, order) : Autoplay(play, order);
    // With "until", an end in time is a success whatever the result. If time runs out first, the
    // step goes on to the log and the failure below.
    if (result.hasEnded && !order.until.empty()) return;
    Log::Info("autoplay: {}{} after {:.0f} s",
              !result.hasEnded ? "stuck"
              : result.hasWon  ? "won"
                               : "lost",
              IsInArenaMatch() ? "" : fmt::format(" on floor {}", result.floor), result.seconds);
    // Follows the log line, so the summary is written even for a step that fails.
    if (!result.hasEnded) throw PlayFailure(fmt::format("no result after {} s: {}", order.seconds, result.situation));
    // `wins` has three states: unset expects nothing, true a win, false a loss. After "lose", a
    // won run is therefore a failure.
    if (order.wins && *order.wins != result.hasWon) {
        throw PlayFailure(fmt::format("the run was {}: {}", result.hasWon ? "won" : "lost", result.situation));
    }
}

void CareerStep(Play& play, StepArguments& arguments) {
    const int days = arguments.Integer();
    CareerHabits habits;
    // The second argument is read as a number, so habits can only follow the minutes: "career 7 30
    // revives every 2" means 7 days of 30 minutes, with revives and `daysBetween` at 2.
    if (!arguments.IsEmpty()) habits.minutesADay = arguments.Integer();
    while (!arguments.IsEmpty()) {
        const std::string_view habit = arguments.Word();
        if (habit == "revives") {
            habits.revives = true;
        } else if (habit == "every") {
            habits.daysBetween = arguments.Integer();
        } else {
            throw PlayFailure(fmt::format("a career knows no habit '{}'", habit));
        }
    }
    PlayCareer(play, days, habits);
}

} // namespace

// The handlers are local to this file, so scripts reach them by the names given here. A script has
// to put "start" before "autoplay", which opens no mode itself.
void AddRunSteps(PlaySteps& steps) {
    steps.Add("hero", HeroStep);
    steps.Add("unlock", UnlockStep);
    steps.Add("start", StartStep);
    steps.Add("autoplay", AutoplayStep);
    steps.Add("career", CareerStep);
}

} // namespace game
