/*
 * Takes players through the local server's arena, from the ticket over the match and its room to
 * the refund or reward. LocalArena speaks for both sides: as the player it searches and polls, as
 * the room it reports with the match server's key, while StandInRooms takes the place of real
 * rooms. Most tests search, let five seconds pass so that the match closes, and then look at
 * seats, energy and plays. These belong to whoever logged in last, so a test logs in again to look
 * at somebody else.
 */
#include "game/backend/models/ArenaModels.h"
#include "localserver/Belongings.h"
#include "localserver/Leases.h"
#include "localserver/TokenHeroes.h"
#include "tests/localserver/StandInRooms.h"
#include "tests/localserver/WorldRig.h"

using namespace game;
using namespace localserver;
using namespace std::chrono_literals;
using engine::Json;

namespace {

struct LocalArena : testing::Test, WorldRig {
    LocalArena() : WorldRig({.isQuick = true, .rooms = std::make_shared<StandInRooms>()}) { LogIn(); }

    /// With the last hero of the roster.
    int Search() {
        const HeroDataModel hero = Roster(world, Player()).back();
        return DataOf(Post("v1/pvp/ticket", {{"hero_id", hero.id}, {"weapon_id", hero.equipped.at(0).id}}))["id"]
            .To<int>();
    }
    std::optional<ArenaMatchTicketData> Poll() {
        engine::HttpRequest request = Request("GET", "v1/pvp/ticket");
        // The address of the room is given back under the host name that the player used here.
        request.headers.Add("Host", "localhost:8137");
        const Json ticket = DataOf(Send(request));
        // Without a ticket the data is no object, and the result is empty.
        return ticket.IsObject() ? ticket.To<ArenaTicketData>().match : std::nullopt;
    }
    std::string FindMatch() {
        Search();
        // Five seconds end the wait for other players; the poll after them has to find the match.
        PassTime(5s);
        return Poll()->id;
    }
    Json AskAsRoom(const std::string& method, const std::string& path, Fields body = {}) {
        engine::HttpRequest request = Request(method, "v1/pvp/" + path, body);
        // The request also carries the token of whoever logged in last, and that is how the room's
        // question in Enter is about that player.
        request.headers.Add("ZUMBO-GAME-API-KEY", world.MatchServerKey());
        return DataOf(Send(request));
    }
    /// The room lets the player in.
    bool Enter(const std::string& match) { return AskAsRoom("GET", "match/" + match + "/valid")["valid"].To<bool>(); }
    /// The player's comes first.
    std::vector<ArenaMatchPlayerData> SeatsOf(const std::string& match) {
        auto seats = AskAsRoom("GET", "match/" + match).To<ArenaMatchData>().players;
        // Partitioning promises the player's seat at the front but no order among the others, so
        // tests should rely on the first seat alone.
        std::ranges::partition(seats, [&](const auto& seat) { return seat.user_id == playerId; });
        return seats;
    }
    int Energy() { return Owned(Player(), energyItem); }
    int Plays() { return DataOf(Get("v1/pvp/config"))["play_counts"].To<int>(); }

