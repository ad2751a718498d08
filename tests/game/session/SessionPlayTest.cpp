/*
 * Plays whole sessions against the local server and checks that the client's view models agree
 * with what the server holds. Player enters and leaves as a guest, and ExpectAgreement asks the
 * server afresh and compares the answers with what the client already knew. Some tests delay a
 * read or an edit, act in the meantime and then let the late answer arrive, which must not undo
 * anything newer. View models belong to a session, so they have to be looked up again after Leave.
 */
#include "game/backend/models/HeroModels.h"
#include "game/backend/models/RunModels.h"
#include "game/backend/models/ShopModels.h"
#include "game/core/FactoryHelper.h"
#include "game/session/APIData.h"
#include "game/session/ArenaViewModel.h"
#include "game/session/DailyRewardViewModel.h"
#include "game/session/DungeonGameViewModel.h"
#include "game/session/EquipmentViewModel.h"
#include "game/session/HeroInfoViewModel.h"
#include "game/session/ListHeroViewModel.h"
#include "game/session/MailBoxViewModel.h"
#include "game/session/MyInfoViewModel.h"
#include "game/session/OnlineGiftViewModel.h"
#include "game/session/QuestViewModel.h"
#include "game/session/ShopViewModel.h"
#include "game/session/WorldBossViewModel.h"
#include "localserver/Belongings.h"
#include "localserver/World.h"
#include "tests/localserver/ServerRig.h"

using namespace game;

namespace {

struct Player : ServerRig {
    Player() { FactoryHelper::Setup({AddCoreProducts}); }

    /// What the lobby does first.
    void Enter(const std::string& guest) {
        // The order matters: requests need the login, and the choice of a hero needs the player's
        // id from the profile.
        LogIn(guest);
        Wait(Session().VmMyInfo->FetchMyInfo());
        Wait(Session().VmListHero->ReloadHeroList());
        Wait(Session().GameViewModel->FetchDungeonUserData());
    }
    void Leave() {
        // Done first, while the session that holds the list still exists.
        Session().VmListHero->ClearSelectedHero();
        APIManager::ClearLogout();
    }
    APIData& Session() { return APIManager::Data(); }
    // Needs a selected hero, so it is of use only after the roster has been loaded.
    HeroInfoViewModel& Hero() { return *Session().VmListHero->SelectedHero(); }

