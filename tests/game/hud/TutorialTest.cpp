/*
 * Leads a new guest through the lessons of the first battle, and a returning player through the
 * hints in the lobby. FirstBattle logs in, starts the intro battle and collects the tutorial
 * events that are sent. LobbyLessons instead writes the list of known tutorials before the lobby
 * opens, which decides the hint that comes next. Where a lesson leads to another screen, small
 * buttons made by the fixture take the place of that screen's controls. Progress is checked
 * through the hints on show, the TutorialSystem and the list of finished tutorials in local
 * storage.
 */
#include "engine/ui/Screen.h"
#include "engine/ui/UiInput.h"
#include "game/combat/core/NormalGameControllerStates.h"
#include "game/combat/core/spells/Spell.h"
#include "game/combat/core/stats/CharacterStats.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/core/GameSceneManager.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/events/AttributionEventData.h"
#include "game/core/storage/LocalSaveManager.h"
#include "game/hud/tutorials/PathVfx.h"
#include "game/hud/tutorials/TutorialScreens.h"
#include "game/hud/tutorials/UITutorial.h"
#include "game/modes/run/GameController.h"
#include "game/player/ScriptableUserData.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/popups/ConfirmPopup.h"
#include "tests/game/meta/LobbyRig.h"

using namespace engine;
using namespace game;

namespace {

constexpr auto walkingHint = "Drag the direction button to move your hero";
constexpr auto shootingHint = "Tap or drag to shoot at enemies";

// Reads the saved list and not the one in memory, so a tutorial counts here only once it has been
// written to storage.
std::vector<int> StoredTutorials() {
    return LocalSaveManager::LoadData<UserTutorialSavedData>("user_tutorial_key").value().tutIds;
}

struct FirstBattle : GameRig, testing::Test, Watched {
    FirstBattle() {
        ComeToLogin(false);
        PlayAsGuest();
        APIEventManager::TrackingDispatcher().RegisterListener(TrackingEventID::AttributionEvent, this,
                                                               &FirstBattle::Hear);
    }
    // Keeps the order in which the events arrive, since one test compares the whole list. Other
    // attribution events are dropped by their ending.
    void Hear(const BaseAttributionEventData& event) {
        if (event.eventName.ends_with("_tutorial")) told.push_back(event.eventName);
    }
    void SayPlay() {
        play.WaitFor("btnTapToPlay", 30);
        play.Run(1);
        play.Tap("btnTapToPlay");
        play.Run(1);
        play.Tap("Play");
        play.Run(1);
    }
    void ComeToFirstLesson() {
        SayPlay();
        play.Tap("btnSkipIntro");
        play.WaitFor(walkingHint);
        play.Run(1);
    }
    // Lets the rig play by itself, for at most 90 seconds, until the given text or object shows
    // up.
    void FightUntil(const std::string& thing) { play.Step(fmt::format("autoplay 90 until \"{}\"", thing)); }

