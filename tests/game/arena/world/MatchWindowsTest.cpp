/*
 * Tests the windows around a match: the intro, the HUD with its kill log, and the result with its
 * rewards. The first tests open them with made-up data through WindowsRig, which has a scripted
 * backend and no match. Those of the MatchWindows fixture run once for each of the two window
 * sets. The later ones play real matches through MatchRig or LobbyRig, to see that windows, touch
 * controls and server work together, also after a lost connection. Time passes only when a rig
 * runs, so the lengths of the runs are part of what is tested.
 */
#include "engine/assets/Assets.h"
#include "engine/assets/Instantiate.h"
#include "engine/core/Paths.h"
#include "engine/device/Device.h"
#include "engine/draw/Picture.h"
#include "engine/screens/Signals.h"
#include "game/arena/abilities/framework/ArenaSpell.h"
#include "game/arena/entities/content/ContentProvider.h"
#include "game/arena/world/overhead/ArenaCharacterHeadUI.h"
#include "game/arena/world/powerups/PowerUpCollector.h"
#include "game/arena/world/windows/FramedMatchWindows.h"
#include "game/arena/world/windows/MatchViews.h"
#include "game/content/ContentManager.h"
#include "game/content/progression/RarityService.h"
#include "game/content/rows/RarityData.h"
#include "game/core/FactoryHelper.h"
#include "game/core/GameSceneManager.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/events/AttributionEventData.h"
#include "game/core/events/EventManager.h"
#include "game/flow/GameClasses.h"
#include "game/session/ArenaViewModel.h"
#include "game/widgets/rewards/ChapterRewardItem.h"
#include "tests/game/arena/MatchRig.h"
#include "tests/game/backend/BackendRig.h"
#include "tests/game/meta/LobbyRig.h"

#include <fstream>
#include <gtest/gtest.h>

using namespace engine;

namespace arena {
namespace {

// Chooses the prefab that WindowsRig instantiates. The same requests go to both sets, and a test
// has to ask for the set only where the two behave differently.
enum class WindowSet { Views, Framed };

/// One set of windows without a match. They are asked for as the match controller does it, in all three ways.
struct WindowsRig : BackendRig {
    // The reply given to the base is the one for requests without an answer of their own: a
    // success with empty data. Registering the classes and the factory's products comes before the
    // first prefab is instantiated.
    explicit WindowsRig(WindowSet set) : BackendRig(R"({"status": true, "data": {}})") {
        game::AddGameClasses(*classes);
        game::FactoryHelper::Setup({game::AddCoreProducts});
        Instantiate(*Assets::Load<SceneObject>("UI/OverlayUI"));
        SceneObject::Create("Content").AddComponent<AContentProvider>();
        Instantiate(*Assets::Load<SceneObject>(set == WindowSet::Views ? "ArenaPvpGameplay/Views"
                                                                       : "ArenaPvpGameplay/Windows"));
        // The manager is looked up only after the prefab exists. It may be absent, and then there
        // is nothing to initialize.
        if (auto* manager = FindFirst<PvpGameplayUIManager>()) manager->Initialize();
        // With frames of 0.05 s, the runs of 0.1 s used throughout are two frames each.
        play.frameLength = 0.05;
        play.Run(0.1);
    }

