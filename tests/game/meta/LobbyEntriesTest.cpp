/*
 * Tests what opens, locks and marks the lobby's entries, and where shortcuts, tutorials and
 * prompts lead. LobbyEntries leaves it to each test to enter the lobby, so that progress or server
 * failures can be set up before it loads. GuildTasks learns where a shortcut led by listening for
 * requests to open windows and reading the properties they carry. Time is moved in two ways: Pass
 * skips hours, while Run plays through seconds, and the deadlines are worked out from both.
 */
#include "engine/assets/Assets.h"
#include "engine/assets/Instantiate.h"
#include "engine/device/Device.h"
#include "engine/services/local/LocalServices.h"
#include "engine/ui/Screen.h"
#include "engine/ui/UiRect.h"
#include "game/backend/models/EventModels.h"
#include "game/core/UINameType.h"
#include "game/core/events/WindowEventData.h"
#include "game/core/time/ExtensionTime.h"
#include "game/guild/activities/GuildBossWindowProperties.h"
#include "game/guild/office/GuildDonateWindowProperties.h"
#include "game/hud/tutorials/TutorialScreens.h"
#include "game/meta/menu/hub/EventButton.h"
#include "game/meta/menu/hub/MainMenuWindow.h"
#include "game/meta/menu/hub/UIFeatureUnlockHandler.h"
#include "game/meta/menu/quests/QuestHelper.h"
#include "game/meta/menu/rating/MainMenuReviewHandler.h"
#include "game/meta/shop/rewards/TrophyRewardPopup.h"
#include "game/player/ScriptableUserData.h"
#include "game/sdk/QuorrentTech.h"
#include "game/session/BaseEventViewModel.h"
#include "game/session/SpecialExtensionGame.h"
#include "game/widgets/cells/RewardCells.h"
#include "localserver/Guilds.h"
#include "localserver/Runs.h"
#include "tests/Heard.h"
#include "tests/game/meta/LobbyRig.h"

using namespace engine;
using namespace game;