    std::vector<std::string> told;
};

TEST_F(FirstBattle, EveryLessonIsPassedWithKeysAndMouse) {
    const TutorialSystem& tutorials = TutorialSystem::Instance();
    ComeToFirstLesson();
    // The key is held until the next hint appears, as the walking lesson needs real movement and
    // not a single press.
    play.KeyDown("w");
    play.WaitFor(shootingHint);
    play.KeyUp("w");
    play.Run(0.5);
    play.MoveCursor({540, 600});
    play.Key("mouseleft");
    play.Hides(shootingHint);

    // The health is the measure of whether the battle stands still: 120 seconds pass without
    // focus, with a wake-up halfway, and the hero may differ by no more than 1 point.
    const float health = NormalGameControllerStates::Hero()->Stats().CurrentHealthPoint;
    uiInput->Feed(AppEvent{AppEvent::Kind::FocusLost});
    play.Run(60);
    uiInput->Feed(AppEvent{AppEvent::Kind::Woken});
    play.Run(60);
    EXPECT_NEAR(NormalGameControllerStates::Hero()->Stats().CurrentHealthPoint, health, 1) << "the lesson waits, too";
    uiInput->Feed(AppEvent{AppEvent::Kind::FocusGained});
    play.Run(1);
    // A wake-up that comes after the focus has returned must leave the time running at its normal
    // scale.
    uiInput->Feed(AppEvent{AppEvent::Kind::Woken});
    play.Run(1);
    EXPECT_EQ(Time::Scale(), 1) << "a lesson that stood still after a sleep would look dead";
    FightUntil("Or hold 3, aim with the mouse and let go");
    // Shooting and walking belong to earlier lessons. They are pressed here to show that the step
    // stays at 4 until the skill itself is used.
    play.Key("mouseleft");
    play.Key("w");
    EXPECT_EQ(tutorials.CurStep(), 4) << "only the skill passes its lesson";
    // Holding the key only aims and letting go casts, so the step may not change before KeyUp.
    play.KeyDown("3");
    play.Run(0.5);
    EXPECT_EQ(tutorials.CurStep(), 4) << "the monsters wait while it is aimed";
    play.KeyUp("3");
    FightUntil("Or press 2");
    play.Key("2");
    FightUntil("Or press 1");
    play.Key("1");
    FightUntil("Get through the gate to advance to the next stage");
    play.Key("w");
    FightUntil("Defeat  all enemies to clear the campaign");
    play.Run(1);
    play.Key("space");

    EXPECT_EQ(StoredTutorials(), (std::vector{1, 2}));
    // The lessons are stored as done, yet this battle never reports an end of game to the server.
    EXPECT_EQ(std::ranges::count(Requests(), "POST v2/game/end-game"), 0);
}

/// Who never walks after a lesson must still meet the monsters, and be able to shoot them.
TEST_F(FirstBattle, ItComesToWhoStandsStillAtEachLesson) {
    ComeToFirstLesson();
    play.KeyDown("w");
    play.WaitFor(shootingHint);
    play.KeyUp("w");
    // The std::pair around the first entry gives the list its element type, which the braced
    // entries after it then take on.
    for (auto [hint, key] : {std::pair(shootingHint, "space"),
                             {"Or hold 3, aim with the mouse and let go", "3"},
                             {"Or press 2", "2"},
                             {"Or press 1", "1"}}) {
        play.WaitFor(hint, 40);
        play.Run(4);
        // Space is held between the lessons to keep the hero shooting. It is let go before the
        // lesson's key so that, in the first round, where that key is space as well, a new press
        // is made.
        play.KeyUp("space");
        play.Key(key);
        play.KeyDown("space");
        // Turning one side into a std::string compares the text, where two char pointers would
        // compare addresses. Only the shooting lesson waits for the ammunition to drop below 9,
        // which proves that a shot was fired.
        if (hint == std::string(shootingHint)) {
            play.WaitUntil([] { return NormalGameControllerStates::Hero()->NormalAttackSpell->CurrentAmmo < 9; });
        }
    }
    play.WaitFor("Get through the gate to advance to the next stage", 40);
}

TEST_F(FirstBattle, SkippingItLeavesOnlyTheAdventureToLearn) {
    EXPECT_EQ(StoredTutorials(), std::vector<int>());
    ComeToFirstLesson();
    play.Tap("btnSkipTutorial");
    play.WaitFor("MainMenuWindow");
    play.Run(1);
    // Skipping marks 1 to 4 as done, the lobby's lessons included. Only Tutorial5, the one about
    // the adventure, remains.
    EXPECT_EQ(StoredTutorials(), (std::vector{1, 2, 3, 4}));
    EXPECT_EQ(told, (std::vector<std::string>{"start_tutorial", "first_start_tutorial", "first_complete_tutorial",
                                              "complete_tutorial"}));
    play.Hides(walkingHint);
    play.Tap("btnBattle");
    play.WaitFor("btnPlay");
}

TEST_F(FirstBattle, LeftDuringAPauseItUnblocksTheInputAndBeginsAnew) {
    ComeToFirstLesson();
    play.KeyDown("w");
    // The scene is left at the moment when the lesson has locked the input. A lock that outlived
    // its lesson would leave the next screen without any control.
    play.WaitUntil([] { return uiInput->IsLocked(); });
    GameSceneManager::Instance().LoadScene(
        std::make_shared<SceneLoadParameters>(SceneLoadParameters{.SceneType = SceneNameType::InitResource}));
    play.Frame();
    EXPECT_FALSE(uiInput->IsLocked());
    play.KeyUp("w");

    ComeToLogin(false);
    PlayAsGuest();
    // SayPlay is used in place of ComeToFirstLesson, because this time the walking hint is
    // expected without a tap on btnSkipIntro.
    SayPlay();
    play.WaitFor(walkingHint);
    play.Run(1);
    play.KeyDown("w");
    play.WaitFor(shootingHint);
}

TEST_F(FirstBattle, BrokenOffTowardsTheLobbyItHoldsUpNoLaterRun) {
    ComeToFirstLesson();
    GameSceneManager::Instance().LoadScene(std::make_shared<SceneLoadParameters>(
        SceneLoadParameters{.SceneType = SceneNameType::MainMenu, .ShowLoadingScreen = true}));
    play.WaitFor("btnIntroduction");
    play.Step("start campaign");
    play.WaitFor("btnMenu");
    // The shooting stick belongs to an ordinary run. It would be missing if the broken-off lesson
    // still held its controls back.
    play.WaitFor("stickShoot");
}

TEST_F(FirstBattle, TheGateLessonComesEvenIfTheWavesFellBeforeTheirLessons) {
    ComeToFirstLesson();
    play.KeyDown("w");
    play.WaitFor(shootingHint);
    // Clearing the level while the shooting hint is up skips the lessons in between, so the
    // tutorial has to jump to the gate and take the old hint away.
    GameController::Instance()->LevelCleared(true);
    play.WaitFor("Get through the gate to advance to the next stage");
    play.Hides(shootingHint);
}

TEST(PathArrows, AreOpaqueInTheMiddleOfTheirWay) {
    AppRig rig;
    auto& path = SceneObject::Create("path").AddComponent<PathVfx>();
    path.startAlpha = 0.2f;
    // The opacity climbs evenly from startAlpha to 1 at the middle and falls evenly to 0 at the
    // end. At 0.25 it is halfway from 0.2 to 1, hence 0.6, and at 0.75 halfway from 1 to 0, hence
    // 0.5.
    for (auto [way, opacity] : {std::pair(0.f, 0.2f), {0.25f, 0.6f}, {0.5f, 1.f}, {0.75f, 0.5f}, {1.f, 0.f}}) {
        EXPECT_FLOAT_EQ(path.OpacityAt(way), opacity) << way;
    }
}

struct LobbyLessons : LobbyRig, testing::Test {
    // Both lists must be set before EnterLobby, as the lobby chooses the tutorial to offer from
    // them.
    void EnterKnowing(std::vector<int> known) {
        TutorialSystem::Instance().SavedData.tutIds = std::move(known);
        ScriptableUserData::GetInstance()->SavedData.unlockedFeatureIds = {1, 5};
        EnterLobby();
    }
    /// Stands in for a control of a screen that the tutorial leads to.
    Button* AddControl(const std::string& name) {
        if (!controls) controls = &Screen::Create("controls", 10).GetObject();
        UiRect& rect = UiRect::Create(name, *controls);
        // Each new control is placed 150 further from the centre than the last. With a height of
        // 100 that leaves a gap of 50, so a tap on one cannot land on another.
        rect.Pin({0.5f, 0.5f}, {0, 150 * ++controlCount}, {300, 100});
        return &rect.GetObject().AddComponent<Button>();
    }
    void Pass(const std::string& hint, const std::string& control) {
        play.WaitFor(hint);
        play.Tap(control);
    }

