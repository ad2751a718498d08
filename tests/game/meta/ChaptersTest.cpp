#include "engine/ui/Sprite.h"
#include "game/content/ContentDataStorage.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/DungeonUnlockCondition.h"
#include "game/core/GameSceneManager.h"
#include "game/core/UINameType.h"
#include "game/meta/menu/chapters/ChapterSelectionWindow.h"
#include "game/meta/menu/chapters/StartingFloorSelectionWindow.h"
#include "game/session/DungeonGameViewModel.h"
#include "game/ui/SpecialExtensionUI.h"
#include "localserver/Runs.h"
#include "tests/game/meta/LobbyRig.h"

using namespace game;

namespace {

struct Chapters : LobbyRig, testing::Test {
    void ReachFloor(int floor) {
        ChangeAccount([&](localserver::Account& player) {
            DungeonPlayHistoryModel& progress = player.dungeons.emplace_back();
            progress.CampaignID = 1;
            progress.UnlockedLevel = floor;
        });
    }
    void OpenChapters() {
        EnterLobby();
        play.Tap("btnBattle");
        play.Run(1);
    }
    long Asked(const std::string& request) { return std::ranges::count(Requests(), request); }
};

TEST_F(Chapters, UnlockedOnesComeFirstAndTheLastOfThemIsChosen) {
    const DungeonUnlockCondition outOfReach{.ID = 90, .previousDungeonID = 1, .unlockedLevel = 99};
    const DungeonConfig locked{
        .ID = 91, .IconPath = "Atlas/chapter_snow", .Name = "Locked", .IsListingOnUI = true, .UnlockConditionID = 90};
    const DungeonConfig open{.ID = 92, .IconPath = "Atlas/chapter_desert", .Name = "Open", .IsListingOnUI = true};
    server.Between([&](localserver::World& world) {
        auto& rows = const_cast<ContentDataStorage&>(world.Rows());
        rows.DungeonUnlockConditions.Add({&outOfReach});
        rows.DungeonConfigs.Add({&locked, &open});
    });
    OpenChapters();

    const auto cards = engine::FindAll<ChapterSelectionItem>();
    ASSERT_GE(cards.size(), 3);
    EXPECT_EQ(cards[0]->DungeonConfig->ID, 1);
    EXPECT_EQ(cards[1]->DungeonConfig->ID, 92);
    EXPECT_EQ(cards.back()->textLockStatus->text, "Unlock when complete The Night Orchard");
    EXPECT_NEAR(cards[1]->holderTransform->CanvasArea().Center().x, 540, 1);
    EXPECT_TRUE(cards[1]->buttonPlay->IsActive());
    EXPECT_FALSE(cards[0]->buttonPlay->IsActive());

    play.TapAt({1060, 900}); // the locked card at the edge
    play.Run(1);
    EXPECT_TRUE(cards[2]->highlightObject->IsActive());
    play.Hides("btnPlay");
}

TEST_F(Chapters, ACardIsDarkUntilItsPosterIsPainted) {
    EnterLobby();
    play.Tap("btnBattle");
    for (int frame = 0; frame < 60; ++frame) {
        for (const ChapterSelectionItem* card : engine::FindAll<ChapterSelectionItem>()) {
            ASSERT_EQ(card->imageChapter->IsActive(), !card->imageChapter->sprite.empty()) << "a white box";
        }
        play.Run(1 / 60.0f);
    }
    play.Shows("picture");
}

TEST_F(Chapters, EachOpensWhenTheOneBeforeIsWonAndTheJungleOpensTheAdventures) {
    constexpr int chapterCount = 6, jungle = 2, adventuresCondition = 1;
    EnterLobby();
    DungeonGameViewModel& campaign = *APIManager::Data().GameViewModel;
    for (int chapter = 1; chapter < chapterCount; chapter++) {
        for (int floorsLeft : {1, 0}) {
            const int floor = ContentManager::Instance()->GetDungeonConfig(chapter)->FloorNum - floorsLeft;
            ChangeAccount([&](auto& player) { localserver::ProgressIn(player, chapter).UnlockedLevel = floor; });
            Wait(campaign.FetchDungeonUserData());
            const int lastWon = chapter - floorsLeft;
            for (int other = 1; other <= chapterCount; other++) {
                EXPECT_EQ(campaign.CheckUnlockedDungeon(ContentManager::Instance()->GetDungeonConfig(other)),
                          other <= lastWon + 1)
                    << other << " after " << lastWon;
            }
            EXPECT_EQ(std::ranges::count(campaign.unlockedDungeonConditions(), adventuresCondition), lastWon >= jungle);
        }
    }
}

TEST_F(Chapters, ARunNeedsItsWholeCostInEnergy) {
    ChangeAccount([](localserver::Account& player) { player.profile.energy = 4; });
    OpenChapters();
    play.Tap("btnPlay");
    play.WaitFor("You don't have enough energy to play!\nDo you want to buy some energy?");
    EXPECT_EQ(Asked("POST v2/game/new-game"), 0);
    play.Run(1);
    play.Tap("Cancel");
    play.Run(1);

    ChangeAccount([](localserver::Account& player) { player.profile.energy = 5; });
    play.Tap("btnPlay");
    play.WaitUntil([] { return GameSceneManager::Instance().CurrentActiveScene == SceneNameType::GamePlay_Campaign; });
    EXPECT_EQ(Asked("POST v2/game/new-game"), 1);
    EXPECT_EQ(APIManager::Data().GameViewModel->SelectedDungeon->ID, 1);
    EXPECT_EQ(Info()->energy, 0);
}

TEST_F(Chapters, OneClaimTakesAllRewardsOnceEvenWhenTheRefreshFails) {
    ReachFloor(3);
    OpenChapters();
    const auto gold = Info()->gold;
    play.Tap("slot5");
    play.WaitFor("Complete Floor 4 to claim the Reward");
    EXPECT_EQ(Asked("POST v2/game/claim-first-reward"), 0);

    server.Disturb("v2/game/user-data", {.status = 500});
    play.Tap("slot1[0]");
    play.WaitFor("Tap to continue");
    EXPECT_EQ(play.TextOf("RewardCollectedPopup/rewards"), "450 2 2 2 lv1");
    EXPECT_EQ(Info()->gold, gold + 450);
    play.TapAt({540, 1600});
    play.Run(1);
    play.Shows("slot1[0]/tick");
    play.Shows("slot4/tick");
    play.Shows("slot5/lock");
}

TEST_F(Chapters, RewardsOfAWonChapterAreFoundFromTheLobby) {
    ReachFloor(5);
    OpenChapters();
    play.Key("back");
    play.Run(2);
    EXPECT_EQ(engine::sprites->find("Atlas/chapter_orchard")->picture.use_count(), 1) << "can go when memory is short";
    play.Shows("btnBattle/badge");
    play.Tap("btnBattle");
    play.Run(1);
    const auto cards = engine::FindAll<ChapterSelectionItem>();
    EXPECT_TRUE(cards[0]->prizeDot->IsActive());
    EXPECT_FALSE(cards[1]->prizeDot->IsActive());
    EXPECT_FALSE(cards[0]->buttonPlay->IsActive());

    play.Step("drag strip 700 0");
    play.Run(1);
    EXPECT_TRUE(cards[0]->buttonPlay->IsActive()) << "the swipe has chosen it";
    play.Tap("slot1[0]");
    play.WaitFor("Tap to continue");
    play.Run(1);
    play.TapAt({540, 1600});
    play.Run(1);
    play.Hides("prizeDot");
    play.Key("back");
    play.Run(2);
    play.Hides("btnBattle/badge");
}

TEST_F(Chapters, PlayStartsWhatBattleNamesThoughOldPrizesWait) {
    EnterLobby();
    play.Step("unlock");
    play.Step("open MainMenuWindow");
    play.Run(1);
    const std::string named = play.TextOf("txtChapterName");
    const auto chosen = [&] {
        const auto cards = engine::FindAll<ChapterSelectionItem>();
        const auto playable = std::ranges::find_if(cards, [](auto* card) { return card->buttonPlay->IsActive(); });
        return playable == cards.end() ? "" : (*playable)->DungeonConfig->Name;
    };
    play.Tap("btnBattle");
    play.Run(1);
    EXPECT_EQ(chosen(), named);
    play.Tap("btnPrizes");
    play.Run(1);
    EXPECT_EQ(chosen(), "The Night Orchard");
    play.Hides("btnPrizes");
}

TEST_F(Chapters, WhoPressesPlayOnWhileTheBattleLoadsPaysForOneRun) {
    OpenChapters();
    for (int press = 0; press < 5; ++press) play.Key("enter");
    play.WaitFor("InGameWindow", 30);
    const auto opens = [](const std::string& request) { return request.ends_with("game/new-game"); };
    EXPECT_EQ(std::ranges::count_if(Requests(), opens), 1);
}

TEST_F(Chapters, TheStartingFloorGoesToTheOpener) {
    EnterLobby();
    std::vector<int> chosen;
    auto offer = std::make_shared<StartingFloorSelectionWindowProperties>();
    offer->floors = {1, 10, 20};
    offer->onSelectFloor = [&](int floor) { chosen.push_back(floor); };
    SpecialExtensionUI::ShowAfWindow(UINameType::StartingFloorSelectionPopup, offer);
    play.Run(1);
    play.Tap("10 F");
    EXPECT_EQ(chosen, std::vector{10});
}

} // namespace