namespace {

struct LobbyEntries : LobbyRig, testing::Test {
    bool CanPress(const char* entry) { return play.Find(entry).GetComponent<Button>()->interactable; }
    // Sets the progress in the account, so it works before the lobby is entered as well as while
    // it is shown.
    void ReachFloor(int chapter, int floor) {
        ChangeAccount([&](localserver::Account& player) { ProgressIn(player, chapter).UnlockedLevel = floor; });
    }
    // Leaving for the battle screen and coming back gives the lobby a reason to ask the server
    // again.
    void Reenter() {
        play.Tap("btnBattle");
        play.Run(1);
        play.Key("back");
        play.Run(1);
    }
};

TEST_F(LobbyEntries, TheArenaCanBePressedOnlyWhileItIsOpen) {
    std::int64_t end = 0;
    // The end of the arena's week is taken from the server's world, so the test can stop just
    // short of it on whatever day it runs.
    server.Between([&](localserver::World&) { end = localserver::World::ThisWeek().gone; });
    server.Disturb("v1/pvp/config", {.status = 500});
    EnterLobby();
    EXPECT_FALSE(CanPress("btnArena"));
    // A failed request at the start closes the button quietly, without a popup.
    play.Hides("ConfirmPopup");
    server.Recover();
    Reenter();
    EXPECT_TRUE(CanPress("btnArena"));

    // Pass takes hours, hence the division by 3600. It stops 2 seconds before the end, and the 3
    // seconds run below cross it while the server refuses to tell about the next week.
    play.Pass(static_cast<double>(end - ExtensionTime::GetUtcNowTimestamp() - 2) / 3600);
    EXPECT_TRUE(CanPress("btnArena"));
    server.Disturb("v1/pvp/config", {.status = 500});
    play.Run(3);
    EXPECT_FALSE(CanPress("btnArena"));
    server.Recover();
    // Nobody leaves the lobby this time: within these seconds it has to ask again by itself.
    play.Run(8);
    EXPECT_TRUE(CanPress("btnArena")) << "the next week's has begun";
}

TEST_F(LobbyEntries, TheArenaTellsWhenThereAreNewMatches) {
    EnterLobby();
    play.Tap("btnArena");
    play.Run(1);
    play.Shows("10 matches left today");
    // Uses up the 10 matches of the day at the server, so the client learns of it only on its way
    // back.
    ChangeAccount(
        [](localserver::Account& player) { localserver::Counter(player, "arena", localserver::Per::Day) += 10; });
    play.Key("back");
    play.Run(1);
    EXPECT_FALSE(CanPress("btnArena"));
    // Checks only that the text is 8 characters long, as the time itself depends on the hour of
    // the test. The subtraction drops the literal's terminating zero.
    EXPECT_EQ(play.TextOf("btnArena/txtNewPlays").size(), std::size("00:00:00") - 1);
    // The matches are counted per day, so a day later there are new ones.
    play.Pass(24);
    play.Run(8);
    EXPECT_TRUE(CanPress("btnArena"));
    play.Hides("btnArena/txtNewPlays");
}

TEST_F(LobbyEntries, TheWorldBossCountsDownAndCallsBackOnce) {
    EnterLobby();
    WorldBossButton& boss = *FindFirst<WorldBossButton>();
    int calls = 0;
    boss.onWorldBossOpen = [&] { ++calls; };
    // Exactly 30 days, so after a few seconds the text has dropped to 29 days and 23 hours.
    boss.SetStatus(true, 30 * 24 * 3600);
    play.Run(3);
    EXPECT_EQ(play.TextOf("txtOpenIn"), "in 29d 23h");
    EXPECT_FALSE(CanPress("btnWorldBoss"));
    // The new status replaces the long countdown. The run goes on for 3 seconds after zero, so a
    // callback repeated each frame or second would show.
    boss.SetStatus(true, 2);
    play.Run(5);
    EXPECT_EQ(calls, 1);
}

TEST_F(LobbyEntries, AnEventsButtonWaitsPlaysAndGoes) {
    SceneObject& entry = UiRect::Create("race", Screen::Create("events").GetObject()).GetObject();
    auto& button = entry.AddComponent<Button>();
    // The event button is handed only the entry itself, so it depends on these children and their
    // names.
    UiRect::Create("icn_btn", entry).GetObject().AddComponent<Image>();
    UiRect::Create("icn_notify", entry);
    auto& time = UiRect::Create("txt_time", entry).GetObject().AddComponent<Text>();
    constexpr int hour = 3600;
    auto event = std::make_shared<BaseEventModel>();
    event->ShowTimeStart = ExtensionTime::GetUtcNowTimestamp() - 1;
    // Counted from the moment it is first shown, the race opens after 26 hours and 30 seconds,
    // lasts 2 hours and stays visible for one more. It is gone after 29 hours and 30 seconds.
    event->DateTimeStart = event->ShowTimeStart + 26 * hour + 30;
    event->DateTimeEnd = event->DateTimeStart + 2 * hour;
    event->ShowTimeEnd = event->DateTimeEnd + hour;

    RacingEventButton race(entry, event);
    race.Init();
    play.Frame();
    // Only the start of the text is compared, as the rest moves with the clock. The 26 hours read
    // as 1 day and 2 hours.
    EXPECT_TRUE(time.text.starts_with("Open in <color=green>1d 2h")) << time.text;
    EXPECT_FALSE(button.interactable);
    play.Pass(27);
    EXPECT_TRUE(button.interactable);
    // About 26 hours and 29 seconds were left before the start. After 27 hours the race has run
    // for an hour less 29 seconds, which leaves an hour and 29 seconds of its two.
    EXPECT_NEAR(APIManager::Data().EventViewModel->RaceTimeLeft / 1000, hour + 29, 2);
    // Now 30 hours have passed, half an hour more than the entry is shown.
    play.Pass(3);
    EXPECT_FALSE(entry.IsActive());
}

TEST_F(LobbyEntries, AreCoveredUntilTheirChapterIsWonAndMarkedAsNewUntilTheyAreVisited) {
    // Features unlocked earlier are remembered in the saved data. Without this the arena might not
    // count as new.
    ScriptableUserData::GetInstance()->SavedData.unlockedFeatureIds.clear();
    EnterLobby();
    play.Tap("btnArena/cover");
    play.Run(0.5);
    play.Shows("Clear floor 5 of The Night Orchard to unlock this feature");
    play.Hides("btnQuests/cover");

    ReachFloor(1, 5);
    play.Hides("btnArena/cover");
    play.Shows("btnArena/news");
    // The same progress isn't enough for the world boss, so covers are lifted one by one.
    play.Shows("btnWorldBoss/cover");
    play.Tap("btnArena");
    play.Run(1);
    play.Key("back");
    play.Run(1);
    play.Hides("btnArena/news");
}

TEST_F(LobbyEntries, AFeatureOpensWithTheProfile) {
    ScriptableUserData::GetInstance()->SavedData.unlockedFeatureIds.clear();
    SceneObject& tab = SceneObject::Create("tab");
    auto& lock = tab.AddComponent<UnlockableButtonObject>();
    lock.button = &tab.AddComponent<Button>();
    auto& handler = tab.AddComponent<UIFeatureUnlockHandler>();
    // Each call swaps in a single row but works on the same button, so a feature without a row
    // reports whatever the button was before. That is why 77 is asked first, while the button is
    // untouched.
    auto isOpen = [&](int feature) {
        handler.unlockFunctionInfos = {{feature, &lock}};
        handler.DetectUnlockedFunctions();
        return lock.button->interactable;
    };
    EXPECT_TRUE(isOpen(77)) << "no row: left as it was";
    EXPECT_FALSE(isOpen(5));
    EXPECT_TRUE(isOpen(3)) << "asks for nothing";
    ReachFloor(1, 2);
    EXPECT_TRUE(isOpen(5));
    EXPECT_FALSE(isOpen(1));
}

TEST_F(LobbyEntries, TheHerosTutorialLeadsThroughTheRealScreens) {
    TutorialSystem& tutorials = TutorialSystem::Instance();
    // Marks the first three tutorials as done, so that the fourth is the one to start. This and
    // the progress are set before the lobby is entered.
    tutorials.SavedData.tutIds = {1, 2, 3};
    ReachFloor(1, 2);
    EnterLobby();
    play.Tap("btnIntroduction");
    for (auto [hint, control] : {std::pair("Unlock the Hero feature", "tabHeroes"),
                                 {"Upgrade Hero to increase Power", "tabUpgrade"},
                                 {"Tap to level up Hero", "btnLevelUp"},
                                 {"Hero Inventory", "tabGear"}}) {
        play.WaitFor(hint);
        play.Run(0.5);
        play.Tap(control);
    }
    play.WaitFor("Equip new item to increase Power");
    play.Run(0.5);
    // The item to equip is found through the tutorial's own screen rather than by a control's
    // name.
    play.TapAt(tutorialScreens->secondEquip()->GetRect().CanvasArea().Center());
    play.Run(0.5);
    EXPECT_TRUE(tutorials.IsCompleteTut(E_Tutorial::Tutorial4));
}

struct RatingPrompt : LobbyEntries {
    RatingPrompt() {
        // A review remembered from before would keep the prompt away.
        preferences->Remove(MainMenuReviewHandler::HAD_REVIEW);
        // The waits fit minutes: 0.1 is 6 seconds and 0.2 is 12. They are set before the lobby is
        // entered.
        Assets::Load<AppRatingConfig>("ScriptableObjects/AppRatingConfig")->ratingTimes = {0.1f, 0.2f};
        EnterLobby();
    }
    // The half second that lets the window settle comes after the measurement, so a later wait has
    // to allow for it.
    double SecondsUntilPrompt() {
        const double start = Time::UnscaledNow();
        play.WaitFor("AppRatingWindow", 20);
        const double waited = Time::UnscaledNow() - start;
        play.Run(0.5);
        return waited;
    }
};

TEST_F(RatingPrompt, ComesOnceForEachIntervalUntilThePlayerAgrees) {
    Heard<OpenWindowEventData> opened(EventID::OpenWindow);
    MainMenuReviewHandler::Activate();
    // Activating twice must not start two timers, hence the single opening counted below.
    MainMenuReviewHandler::Activate();
    EXPECT_LT(SecondsUntilPrompt(), 6.5);
    EXPECT_EQ(std::ranges::count(opened.all, UINameType::AppRatingWindow, &OpenWindowEventData::windowType), 1);
    play.Tap("btnLater");
    play.Run(0.5);
    // Of the 12 seconds of the second interval, one has already gone by: half a second after the
    // window appeared and half after it was put off.
    EXPECT_NEAR(SecondsUntilPrompt(), 11, 0.5);

    play.Tap("btnRateNow");
    // Longer than either interval, so a prompt that ignored the player's consent would have come
    // back.
    play.Run(15);
    play.Hides("AppRatingWindow");
    EXPECT_EQ(localServices->reviews.timesShown, 1);
    EXPECT_EQ(preferences->GetInteger(MainMenuReviewHandler::HAD_REVIEW), 1);
}

TEST_F(RatingPrompt, WaitsForTheLobbyAndFallsBackOnTheStoresPage) {
    play.Tap("btnBattle");
    // These 8 seconds outlast the first interval of 6. The prompt is due but held back, and so it
    // follows soon after the return.
    play.Run(8);
    play.Hides("AppRatingWindow");
    play.Key("back");
    EXPECT_LT(SecondsUntilPrompt(), 1.5);

    localServices->reviews.isAvailable = false;
    play.Tap("btnRateNow");
    play.Run(1);
    EXPECT_EQ(device->OpenedUrls(), std::vector{APIManager::Config().updateUrl});
}

struct GuildTasks : GameRig, testing::Test {
    GuildTasks() { play.Step("member"); }
    void JoinGuild() {
        ChangePlayer(play, server, [](localserver::World& world, localserver::Account& player) {
            // Takes whichever guild comes first, so the world must hold at least one.
            const localserver::Guild& guild = *world.All<localserver::Guild>().begin();
            world.Edit(guild).members.push_back(
                {.user_id = player.Id(), .role = std::string(localserver::plainMember)});
        });
        // Fetches the guild so that the client knows of the membership before the test goes on.
        Start(quorrentTech->FetchMyGuild());
        play.Run(0.5);
    }
    /// The record of the last request for a screen of that kind.
    template <class P>
    std::shared_ptr<P> Opened() {
        // Leaves time for shortcuts that ask the server before they open anything. Requests are
        // kept for the whole test and the latest of the wanted kind wins; the result is null if
        // there was none.
        play.Run(1);
        std::shared_ptr<P> last;
        for (const auto& request : opened.all) {
            if (auto record = std::dynamic_pointer_cast<P>(request.properties)) last = record;
        }
        return last;
    }