    /// Whether the client knows what the server has.
    void ExpectAgreement() {
        DataMyInfo info = Info();
        auto known = Session().VmMyInfo->MyInfo();
        EXPECT_EQ(known->id, info.id);
        EXPECT_EQ(known->gold, info.gold);
        EXPECT_EQ(known->energy, info.energy);
        auto hero = Wait(API::APIGame->GetHero(Hero().HeroData->id));
        EXPECT_EQ(Hero().HeroData->level, hero->level);
        EXPECT_EQ(engine::ToJson(*Hero().Worn(EquipmentType::Weapon)), engine::ToJson(*hero->equipped.at(0).equipment));
    }
};

TEST(SessionPlay, TheClientKnowsWhatTheServerHas) {
    Player player;
    player.Enter("ann");
    player.ExpectAgreement();
    std::int32_t ann = player.Info().id;

    auto& runs = *player.Session().GameViewModel;
    int chapter = player.FirstChapter();
    // The run has to be opened first, because its end is reported under the id that the server
    // gives it.
    auto run = player.Wait(runs.PostNewGame(chapter));
    player.Wait(runs.PostEndGame(run->id, 2, TypeModeGame::CAMPAIGN, true));
    player.Wait(runs.FetchDungeonUserData());
    // Finishing the run has opened level 2, which the client learns from the fetch above.
    EXPECT_EQ(runs.GetDungeonProgress(chapter)->UnlockedLevel, 2);
    player.ExpectAgreement();

    player.Wait(player.Hero().PostLevelUpHero());
    auto weapon = player.Hero().Worn(EquipmentType::Weapon);
    // The callback hands over the upgraded item, which replaces the pointer to the former one.
    player.Wait(player.Session().VmListHero->PostLevelUpItem(weapon, nullptr, [&](auto item) { weapon = item; }));
    EXPECT_EQ(weapon->level, 2);
    player.ExpectAgreement();

    player.Leave();
    player.Enter("bob");
    player.ExpectAgreement();
    // Nothing of the first player may be left: the hero is at level 1 and the chapter has no
    // progress. The progress is read from the new session, not through runs, which belongs to the
    // old one.
    EXPECT_EQ(player.Hero().HeroData->level, 1);
    EXPECT_EQ(player.Session().GameViewModel->GetDungeonProgress(chapter), nullptr);

    player.Leave();
    player.Enter("ann");
    player.ExpectAgreement();
    EXPECT_EQ(player.Session().VmMyInfo->MyInfo()->id, ann);
    // The level-up comes back from the server, as the client has been cleared twice since.
    EXPECT_EQ(player.Hero().HeroData->level, 2);
}

TEST(SessionPlay, ASlowReadUndoesNothingThatThePlayerDidMeanwhile) {
    Player player;
    player.Enter("ann");
    APIData& session = player.Session();
    // The three reads are held back by 3 while one second passes, so they are under way but
    // unanswered when the edits begin.
    for (const char* read : {"v1/hero/my", "v1/equipment/my", "v1/my/info"}) player.server.Disturb(read, {.delay = 3});
    const auto heroes = session.VmListHero->ReloadHeroList();
    const auto equipment = session.EquipmentViewModel->GetListEquipmentDataModelAsync();
    const auto profile = session.VmMyInfo->FetchMyInfo();
    player.PassTime(std::chrono::seconds(1));

    player.Wait(session.VmMyInfo->UpdateNickName("Ann"));
    player.Wait(player.Hero().PostLevelUpHero());
    auto weapon = player.Hero().Worn(EquipmentType::Weapon);
    // The callback keeps the item's new version; its id serves to find the weapon in the inventory
    // below.
    player.Wait(player.Session().VmListHero->PostLevelUpItem(weapon, nullptr, [&](auto item) { weapon = item; }));
    // Only now do the late answers count. They may describe the time before the edits, yet name
    // and levels must stay as edited.
    player.Wait(heroes);
    player.Wait(equipment);
    player.Wait(profile);
    EXPECT_EQ(session.VmMyInfo->MyInfo()->GetName(), "Ann");
    EXPECT_EQ(player.Hero().HeroData->level, 2);
    EXPECT_EQ(session.EquipmentViewModel->DicEquipById().at(weapon->id)->level, 2);
}

TEST(SessionPlay, ASlowReadKnowsWhatWasPlayedAndBoughtMeanwhile) {
    Player player;
    player.Enter("ann");
    APIData& session = player.Session();
    DungeonGameViewModel& runs = *session.GameViewModel;
    const int chapter = player.FirstChapter();
    // Both reads are sent before the run and the purchase, and their answers come after.
    for (const char* read : {"v2/game/user-data", "v1/shop/all"}) player.server.Disturb(read, {.delay = 3});
    const auto progress = runs.FetchDungeonUserData();
    const auto shop = session.ShopViewModel->FetchShopList();
    player.PassTime(std::chrono::seconds(1));

    const auto run = player.Wait(runs.PostNewGame(chapter));
    player.Wait(runs.PostEndGame(run->id, 2, TypeModeGame::CAMPAIGN, true));
    // Bought through the API directly and not through ShopViewModel, which still has to know of
    // the purchase in the end.
    player.Wait(API::APIGame->PurchaseNonIap("common_chest_1"));
    player.Wait(progress);
    player.Wait(shop);
    // Without progress the pointer is null, so the test stops here and doesn't follow it.
    ASSERT_TRUE(runs.GetDungeonProgress(chapter));
    EXPECT_EQ(runs.GetDungeonProgress(chapter)->UnlockedLevel, 2);
    EXPECT_EQ(session.ShopViewModel->DicShopItemById.at("common_chest_1")->AllPurchaseCount(), 1);
}

TEST(SessionPlay, AnOldRosterDoesntTakeAwayAHeroWonSince) {
    Player player;
    // A bare login instead of Enter, so that the delayed reload is the first to load the roster.
    const int id = player.LogIn("ann").id;
    ListHeroViewModel& roster = *player.Session().VmListHero;
    player.server.Disturb("v1/hero/my", {.delay = 3});
    const auto old = roster.ReloadHeroList();
    player.Info(); // by the time of this answer, the server has had the question above
    // The delay ends for new requests, so that the second reload can overtake the first.
    player.server.Recover();
    // Gives the hero in the server's world directly, so the client can learn of it only by asking.
    player.server.Between([id](localserver::World& world) {
        localserver::Give(world, world.Edit<localserver::Account>(id), localserver::Thing{.id = 102001});
    });
    player.Wait(roster.ReloadHeroList());
    // The hero must be there before the old answer arrives, or the last check would not show that
    // it was kept.
    ASSERT_TRUE(roster.GetHero(102001));
    player.Wait(old);
    EXPECT_TRUE(roster.GetHero(102001));
}

TEST(SessionPlay, TheAnswerToAnEditDoesntBringBackSpentGold) {
    Player player;
    player.Enter("ann");
    MyInfoViewModel& profile = *player.Session().VmMyInfo;
    player.server.Disturb("v1/my/update-info", {.delay = 3});
    const auto edit = profile.UpdateStepTutorial("7"); // lessons are saved in the background
    player.PassTime(std::chrono::seconds(1));
    // The level-up costs gold while the edit is still unanswered, and the fetch after it brings
    // the new amount. The edit's late answer must not put the earlier amount back.
    player.Wait(player.Hero().PostLevelUpHero());
    player.Wait(profile.FetchMyInfo());
    player.Wait(edit);
    player.ExpectAgreement();
}

TEST(SessionPlay, ANewSeasonOfWorldBossesNeedsNoNewStart) {
    Player player;
    player.Enter("ann");
    WorldBossViewModel& bosses = *player.Session().WorldBossViewModel;
    const auto first = player.Wait(bosses.FetchWorldBossSeason());
    player.PassTime(std::chrono::days(7));
    // Logs in again without clearing the session, so bosses is still the same object and has to
    // notice the new season by itself.
    player.LogIn("ann");
    const auto second = player.Wait(bosses.FetchWorldBossSeason());
    EXPECT_NE(second.season->code, first.season->code);
    EXPECT_TRUE(WorldBossViewModel::IsSeasonOpening(second));
}

TEST(SessionPlay, WhatIsBoughtOpenedAndClaimedIsThere) {
    Player player;
    player.Enter("ann");
    APIData& session = player.Session();

    ShopViewModel& shop = *session.ShopViewModel;
    player.Wait(shop.FetchShopList());
    player.Wait(shop.PostBuyNonIAP(shop.DicShopItemById.at("common_chest_1")));
    // The price must have been taken from the client's gold without a new fetch of the profile.
    player.ExpectAgreement();
    EXPECT_EQ(shop.DicShopItemById.at("common_chest_1")->AllPurchaseCount(), 1);
    EXPECT_FALSE(player.Wait(shop.PostOpenBoxes("701001", 1)).empty());

    DailyRewardViewModel& daily = *session.DailyRewardViewModel;
    int day = player.Wait(daily.GetDailyRewardData())->beginner_rewards.at(0).day;
    player.Wait(daily.ClaimDailyRewardData(day));
    // Read from the server again, so that the claim is seen there and not just in the client.
    EXPECT_TRUE(player.Wait(daily.GetDailyRewardData())->beginner_rewards.at(0).claimed);
    EXPECT_GT(player.Wait(session.OnlineGiftViewModel->Roll()).reward_id, 0);

    MailBoxViewModel& mails = *session.MailBoxViewModel;
    player.Wait(mails.FetchNewMails());
    player.Wait(mails.GetListMailBox());
    // No mail has been opened yet, so the number of new ones equals the length of the list.
    EXPECT_EQ(mails.NewMails, std::ssize(mails.ListMailBoxModel.data));

    QuestViewModel& quests = *session.QuestViewModel;
    // Fills the dictionary in which the quests of the player's progress are looked up below, so it
    // has to come first.
    player.Wait(quests.GetDailyQuestData());
    for (auto& progress : player.Wait(quests.GetDailyQuestUserData())) {
        EXPECT_TRUE(quests.DicDailyQuestDatas.contains(progress.id)) << progress.id;
    }

    WorldBossViewModel& bosses = *session.WorldBossViewModel;
    auto season = player.Wait(bosses.FetchWorldBossSeason());
    EXPECT_TRUE(WorldBossViewModel::IsSeasonOpening(season));
    auto boss = player.Wait(bosses.GetListWorldBoss(season.season->code))->current_bosses.at(0);
    std::int32_t energy = player.Info().energy; // boxes may have brought some
    auto fight = player.Wait(bosses.NewWorldBossGame(season.season->code, boss.id));
    player.Wait(bosses.EndWorldBossGame(fight.id, 500, player.Hero().HeroData->id));
    // This is the player's first fight against the boss, so the total is the 500 of this one.
    EXPECT_EQ(player.Wait(bosses.FetchPersonalLeaderboard(boss.id)).userRank->total_damage, 500);

    ArenaViewModel& arena = *session.ArenaViewModel;
    player.Wait(arena.FetchCurrentTicket());
    // No ticket is a valid answer and leaves the pointer null.
    EXPECT_EQ(arena.CurrentTicket, nullptr);
    player.Wait(arena.CreateTicket(player.Hero().HeroData->id, player.Hero().Worn(EquipmentType::Weapon)->id));
    // Brings the ticket just made, whose id the deletion needs. Deleting clears CurrentTicket
    // without another fetch.
    player.Wait(arena.FetchCurrentTicket());
    player.Wait(arena.DeleteTicket(arena.CurrentTicket->id));
    EXPECT_EQ(arena.CurrentTicket, nullptr);

    // Brings the energy after the fight, to be compared with the amount noted just before it.
    player.Wait(session.VmMyInfo->FetchMyInfo());
    EXPECT_LT(session.VmMyInfo->MyInfo()->energy, energy) << "the boss cost some";
    player.ExpectAgreement();
}

} // namespace