    // Properties must derive from Data, as the cast below fills just that part and leaves the rest
    // at its defaults. The short run at the end lets the window open before the caller looks at
    // it.
    template <class Properties, class Data>
    void Request(ArenaActionPhase key, const char* signal, const char* name, const Data& data) {
        game::EventManager::EmitEvent(key, data);
        Signals::Send("Window", signal);
        auto properties = std::make_shared<Properties>();
        static_cast<Data&>(*properties) = data;
        Post(PvpGameplayEventID::OpenWindow, OpenWindowEventData{name, properties});
        play.Run(0.1);
    }
    /// The local player is "<b>Me", in the last of three seats.
    void Intro(float countdown, std::vector<float> bettingRewards = {}, bool isBot = false) {
        ArenaStartGameWindowData data{.remainCountdown = countdown, .ownerPlayerId = 3};
        for (const char* name : {"Ann", "Bo", "<b>Me"}) {
            // The index is computed before the new seat is inserted, so the seats get the keys 1,
            // 2 and 3. The last one thus matches the ownerPlayerId above.
            ArenaSolePlayerData& seat = data.gameData.players[static_cast<int>(data.gameData.players.size()) + 1];
            // This assignment replaces the whole seat, so the hero's id has to be set after it.
            seat = {.name = name, .isBot = isBot};
            seat.hero.ingame_id = "101001";
        }
        data.gameData.bettingRewards = std::move(bettingRewards);
        Request<StartGameWindowProperties>(ArenaActionPhase::StartGameData, "ArenaStartGame", "StartGameWindow", data);
    }
    void Action(int alive) {
        Request<ActionPhaseWindowProperties>(ArenaActionPhase::ActionPhaseData, "ArenaActionPhase", "ActionPhaseWindow",
                                             ArenaActionPhaseWindowData{alive});
    }
    // The victory flag follows from the position: first place is a win and any other is not.
    void End(int position, std::string matchId) {
        Request<EndGameWindowProperties>(
            ArenaActionPhase::EndGameData, "ArenaEndGame", "EndGameWindow",
            ArenaEndGameWindowData{"101001", 0, "201001", position == 1, position, matchId});
    }
    /// "blue:Me red:Ann "
    std::string Rows() {
        // Rows that are switched off are skipped, so the text lists just what the player sees, in
        // the order of the window's own list. A row counts as red if its background is the red
        // one, otherwise as blue.
        std::string rows;
        for (const Ref<MatchUserInfo>& row : FindFirst<StartGameUserInfos>()->matchUserInfos) {
            if (!row->IsActive()) continue;
            rows += row->imageBackground->style == row->redTeamBackground ? "red:" : "blue:";
            rows += row->textUsername->Label() + " ";
        }
        return rows;
    }