    SceneObject* controls = nullptr;
    int controlCount = 0;
};

TEST_F(LobbyLessons, AHintStepsAsideWhileItsButtonIsCoveredOrGone) {
    EnterKnowing({1, 2});
    play.Tap("btnIntroduction");
    play.WaitFor("Tap to join the Campaign");
    // While the hint is up it blocks the other buttons, and the rig reports a tap that cannot
    // reach its target by throwing PlayFailure.
    EXPECT_THROW(play.Tap("btnQuests"), PlayFailure);
    Pass("Tap to join the Campaign", "btnBattle");
    Pass("Select the Campaign", "chapters/picture");
    play.WaitFor("Tap to play");

    // Going back takes the play button away, and the popup further down covers it. In both cases
    // the hint must hide and then return with its button.
    play.Key("back");
    play.Run(2);
    play.Hides("Tap to play");
    play.Tap("btnBattle");
    play.WaitFor("Tap to play");

    SpecialExtensionUI::ShowConfirm({.message = "Hello"});
    play.Run(1);
    play.Hides("Tap to play");
    play.Tap("Ok");
    play.Run(1);
    Pass("Tap to play", "btnPlay");
    EXPECT_EQ(StoredTutorials(), (std::vector{1, 2, 3}));
}

TEST_F(LobbyLessons, AHitOnAChildAloneIsNoClickOnItsParent) {
    SceneObject& button = AddControl("button")->GetObject();
    UiRect& child = UiRect::Create("child", button);
    // The button is 100 high and the child's centre lies 300 from its own, so the cursor is over
    // the child but well outside the parent.
    child.Pin({0.5f, 0.5f}, {0, 300}, {100, 100});
    child.GetObject().AddComponent<Image>();
    play.MoveCursor(child.CanvasArea().Center());
    play.Frame();
    EXPECT_TRUE(TutorialSystem::IsClickTrf(child.GetObject()));
    EXPECT_FALSE(TutorialSystem::IsClickTrf(button));
}

TEST_F(LobbyLessons, OneIsNotOfferedWithoutItsScreens) {
    // Without a way to find this button the fourth tutorial could not be finished, so the lobby
    // must not offer it even though it is next in line.
    tutorialScreens->btnLevelUp = nullptr;
    EnterKnowing({1, 2, 3});
    play.Hides("btnIntroduction");
}

TEST_F(LobbyLessons, TheHerosLeadsFromTheLevelUpToTheEquipment) {
    TutorialSystem& tutorials = TutorialSystem::Instance();
    // The control is created only when the tutorial asks for it, just as a real one would appear
    // with its screen.
    tutorialScreens->buttonHeroes = [this] { return AddControl("heroes"); };
    tutorialScreens->heroUpgradeTab = [this] { return &AddControl("upgrade")->GetObject(); };
    tutorialScreens->btnLevelUp = [this] { return AddControl("levelUp"); };
    tutorialScreens->heroInventoryTab = [this] { return &AddControl("inventory")->GetObject(); };
    tutorialScreens->secondEquip = [this] { return AddControl("piece"); };
    EnterKnowing({1, 2, 3});
    play.Tap("btnIntroduction");
    Pass("Unlock the Hero feature", "controls/heroes");
    // No hero screen opens in this test, so the test itself starts the steps that such a screen
    // would announce, here 2 and later 5.
    tutorials.ActiveTut(E_Tutorial::Tutorial4, 2);
    Pass("Upgrade Hero to increase Power", "controls/upgrade");
    Pass("Tap to level up Hero", "controls/levelUp");
    // The input stays locked between the level-up and the next hint. Pass waits for that hint
    // before it taps.
    EXPECT_TRUE(uiInput->IsLocked());
    Pass("Hero Inventory", "controls/inventory");
    tutorials.ActiveTut(E_Tutorial::Tutorial4, 5);
    Pass("Equip new item to increase Power", "controls/piece");
    play.Run(0.1);
    EXPECT_TRUE(tutorials.IsCompleteTut(E_Tutorial::Tutorial4));
}

TEST_F(LobbyLessons, TheAdventuresIsDoneWithItsLastHint) {
    TutorialSystem& tutorials = TutorialSystem::Instance();
    tutorialScreens->buttonAdventure = [this] { return AddControl("adventure"); };
    tutorialScreens->firstAdventureMode = [this] { return AddControl("mode"); };
    tutorialScreens->buttonChallenge = [this] { return AddControl("challenge"); };
    EnterKnowing({1, 2, 3, 4});
    play.Tap("btnIntroduction");
    Pass("bubble/txtDesc", "controls/adventure");
    tutorials.ActiveTut(E_Tutorial::Tutorial5, 3); // too early
    // The early call for step 3 must have been ignored, or the hint of step 2 would not appear
    // now.
    tutorials.ActiveTut(E_Tutorial::Tutorial5, 2);
    Pass("Select adventure mode", "controls/mode");
    tutorials.ActiveTut(E_Tutorial::Tutorial5, 3);
    // Showing the last hint already completes the tutorial. The tap that follows only has to close
    // the bubble.
    EXPECT_TRUE(tutorials.IsCompleteTut(E_Tutorial::Tutorial5));
    Pass("Click to play adventure mode", "controls/challenge");
    play.Hides("bubble");
}

} // namespace