    Heard<OpenWindowEventData> opened{EventID::OpenWindow};
};

TEST_F(GuildTasks, TheBossNeedsAGuild) {
    QuestHelper::Go(QuestHelper::DicGuildQuestGoTo, "FIGHT_BOSS");
    EXPECT_FALSE(Opened<GuildBossWindowProperties>());
    // The tap also proves that the player was told something, since it needs the popup to be
    // there.
    play.Tap("ConfirmPopup/btnConfirm");

    JoinGuild();
    QuestHelper::GoToGuildBossWindow();
    const auto bosses = Opened<GuildBossWindowProperties>();
    ASSERT_TRUE(bosses && bosses->guildBossDatas);
    EXPECT_EQ(bosses->guildId, Info()->user_guild_profile->guild_id);
}

TEST_F(GuildTasks, ADonationShowsItsTrophiesEvenWhenTheRefreshFails) {
    JoinGuild();
    QuestHelper::GoToDonateCoin();
    const auto offer = Opened<GuildDonateWindowProperties>();
    ASSERT_TRUE(offer);
    EXPECT_EQ(offer->selectedTab, 1);
    EXPECT_EQ(offer->minimumCoinRequired, 100);
    EXPECT_TRUE(offer->canDonate);

    // The donation goes through and only the profile's refresh after it fails, so the trophies
    // must come from the donation's own answer.
    server.Disturb("v1/my/info", {.status = 500});
    offer->onGoldDonate(200);
    const auto trophies = Opened<TrophyRewardPopupProperties>();
    ASSERT_TRUE(trophies);
    EXPECT_EQ(trophies->trophy, 2);
    play.Hides("ConfirmPopup");
}

TEST_F(GuildTasks, ACurrencyWithoutAPriceIsOfferedAtTheUsualOne) {
    JoinGuild();
    server.Between([](localserver::World& world) {
        // The world hands out its offers as constant, so the prices can be cleared only through
        // the cast. It must happen before the shortcut is used.
        const_cast<localserver::Offers&>(world.GetOffers()).guilds.config.donate_config.clear();
    });
    QuestHelper::GoToDonateGem();
    const auto offer = Opened<GuildDonateWindowProperties>();
    ASSERT_TRUE(offer);
    EXPECT_EQ(offer->minimumGemRequired, 10);
}

TEST_F(LobbyEntries, TheSeasonsBadgeReadsItsName) {
    auto& seasons = *APIManager::Data().VmListGuildSeason;
    SceneObject& screen = Screen::Create("badges").GetObject();
    for (auto [name, shown] : {std::pair("Season 5", "5"), {"Pre-Season 2", "Pre-SS2"}}) {
        GuildSeasonDataModel season;
        season.name = name;
        // The season has to be set before the badge is made, as its text is read right after it is
        // instantiated, with no frame in between.
        seasons.SetValue({season});
        auto& badge = Instantiate(*Assets::Load<ItemUIIconGuildSeason>("Parts/ItemUIIconGuildSeason"), &screen);
        EXPECT_EQ(badge.txtSeason->text, shown);
    }
}

TEST_F(LobbyEntries, AnyScreenCanLeadBackToTheLobby) {
    // Called without entering the lobby first, so it has to work from wherever the rig starts.
    SpecialExtensionGame::GoToLobbyScene();
    play.WaitFor("btnBattle");
}

TEST(RewardLists, LeaveOutWhatLacksAnIdOrAPartner) {
    // Four ids meet three rarities and three values, so the last id has no partner. 231001 must
    // keep 3 and 6 from its own third place: leaving out an entry may not shift the others.
    const auto gear =
        SpecialExtensionGame::GetListEquipmentReward({"201001", "", "231001", "261001"}, {1, 2, 3}, {4, 5, 6});
    ASSERT_EQ(gear.size(), 2u);
    EXPECT_EQ(std::tuple(gear[1].id, gear[1].rarity, gear[1].value), std::tuple("231001", 3, 6));
}

} // namespace
