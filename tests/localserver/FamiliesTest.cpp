#include "engine/net/HttpClient.h"
#include "engine/services/StoreReceipt.h"
#include "game/backend/clients/APIArena.h"
#include "game/backend/clients/APIQuest.h"
#include "game/backend/clients/RazerServiceApi.h"
#include "game/backend/models/AdventureV2Models.h"
#include "game/backend/models/ArenaModels.h"
#include "game/backend/models/DungeonModels.h"
#include "game/backend/models/EventModels.h"
#include "game/backend/models/GuildModels.h"
#include "game/backend/models/HeroModels.h"
#include "game/backend/models/MailModels.h"
#include "game/backend/models/QuestModels.h"
#include "game/backend/models/ShopModels.h"
#include "game/backend/models/WorldBossModels.h"
#include "game/sdk/KovexID.h"
#include "game/session/APIData.h"
#include "game/session/MailBoxViewModel.h"
#include "localserver/Guilds.h"
#include "localserver/Mailbox.h"
#include "tests/localserver/ServerRig.h"
#include "tests/localserver/StandInRooms.h"

using namespace game;
using namespace std::chrono_literals;

namespace {

constexpr auto untilRewards = 144h; // from the rig's Monday to Sunday, when events are over

TEST(LocalServerShop, TakesThePriceAndKeepsItsLimits) {
    ServerRig rig;
    auto& game = *API::APIGame;
    DataMyInfo before = rig.LogIn();
    EXPECT_TRUE(rig.Wait(game.PurchaseNonIap("energy_1"))->processed);
    DataMyInfo after = rig.Info();
    EXPECT_EQ(after.gem, before.gem - 30);
    EXPECT_EQ(after.energy, before.energy + 50);

    for (int i = 0; i < 3; i++) EXPECT_EQ(rig.StatusOf(game.PurchaseNonIap("gem_1")), 200);
    EXPECT_TRUE(rig.Wait(game.GetShopInfo("gem_1"))->IsSoldOut);
    EXPECT_EQ(rig.StatusOf(game.PurchaseNonIap("gem_1")), 400);
    EXPECT_EQ(rig.StatusOf(game.PurchaseNonIap("diamond_5")), 400) << "costs money";
    for (int i = 0; i < 20; i++) rig.StatusOf(game.PurchaseNonIap("coin_1"));
    EXPECT_EQ(rig.StatusOf(game.PurchaseNonIap("coin_1")), 400) << "no gems left";
}

TEST(LocalServerShop, GrantsAnOrderOfTheStoreOnce) {
    ServerRig rig;
    auto& game = *API::APIGame;
    int gems = rig.LogIn().gem;
    std::string receipt = engine::StoreReceipt{"order 1", "diamond_5"}.Sign("nimbara-local-store");
    EXPECT_TRUE(rig.Wait(game.VerifyIAP(receipt, "PLAY_STORE"))->processed);
    EXPECT_TRUE(rig.Wait(game.VerifyIAP(receipt, "PLAY_STORE"))->processed) << "its confirmation was lost";
    EXPECT_EQ(rig.Info().gem, gems + 900) << "the first purchase counts double";
    EXPECT_EQ(rig.StatusOf(game.VerifyIAP(engine::StoreReceipt{"order 2", "diamond_5"}.Sign("guessed"), "")), 400);
    rig.LogIn("other");
    EXPECT_EQ(rig.StatusOf(game.VerifyIAP(receipt, "PLAY_STORE")), 400);
}

TEST(LocalServerShop, APurchaseOnThePaymentPageCountsAsTheFirst) {
    ServerRig rig;
    rig.LogIn();
    EXPECT_EQ(rig.StatusOf(API::APIGame->PurchaseNonIap("first_purchase_reward")), 400);
    const RazerBuyModel order = rig.Wait(RazerServiceApi().Buy("razer_item_1"));
    rig.Wait(engine::httpClient->Send({.method = "POST", .url = order.extra_data.razer_payment_url}));
    EXPECT_EQ(rig.StatusOf(API::APIGame->PurchaseNonIap("first_purchase_reward")), 200);
}

TEST(LocalServer, MailsAndQuestsRewardOnce) {
    ServerRig rig;
    auto& game = *API::APIGame;
    auto& quests = *API::APIQuest;
    int gems = rig.LogIn().gem;
    int mail = rig.Wait(game.GetListMailBox(0, 30, std::nullopt, std::nullopt)).data.at(0)->id;
    EXPECT_EQ(rig.StatusOf(game.PostClaimMailReward(mail)), 200);
    EXPECT_EQ(rig.StatusOf(game.PostClaimMailReward(mail)), 400);
    EXPECT_EQ(rig.Info().gem, gems + 50);
    rig.Wait(game.DeleteAllClaimedMail());
    EXPECT_EQ(rig.Wait(game.GetListMailBox(0, 30, std::nullopt, std::nullopt)).total, 0);

    EXPECT_EQ(rig.StatusOf(quests.ClaimDailyQuest("open_game")), 400);
    rig.Wait(game.PostOpenGame());
    EXPECT_EQ(rig.StatusOf(quests.ClaimDailyQuest("open_game")), 200);
    EXPECT_EQ(rig.StatusOf(quests.ClaimDailyQuest("open_game")), 400);
    EXPECT_TRUE(rig.Wait(quests.GetDailyQuestUserData()).at(0).claimed);

    EXPECT_EQ(rig.StatusOf(game.ClaimGiftCode("MANGO")), 200);
    EXPECT_EQ(rig.StatusOf(game.ClaimGiftCode("MANGO")), 400);
}

TEST(LocalServer, EachPageOfMailsGoesOnWhereTheOneBeforeEnds) {
    ServerRig rig;
    int player = rig.LogIn().id;
    rig.server.Between([&](localserver::World& world) { world.Edit<localserver::Mailbox>(player).mails.resize(7); });
    MailBoxViewModel& mails = *APIManager::Data().MailBoxViewModel;
    std::string sizes;
    for (int page : {1, 2, 3}) {
        rig.Wait(mails.GetListMailBox(page, 3));
        sizes += fmt::format("{} ", mails.ListMailBoxModel.data.size());
    }
    EXPECT_EQ(sizes, "3 3 1 ");
}

TEST(LocalServer, EventsRankPlayersAndRewardThemAtTheirEnd) {
    ServerRig rig;
    auto& game = *API::APIGame;
    int player = rig.LogIn().id;
    std::shared_ptr<BaseEventModel> race = rig.Wait(game.GetAllEvent()).at(0);
    std::string hunt = rig.Wait(game.ListEventMonsterDefeat()).at(0)->EventID;
    ASSERT_TRUE(rig.Wait(game.RegisterMonsterDefeatEvent(hunt)));

    auto run = rig.Wait(game.PostStartGameEvent(race->EventID, race->DungeonID));
    rig.Wait(game.PostEndGameEvent(run->id, 3, {.time = 31, .floor = 3, .hero_id = "101001"}, true));
    auto dungeonRun = rig.Wait(game.PostStartGame(1, 1));
    rig.Wait(game.PostEndGame(dungeonRun->id, 1, true, {{501001, 12}}));

    auto first = rig.Wait(game.GetEventLeaderboard(race->EventID))->leaderboard.at(0);
    EXPECT_EQ(first->user_id, player) << "was faster than everybody";
    EXPECT_EQ(first->time, 31);
    EXPECT_EQ(rig.Wait(game.ListEventMonsterDefeat()).at(0)->extra_data->killed, 12);

    EXPECT_EQ(rig.StatusOf(game.PostClaimEventRaceReward(race->EventID)), 400) << "still runs";
    rig.PassTime(untilRewards);
    int gems = rig.LogIn().gem;
    EXPECT_EQ(rig.StatusOf(game.PostClaimEventRaceReward(race->EventID)), 200);
    EXPECT_EQ(rig.StatusOf(game.PostClaimEventRaceReward(race->EventID)), 400);
    EXPECT_EQ(rig.Info().gem, gems + 100);
    EXPECT_EQ(rig.StatusOf(game.PostStartGameEvent(race->EventID, race->DungeonID)), 400);
}

TEST(LocalServer, AnEventRunThatIsLeftEndsWithoutAScore) {
    ServerRig rig;
    auto& game = *API::APIGame;
    int player = rig.LogIn().id;
    std::shared_ptr<BaseEventModel> survival = rig.Wait(game.GetAllEvent()).at(1);
    auto run = rig.Wait(game.PostStartGameEvent(survival->EventID, survival->DungeonID));
    EXPECT_EQ(rig.StatusOf(game.PostEndGame(run->id, 0, false, {{501001, 3}})), 200);
    EXPECT_EQ(rig.StatusOf(game.PostEndGameEvent(run->id, 1, {.time = 999, .floor = 1, .hero_id = "101001"}, true)),
              400);
    const auto ranking = rig.Wait(game.GetEventLeaderboard(survival->EventID));
    for (const auto& row : ranking->leaderboard) EXPECT_NE(row->user_id, player);
}

TEST(LocalServer, OnlyReplaysUseUpATowersPlays) {
    constexpr int tower = 101, playsADay = 5;
    ServerRig rig;
    auto& game = *API::APIGame;
    rig.LogIn();
    for (int floor = 1; floor <= playsADay + 1; ++floor) {
        rig.Wait(game.PostEndGame(rig.Wait(game.PostStartGame(tower, floor))->id, floor, true, {}));
    }
    for (int replay = 0; replay < playsADay; ++replay) EXPECT_EQ(rig.StatusOf(game.PostStartGame(tower, 1)), 200);
    EXPECT_EQ(rig.StatusOf(game.PostStartGame(tower, 1)), 400);
}

TEST(LocalServer, ChallengesOpenOneAfterTheOther) {
    ServerRig rig;
    auto& game = *API::APIGame;
    rig.LogIn();
    int hero = rig.Wait(game.GetUserListHeroes(0, 1))->data.at(0)->id;
    auto challenges = rig.Wait(game.FetctAdventureV2Challenge())->challenges;
    EXPECT_EQ(rig.StatusOf(game.PostStartGameAdventureV2(challenges[1].challenge_id, hero)), 400);
    auto run = rig.Wait(game.PostStartGameAdventureV2(challenges[0].challenge_id, hero));
    auto end = rig.Wait(game.PostEndGameAdventureV2(run->id, hero, 30, true, {}));
    EXPECT_FALSE(end->reward_drop.item_drop.empty());
    EXPECT_EQ(rig.Wait(game.FetchAdventureV2UserData())->user_data.max_floor, 1);
    EXPECT_EQ(rig.Wait(game.GetAdventureV2UserRank(challenges[0].challenge_id))->rank, 1);
}

TEST(LocalServer, AllFightTheSameWorldBoss) {
    ServerRig rig;
    auto& game = *API::APIGame;
    int player = rig.LogIn().id;
    std::string season = rig.Wait(game.GetWorldBossSeason()).season->code;
    WorldBossModel boss = rig.Wait(game.GetListWorldBosses(season))->current_bosses.at(0);
    auto run = rig.Wait(game.PostNewWorldBossGame(season, boss.id));
    rig.Wait(game.PostEndWorldBossGame(run.id, 2'000'000, 0));
    EXPECT_EQ(rig.Wait(game.GetListWorldBosses(season))->current_bosses.at(0).hp, boss.hp - 2'000'000);
    EXPECT_EQ(rig.Wait(game.GetWorldbossPersonalLeaderboard(boss.id)).ranks.at(0).user_id, player);
    EXPECT_FALSE(rig.Wait(game.GetWorldbossPersonalReward(boss.id)).show_claim);

    rig.PassTime(untilRewards);
    int gems = rig.LogIn().gem;
    EXPECT_TRUE(rig.Wait(game.GetWorldbossPersonalReward(boss.id)).show_claim);
    EXPECT_EQ(rig.StatusOf(game.ClaimPersonalWorldBossReward(boss.id)), 200);
    EXPECT_EQ(rig.StatusOf(game.ClaimPersonalWorldBossReward(boss.id)), 400);
    EXPECT_EQ(rig.Info().gem, gems + 200);
}

TEST(LocalServer, GuildsTakeMembersDonationsAndFights) {
    ServerRig rig;
    auto& game = *API::APIGame;
    int member = rig.LogIn("member").id;
    int master = rig.LogIn().id;
    EXPECT_EQ(rig.StatusOf(game.PostDonateGuild("g1", "401002", 200)), 400) << "no member";
    rig.server.Between([&](localserver::World& world) {
        localserver::Guild& guild = world.Edit<localserver::Guild>("g1");
        guild.members = {{.user_id = master, .role = "GUILD_MASTER"}};
        guild.requests = {{.id = member}};
    });
    EXPECT_EQ(rig.Wait(game.GetGuildJoinRequests("g1"))->total, 1);
    rig.Wait(game.PostApproveJoinRequest("g1", member));
    EXPECT_EQ(rig.Wait(game.GetGuildInfo("g1"))->member_count, 1) << "who is accepted has yet to buy a seat";
    rig.server.Between([&](localserver::World& world) { AddMember(world, *FindGuild(world, "g1"), member); });
    EXPECT_EQ(rig.Wait(game.GetGuildInfo("g1"))->member_count, 2);

    EXPECT_EQ(rig.Wait(game.PostDonateGuild("g1", "401002", 200))->extra_data.donate.trophy_amount, 2);
    auto fight = rig.Wait(game.GetGuildBosses("g1"))->guild_boss.at(0);
    auto run = rig.Wait(game.PostNewGuildBoss(fight.dungeon_id));
    rig.Wait(game.PostEndGameGuildBoss(run->id, 1000));
    EXPECT_EQ(rig.Wait(game.GetGuildBosses("g1"))->guild_boss.at(0).hp, fight.hp - 1000);

    rig.LogIn("member");
    EXPECT_EQ(rig.Info().user_guild_profile->guild_id, "g1");
    EXPECT_EQ(rig.Wait(game.GetUserGuildJoinRequestStatus("g1"))->state->status, "accepted");
}

TEST(LocalServer, TheArenaFindsAMatchAndItsServerReportsTheRanks) {
    ServerRig rig({.matchServerKey = "for rooms", .rooms = std::make_shared<StandInRooms>()});
    auto& game = *API::APIGame;
    auto& arena = *API::Arena;
    int player = rig.LogIn().id;
    int hero = rig.Wait(game.GetUserListHeroes(0, 1))->data.at(0)->id;
    int weapon = rig.Wait(game.GetUserListEquipment(0, 1))->data.at(0)->id;
    rig.Wait(arena.PostCreateTicket(hero, weapon));
    EXPECT_EQ(rig.Wait(arena.GetTicketData())->match->status, MatchStatus::PENDING);
    rig.PassTime(10s);
    auto ticket = rig.Wait(arena.GetTicketData());
    ASSERT_EQ(ticket->match->status, MatchStatus::CREATING_ROOM);

    std::string match = ticket->match->id;
    std::string key = "for rooms";
    std::string token = LoginSavedDataHerlper::GetSavedData().accessToken;
    EXPECT_EQ(rig.StatusOf(arena.GetMatchData(match, "guessed")), 401);
    EXPECT_EQ(rig.Wait(arena.GetMatchData(match, key)).players.size(), 6u) << "bots take the other seats";
    EXPECT_EQ(rig.Wait(arena.ValidateUser(token, match, key)).user_id, player);
    EXPECT_FALSE(rig.Wait(arena.ValidateUser("guessed", match, key)).valid);

    int gems = rig.Info().gem;
    auto results =
        engine::Json::Object({{"stats", engine::Json::From(std::vector{ArenaSoleGameUserResult{player, 1}})}});
    EXPECT_TRUE(rig.Wait(arena.DeleteMatch(match, key, results)));
    EXPECT_EQ(rig.Info().gem, gems + 30);
    EXPECT_FALSE(rig.Wait(arena.GetTicketData()));
}

TEST(LocalServer, HasThePagesThatHelpAPlayerWhoCantGoOn) {
    ServerRig rig;
    for (const std::string& url : {APIManager::Config().banAppealUrl, APIManager::Config().updateUrl}) {
        EXPECT_EQ(rig.Wait(engine::httpClient->Send({.url = url})).status, 200) << url;
    }
}

TEST(LocalServer, AMakerAccountIsMadeOnAPageAndPlaysOnEveryDevice) {
    ServerRig rig;
    auto& game = *API::APIGame;
    kovexID->Init();
    auto fillIn = [&](const std::string& fields) {
        return rig.Wait(engine::httpClient->Send({.method = "POST",
                                                  .url = rig.server.Url() + "sign-in",
                                                  .headers = {{"Content-Type", "application/x-www-form-urlencoded"}},
                                                  .body = fields}));
    };
    std::string fields = "email=mai%40orchard.vn&password=mangoes&type=REGISTER&redirect_uri=";
    for (const char* evil : {"http%3A%2F%2Fevil.example", "http%3A%2F%2Flocalhost%3A80%40evil.example%2F"}) {
        EXPECT_EQ(fillIn(fields + evil).status, 400) << "codes only go to the game";
    }
    engine::HttpResponse made = fillIn(fields + "nimbara%3A%2F%2Fcallback");
    ASSERT_EQ(made.status, 302);
    EXPECT_TRUE(made.headers.Find("Location")->starts_with("nimbara://callback?code="));

    EXPECT_THROW(rig.Wait(kovexID->LoginEmailPassword("mai@orchard.vn", "guessed")), std::exception);
    std::string token = rig.Wait(kovexID->LoginEmailPassword("mai@orchard.vn", "mangoes"))->access_token;
    EXPECT_EQ(kovexID->UserProfile()->email, "mai@orchard.vn");

    EXPECT_FALSE(rig.Wait(game.CheckLinkedKovexID(token)));
    EXPECT_EQ(rig.StatusOf(game.LoginByKovexID(token)), 404);
    rig.LogIn();
    EXPECT_TRUE(rig.Wait(game.LinkGuestByKovexID(token, "phone"))) << "the guest's account becomes the player's";
    EXPECT_EQ(rig.StatusOf(game.LoginByKovexID(token)), 200);

    rig.Wait(kovexID->Logout());
    EXPECT_EQ(rig.StatusOf(game.LoginByKovexID(token)), 401);
}

} // namespace