    // Tests set an address here to make a room listen and clear the map to make it die. The cast
    // holds because the constructor hands over StandInRooms.
    Rooms::Addresses& rooms = static_cast<StandInRooms&>(*world.Options().rooms).running;
};

TEST_F(LocalArena, ThoseWhoWaitTogetherShareARoomThatIsReadyOnceItListens) {
    Search();
    EXPECT_EQ(Poll()->player_count, 1);
    LogIn("friend");
    Search();
    EXPECT_EQ(Poll()->status, MatchStatus::PENDING);
    EXPECT_EQ(Poll()->player_count, 2);
    EXPECT_TRUE(rooms.empty());

    PassTime(5s);
    const std::string match = Poll()->id;
    EXPECT_EQ(Poll()->status, MatchStatus::CREATING_ROOM);
    // Calling at throws for an unknown match, so this line also proves that the room had been
    // asked for by now.
    rooms.at(match) = {.host = "0.0.0.0", .port = 4711, .fingerprint = "ab12"};
    LogIn();
    const ArenaTicketData ticket{.match = Poll()};
    ASSERT_TRUE(ticket.IsMatchHappening());
    const UDPPORT& port = ticket.match->extra_data.edgeap_data.ports.UDP_PORT;
    EXPECT_EQ(fmt::format("{} {} {}", port.link, port.external, port.fingerprint), "localhost:4711 4711 ab12");
    // Two players and four bots fill the six seats.
    EXPECT_EQ(std::ranges::count(SeatsOf(match), true, &ArenaMatchPlayerData::bot), 4);
    EXPECT_EQ(Energy(), 95);
}

TEST_F(LocalArena, ARoomThatDiesOrIsStoppedReturnsTheCostToThoseWithoutARank) {
    for (const std::string end : {"dies", "is stopped"}) {
        // The names contain the ending, so the second round starts with new accounts that still
        // have 100 energy.
        LogIn("one whose room " + end);
        Search();
        const int loser = playerId;
        LogIn("another whose room " + end);
        const std::string match = FindMatch();
        LogIn("one whose room " + end);
        Enter(match);
        LogIn("another whose room " + end);
        // One player now has a rank and the other has none, which decides below who gets the cost
        // back.
        AskAsRoom("PUT", fmt::format("match/{}/user-end-game/{}", match, loser), {{"rank", 6}});
        EXPECT_EQ(Energy(), 95);

        // The empty stats add no rank, so a stopped room has to end like one that died.
        if (end == "is stopped") AskAsRoom("POST", "end-match/" + match, {{"stats", Json::Array()}});
        rooms.clear();
        // This poll finds the room gone and returns the cost: 95 + 5 = 100 energy, and the play no
        // longer counts.
        EXPECT_FALSE(Poll()) << end;
        EXPECT_EQ(Energy(), 100) << end;
        EXPECT_EQ(Plays(), 0) << end;
        LogIn("one whose room " + end);
        EXPECT_EQ(Energy(), 95) << end;
        EXPECT_EQ(Plays(), 1) << end;
    }
}

TEST_F(LocalArena, WithdrawingIsFreeUntilTheRoomHasLetThePlayerInAndNobodyElseCanDoIt) {
    for (bool hasEntered : {false, true}) {
        const int ticket = Search();
        PassTime(5s);
        const std::string match = Poll()->id;
        if (hasEntered) Enter(match);
        // The stranger tries first, because the owner's success would leave no ticket to try for.
        for (auto [who, isOwner] : {std::pair{"stranger", false}, {"phone", true}}) {
            LogIn(who);
            const Answer answer = Send(Request("DELETE", fmt::format("v1/pvp/ticket/{}", ticket)));
            EXPECT_EQ(Json::Parse(answer.body)["status"].To<bool>(), isOwner);
        }
        // After entering, withdrawing still works but the 5 energy are spent, and the player may
        // come back into the match.
        EXPECT_EQ(Energy(), hasEntered ? 95 : 100);
        EXPECT_EQ(Enter(match), hasEntered);
    }
}

TEST_F(LocalArena, WhoGetsYesterdaysEntryBackHasNoMorePlaysToday) {
    const int ticket = Search();
    PassTime(5s);
    Poll();
    PassTime(24h);
    LogIn();
    Send(Request("DELETE", fmt::format("v1/pvp/ticket/{}", ticket)));
    // The new day has already set the count to 0. Giving back yesterday's entry must not lower it
    // to -1, which would be worth an extra play.
    EXPECT_EQ(Plays(), 0);
}

TEST_F(LocalArena, WhoNeverEnteredPaysNothingForAMatchThatOnlyTheFriendHad) {
    Search();
    const int absent = playerId;
    LogIn("friend");
    const std::string match = FindMatch();
    Enter(match);
    // The rank of the absent player is reported twice, here and by itself, as if he had played.
    // Having never entered, he still keeps his 100 energy.
    const Json ranks = Json::From(std::vector<ArenaSoleGameUserResult>{{playerId, 1}, {absent, 6}});
    AskAsRoom("PUT", fmt::format("match/{}/user-end-game/{}", match, absent), {{"rank", 6}});
    AskAsRoom("POST", "end-match/" + match, {{"stats", ranks}});
    EXPECT_EQ(Energy(), 95);
    LogIn();
    EXPECT_EQ(Energy(), 100);
    EXPECT_EQ(Plays(), 0);
}

TEST_F(LocalArena, APlayerWhoClosedTheGameWhileSearchingPaysForNoMatch) {
    Search();
    // A minute without a poll counts as having left, so the friend's match has one seat that is
    // not a bot's.
    PassTime(1min);
    LogIn("friend");
    EXPECT_EQ(std::ranges::count(SeatsOf(FindMatch()), false, &ArenaMatchPlayerData::bot), 1);
    LogIn();
    // The ticket itself is still there and waits for a match, unpaid.
    EXPECT_EQ(Poll()->status, MatchStatus::PENDING);
    EXPECT_EQ(Energy(), 100);
}

TEST_F(LocalArena, SeatsHaveRatesInPercentAndABonusForLevels) {
    const MatchPlayerHeroStatsData novice = SeatsOf(FindMatch()).at(0).hero.stats;
    EXPECT_FLOAT_EQ(novice.base.crit_damage, 160);
    EXPECT_FLOAT_EQ(novice.base.crit_rate, 12);
    EXPECT_FLOAT_EQ(novice.base.attack_speed, 1);
    EXPECT_LE(1.25f * novice.base.move_speed, 5); // the best passive fits under the arena's cap

    LogIn("veteran");
    // Search picks the last hero of the roster, so it is the last one that has to gain the levels.
    // They show in the bonus and leave the base as it was.
    ChangePlayer([](Account& player) { player.heroes.back().level = 8; });
    const MatchPlayerHeroStatsData veteran = SeatsOf(FindMatch()).at(0).hero.stats;
    EXPECT_EQ(veteran.base.hp, novice.base.hp);
    EXPECT_GT(veteran.bonus.hp, novice.bonus.hp);

    LogIn("smith");
    ChangePlayer([](Account& player) { player.equipment.back().level = 8; });
    EXPECT_GT(SeatsOf(FindMatch()).at(0).hero.stats.bonus.attack, novice.bonus.attack);

    constexpr int frogMitts = 221003;
    LogIn("owner of hasty gloves");
    ChangePlayer([this](Account& player) {
        Give(world, player, Thing{.id = frogMitts, .rarity = 2});
        // Give has put the gloves at the end of the equipment; the hero's id makes that hero wear
        // them.
        player.equipment.back().hero_id = player.heroes.back().id;
    });
    EXPECT_FLOAT_EQ(SeatsOf(FindMatch()).at(0).skill_haste, 1.5f);
}

TEST_F(LocalArena, ARentedHeroBringsItsTokenAndWeaponEvenWhenTheRentEnds) {
    const int owner = RivalsWithTokens(world).at(0);
    const HeroDataModel token = FindToken(world, TokenIdOfRival(owner)).value();
    // One day of rent that began a day ago less 2 seconds has 2 seconds left. The search starts
    // within them, and the 5 seconds that FindMatch lets pass outlast the rent.
    const std::int64_t start = World::Now() - day + 2;
    world.Transact([&] {
        world.Add(Lease{.id = 1, .user_id = owner, .hero_id = token.id, .renter = playerId, .days = 1, .start = start});
    });
    const ArenaMatchPlayerData seat = SeatsOf(FindMatch()).at(0);
    EXPECT_EQ(seat.hero.nft_id, token.nft_id);
    EXPECT_EQ(seat.hero.nft_rarity, token.nft_data->nft_rarity);
    EXPECT_EQ(seat.hero.passive_skill_ids, token.nft_data->passive_skill_ids);
    EXPECT_EQ(seat.weapon.ingame_id, std::to_string(token.equipped.at(0).equipment_id));
}

TEST_F(LocalArena, BotsPlayAllSevenHeroes) {
    std::set<std::string> heroes;
    // One player leaves five of the six seats to bots, so eight matches show 40 of them.
    for (int match = 0; match < 8; match++) {
        LogIn(fmt::format("player {}", match));
        for (const ArenaMatchPlayerData& seat : SeatsOf(FindMatch())) {
            if (seat.bot) heroes.insert(seat.hero.ingame_id);
        }
    }
    EXPECT_EQ(heroes.size(), 7u);
}

TEST_F(LocalArena, TheRewardIsListedOnceTheRankIsKnownAndEquipmentByItsRarity) {
    const std::string match = FindMatch();
    // Asks the server anew at each call, so the same line can be used before and after the rank is
    // known.
    auto reward = [&] { return DataOf(Get("v1/pvp/match/" + match + "/reward")).To<ArenaRewardData>().reward.reward; };
    EXPECT_TRUE(reward().empty());
    Enter(match);
    AskAsRoom("PUT", fmt::format("match/{}/user-end-game/{}", match, playerId), {{"rank", 1}});
    // Read after the rank is reported, since that is what adds the won piece to the end of the
    // equipment.
    const Equipment& won = Player().equipment.back();
    EXPECT_EQ(reward().back().id, std::to_string(won.ingame_id));
    // For equipment the amount tells the rarity and not a number of pieces: one piece of rarity 2
    // is listed as 2.
    EXPECT_EQ(reward().back().amount, 2);
    EXPECT_EQ(won.rarity, 2);
}

} // namespace