    Play play;
};

struct MatchWindows : testing::TestWithParam<WindowSet>, WindowsRig {
    // GoogleTest sets the parameter before it constructs the fixture, so GetParam can be used here
    // already.
    MatchWindows() : WindowsRig(GetParam()) {}
};
INSTANTIATE_TEST_SUITE_P(Both, MatchWindows, testing::Values(WindowSet::Views, WindowSet::Framed));

TEST_P(MatchWindows, TheIntroPutsTheLocalPlayerFirstAndCountsDown) {
    // The countdown rounds down: 7.9 less the 0.1 s of the request is 7.8 and reads 7, and a
    // second later 6.8 reads 6.
    Intro(7.9f);
    EXPECT_EQ(Rows(), "blue:<b>Me red:Bo red:Ann ");
    EXPECT_EQ(play.FindAll("portrait").size(), 3u);
    play.Shows("Match starts in: 7");
    play.Run(1);
    play.Shows("Match starts in: 6");

    // The action phase takes the place of the intro, so that the next call opens it afresh.
    Action(3);
    Intro(3, {}, true);
    // With all three seats marked as bots the sets differ. The views find no local player, so all
    // rows are red and in the order of the seats, while the framed windows still put seat 3 first
    // and in blue.
    EXPECT_EQ(Rows(), GetParam() == WindowSet::Views ? "red:Ann red:Bo red:<b>Me " : "blue:<b>Me red:Bo red:Ann ");
    EXPECT_EQ(Mistakes(), "");
}

TEST_P(MatchWindows, TheHudFollowsTheMatchUntilThePlayerWatches) {
    using enum PvpGameplayEventID;
    Intro(6);
    Action(6);
    // The back key must not close the HUD during a match, which the next line checks.
    play.Key("back");
    play.Shows("Zumbo alive: 6");
    play.Hides("btnResult");

    Post(RemainPlayersCountUpdate, 4);
    Post(SpectatorCountUpdate, 2);
    Post(UIShowKillLog, ShowKillLogData{"101001", "101002", "<b>Me", "Ann", "201001", false, true});
    Post(UIShowKillLog, ShowKillLogData{"101002", "101001", "Bo", "Cy", "201002", true, true});
    // At 1.9 s both entries are still there, and after the further 0.8 s none is left. An entry's
    // life thus ends between 1.9 and 2.7 s.
    play.Run(1.9);
    play.Shows("Zumbo alive: 4");
    EXPECT_EQ(play.TextOf("txtSpectators"), "2");
    // The entries are in the order in which they were posted, so the first is the local player's
    // kill.
    const auto entries = FindFirst<KillLogPanel>()->GetObject().GetAllInChildren<KillLogItem>();
    ASSERT_EQ(entries.size(), 2u);
    EXPECT_EQ(entries[0]->textUserName1->Label(), "<b>Me");
    EXPECT_EQ(entries[0]->imageTeamTag->color, entries[0]->blueColor);
    EXPECT_EQ(entries[0]->avatar2->frame->color, entries[0]->avatar2->redColor);
    EXPECT_NE(entries[0]->imageWeapon->picture, entries[1]->imageWeapon->picture);
    // The entry's content has finished moving by now and rests exactly at its place.
    EXPECT_EQ(entries[1]->contentHolder->anchoredPosition, glm::vec2(0));
    play.Run(0.8);
    EXPECT_EQ(FindFirst<KillLogItem>(), nullptr);

    Post(HideController);
    Post(ShowInspectorMode, std::string("Bo"));
    // A new count of spectators arrives after the player has begun to watch, and must not bring
    // the label back.
    Post(SpectatorCountUpdate, 3);
    play.Run(0.1);
    play.Hides("stickMove");
    play.Hides("txtSpectators");
    play.Shows("Following Bo");
    play.Shows("btnResult");
    EXPECT_EQ(Mistakes(), "");
}

TEST_P(MatchWindows, TheEndShowsThePlaceAndWhatTheServerHasGiven) {
    SceneObject::Create("Rows").AddComponent<game::ContentManager>();
    // Only m1 and m3 have answers of their own. m2 gets the rig's empty success, which must show
    // neither loot nor an error.
    Answer("/v1/pvp/match/m1/reward",
           R"({"data": {"reward": {"reward": [{"id": "201002", "amount": 3}, {"id": "999", "amount": 50}]}}})");
    Answer("/v1/pvp/match/m3/reward", R"({"message": "Gone fishing"})", 500);
    // Goes back to the action phase first, so that the end window is opened anew for each match.
    // The second run is long enough for the answer to arrive, after which the waiting sign has to
    // be gone.
    auto showAgain = [&](int position, const char* matchId) {
        Action(1);
        play.Run(0.3);
        End(position, matchId);
        play.Run(0.4);
        play.Hides("waiting");
    };

    showAgain(1, "m1");
    play.Shows("Victory");
    const auto cells = FindAll<game::ChapterRewardItem>();
    ASSERT_EQ(cells.size(), 2u);
    EXPECT_EQ(cells[0]->rarityImage->picture,
              Assets::Load<Picture>(game::RarityService::GetRarityData(3, false)->EquipIconPath));
    EXPECT_EQ(cells[0]->iconImage->picture, Assets::Load<Picture>("Atlas/201002"));
    // An id without a rarity still gets its cell and its amount, but no rarity picture.
    EXPECT_EQ(cells[1]->rarityImage->picture, nullptr);
    EXPECT_EQ(cells[1]->textAmount->text, "50");
    play.Tap("btnCopy");
    EXPECT_EQ(device->Clipboard(), "m1");

    showAgain(5, "m2");
    play.Shows("Defeat");
    EXPECT_EQ(play.TextOf("txtRank"), "5");
    play.Hides("loot");
    // Asked before the third match, so that whatever the failed request reports is not counted
    // here.
    EXPECT_EQ(Mistakes(), "");

    // A failed request shows the error in place of the loot, and the match id remains readable.
    showAgain(2, "m3");
    play.Shows("txtError");
    play.Hides("loot");
    play.Shows("Match ID: m3");
}

TEST(MatchResult, TheAnswerToAnEarlierShowingIsDropped) {
    WindowsRig rig(WindowSet::Views);
    SceneObject::Create("Rows").AddComponent<game::ContentManager>();
    rig.Answer("/v1/pvp/match/m1/reward", R"({"data": {"reward": {"reward": [{"id": "401002", "amount": 50}]}}})");
    // The first showing proves that m1 does bring loot. Without it, the missing loot at the end
    // would prove nothing.
    rig.End(1, "m1");
    rig.play.Run(0.4);
    rig.play.Shows("loot");

    MatchResultPanel& result = *FindFirst<MatchResultPanel>();
    // The two calls follow each other without a frame between them, so the answer for m1 arrives
    // when the panel already shows a result without a match. That showing makes neither loot nor
    // an error appear.
    result.Show({.matchId = "m1"});
    result.Show({});
    rig.play.Run(0.4);
    rig.play.Hides("loot");
    rig.play.Hides("txtError");
}

TEST(MatchIntro, ItsStagesShareTheCountdown) {
    WindowsRig rig(WindowSet::Views);
    struct Case {
        float countdown;
        std::vector<float> bettingRewards;
        const char* eachSecond; // players, rewards or the call to begin
    };
    // The last second belongs to the call to begin. Rewards, if there are any, take up to four
    // seconds before it, and the players get what is left: 10 s make 5 + 4 + 1, while 4 s leave
    // the players nothing. Without rewards the players keep it all but the last second, as in 5 +
    // 1.
    for (const Case& intro : {Case{10, {3, 2, 1.5f}, "ppppprrrrb"},
                              {4, {3, 2, 1.5f}, "rrrb"},
                              {6, {}, "pp"},
                              {6, {}, "pppppb"},
                              {0.5f, {}, "b"}}) {
        rig.Intro(intro.countdown, intro.bettingRewards);
        std::string seen;
        // Looks once a second, first about 0.1 s after the start, so a countdown of 10 is seen at
        // 9.9, 8.9 and so on to 0.9. Two stages shown at once would add two letters and fail the
        // comparison.
        while (seen.size() < std::strlen(intro.eachSecond)) {
            seen += rig.play.IsShown("txtCountdown") ? "p" : "";
            seen += rig.play.IsShown("x 1.5") ? "r" : "";
            // The dash stands for a second without the call to begin. It is taken off again right
            // after, except when the very first look finds nothing at all; there it stays and
            // spoils the match.
            seen += rig.play.IsShown("txtBegin") ? "b" : "-";
            if (seen.size() > 1 && seen.ends_with('-')) seen.pop_back();
            rig.play.Run(1);
        }
        EXPECT_EQ(seen, intro.eachSecond);
        rig.Action(3); // the third is cut short, and must not disturb the next
    }
}

TEST(MatchHud, ShowsTheLocalHerosHitsItsPowerUpsAndThePing) {
    MatchRig rig({.seats = {MatchRig::Human(7, "101001", "201001"), MatchRig::Human(8)}, .showsWindows = true});
    rig.wires->delay = 0.06;
    MatchRig::Client& seven = rig.Join(7);
    // Player 8 has a seat but no client, and the match is still expected to begin.
    rig.RunUntil([&] { return rig.State() == GameState::Playing; }, 60);
    rig.Run(0.6);
    const ActionPhaseHud& hud = *seven.On([] { return FindFirst<ActionPhaseHud>(); });
    EXPECT_EQ(hud.GetInChildren<PingDisplayController>()->textPing->text, "87 ms");
    // Two ticks of 1/30 s are about 66.7 ms, and 120 less these leaves 54. A ping of 40 is shorter
    // than that and comes back as it is, so the result can't go below zero.
    EXPECT_EQ(PingDisplayController::WithoutTicks(120, 1.0 / 30), 54);
    EXPECT_EQ(PingDisplayController::WithoutTicks(40, 1.0 / 30), 40);

    // The other player is hit first: the flash has to stay off then. In the reverse order it could
    // still be glowing from the own hit.
    for (const int victim : {8, 7}) {
        rig.Hit(victim, 10);
        rig.Run(0.3);
        EXPECT_EQ(hud.takeDamageScreenVfx->imageHit->alpha > 0, victim == 7);
    }

    ArenaHero& hero = *seven.Hero(7);
    const WorldLabel& count = *ArenaCharacterHeadUI::Of(hero)->textPowerUpCollected;
    EXPECT_FALSE(count.IsActive());
    // The event is posted straight to the client's collector, so this checks just the label and
    // needs no power-up on the map.
    seven.On([&] { hero.GetComponent<PowerUpCollector>()->onPowerUpCountChanged.Post(2); });
    EXPECT_TRUE(count.IsActive());
    EXPECT_EQ(count.text, "2");
}

TEST(MatchHud, ASceneWithTheFramedWindowsPlaysAWholeMatch) {
    std::ostringstream shipped;
    shipped << std::ifstream(Paths::Assets() / "scenes/Gameplay_PvpArena.json").rdbuf();
    const std::string_view views = "ArenaPvpGameplay/Views";
    std::string scene = shipped.str();
    // Changes the first mention of the prefab in the scene as shipped. The path has to occur
    // there, otherwise find gives npos and replace throws. The rig then gets the changed text
    // under the scene's own name.
    scene.replace(scene.find(views), views.size(), "ArenaPvpGameplay/Windows");
    MatchRig rig({.seats = {MatchRig::Human(7, "101001", "201001"), MatchRig::Human(8, "101002", "201011")},
                  .files = {{"scenes/Gameplay_PvpArena.json", scene}}});
    MatchRig::Client& seven = rig.Join(7);
    rig.Join(8);
    // The inner call looks at the screen as client 7, while the outer one advances the whole match
    // for up to 8 s until the thing appears.
    const auto comes = [&](const char* thing) {
        return rig.RunUntil([&] { return seven.On([&] { return seven.play->IsShown(thing); }); }, 8);
    };

    EXPECT_TRUE(comes("txtCountdown"));
    rig.RunUntilPlaying();
    // An assert, because the steps below dereference the controls.
    ASSERT_TRUE(comes("stickSkill3"));
    seven.On([&] {
        seven.play->Hides("txtCountdown");
        seven.play->Hides("btnResult");
        seven.play->Shows("Zumbo alive: 2");
        Finger finger;
        finger.Deflect(*FindFirst<LocalUIVirtualInputFilter>()->SpellController(0), {0, 1});
        finger.Lift();
    });
    rig.Run(1);
    // The cooldown is read from the server's hero, so the gesture has gone all the way from the
    // stick through the network to the cast.
    EXPECT_GT(rig.Hero(7).GetActiveSpellByIndex(0)->CurrentCoolDown(), 0);

    rig.Kill(8, 7);
    EXPECT_TRUE(comes("Victory"));
    EXPECT_TRUE(seven.On([] { return FindFirst<EndGameWindow>(); }));
}

TEST(MatchHud, GetsNewControlsAfterAReconnect) {
    MatchRig rig({.seats = {MatchRig::Human(7, "101001", "201001"), MatchRig::Human(8)}, .showsWindows = true});
    MatchRig::Client& seven = rig.Join(7);
    rig.Join(8);
    rig.RunUntilPlaying();
    // The 8 s after the cut leave time to notice the loss and connect again. The controls are
    // looked up only after that, since the earlier ones may be gone.
    rig.wires->Cut(seven.Connection());
    rig.Run(8);

    const auto& controls = *seven.On([] { return FindFirst<LocalUIVirtualInputFilter>(); });
    // There must be one attack control, not the old one beside the new.
    EXPECT_EQ(controls.normalAttackPosition->Children().size(), 1u);
    seven.On([&] {
        Finger finger;
        finger.Deflect(*controls.SpellController(0), {0, 1});
        finger.Lift();
    });
    rig.Run(1);
    EXPECT_GT(rig.Hero(7).GetActiveSpellByIndex(0)->CurrentCoolDown(), 0);
}

TEST(MatchHud, WhoComesBackWhenAlreadyOutWatchesWithAWayToTheResult) {
    MatchRig rig({.seats = {MatchRig::Human(7, "101001", "201001"), MatchRig::Human(8), MatchRig::Human(9)},
                  .showsWindows = true});
    rig.RunUntilPlaying();
    // The hero dies before its player has a client. The client thus never sees the death and must
    // learn from the state that it is only to watch.
    rig.Kill(7);
    MatchRig::Client& seven = rig.Join(7);
    rig.Run(3);
    seven.On([&] {
        EXPECT_EQ(seven.play->TextOf("txtAlive"), "Zumbo alive: 2");
        EXPECT_TRUE(seven.play->IsShown("txtFollowing"));
        EXPECT_TRUE(seven.play->IsShown("btnResult"));
        EXPECT_FALSE(seven.play->IsShown("stickMove"));
        FindFirst<ActionPhaseHud>()->buttonResult->onClick.Post();
    });
    rig.Run(1);
    // The connection is cut while the result is open, and the reconnect must not put the
    // spectator's view over it.
    rig.wires->Cut(seven.Connection());
    rig.Run(8);
    EXPECT_TRUE(seven.On([&] { return seven.play->IsShown("txtRank"); })) << "a reconnect took the result away";
    EXPECT_EQ(rig.faults.Take(), "");
}

TEST(MatchResult, APlayerWhoIsOutGetsTheRanksRewardAndFindsTheNextMatch) {
    // Keeps only the name of the latest event, so the check below is about the last one sent.
    struct Marketing : Watched {
        void OnEvent(const game::BaseAttributionEventData& event) { last = event.eventName; }
        std::string last;
    };
    LobbyRig game;
    game.EnterLobby();
    game.play.Step("seed 1");
    game.play.Step("start arena");
    const int gold = game.Info()->gold;
    Marketing marketing;
    game::APIEventManager::TrackingDispatcher().RegisterListener(game::TrackingEventID::AttributionEvent, &marketing,
                                                                 &Marketing::OnEvent);

    game.play.WaitFor("stickMove", 30);
    // A copy, because the view model's own data may change once the match is over. It is put back
    // near the end.
    const game::ArenaRoomConnectData room = game::APIManager::Data().ArenaViewModel->roomConnectData;
    game.play.Stick("stickMove", {0, -1}); // to the map's edge, which the zone leaves first
    game.play.Run(15);
    game.play.WaitFor("btnResult", 120);
    game.play.Tap("btnResult");
    game.play.WaitFor("loot");
    // Read while the result is open, as the cell goes with its window. The gold in the lobby is
    // later compared with the sum.
    const int reward = std::stoi(FindFirst<game::ChapterRewardItem>()->textAmount->text);
    EXPECT_GE(std::stoi(game.play.TextOf("txtRank")), 3);

    game.play.Run(0.5);
    game.play.Tap("btnFindMatch");
    game.play.WaitFor("btnFight");
    game.play.Run(1);
    game.play.Shows("9 matches left today");
    EXPECT_EQ(marketing.last, "end_arena_mode");
    EXPECT_EQ(game.Info()->gold, gold + reward);

    // Back from a tunnel, when the room is gone.
    game.play.Run(60);
    // Puts back the connection data of the finished match and loads its scene, as a client would
    // that still believes the match is running. The player must get a message instead of waiting
    // for a room that doesn't answer.
    game::APIManager::Data().ArenaViewModel->roomConnectData = room;
    game.Wait(game::GameSceneManager::Instance().LoadSceneAsync(std::make_shared<game::SceneLoadParameters>(
        game::SceneLoadParameters{.SceneType = game::SceneNameType::Gameplay_PvpArena})));
    game.play.WaitFor("The match is over for you. Your reward has arrived.", 30);
}

} // namespace
} // namespace arena
