#include "engine/assets/TemplateScenes.h"
#include "game/arena/entities/components/BushVisionHandler.h"
#include "game/arena/session/match/ArenaSoleTrackingService.h"
#include "game/core/events/EventManager.h"
#include "tests/game/arena/MatchRig.h"

#include <glm/geometric.hpp>
#include <gtest/gtest.h>

using namespace engine;

namespace arena {
namespace {

using Ranks = std::vector<std::pair<int, int>>; // user and rank
using enum UserInputType;

MatchRig::Options HumansOf(std::initializer_list<int> userIds) {
    MatchRig::Options options;
    for (int userId : userIds) options.seats.push_back(MatchRig::Human(userId));
    return options;
}

Ranks FinalRanks(const MatchRig& rig) {
    Ranks ranks;
    for (const auto& row : rig.finalReport) ranks.emplace_back(row.user_id, row.position);
    return ranks;
}

bool IsLoading(MatchRig::Client& client) {
    return client.On([&] { return client.play->IsShown("LoadingProcessBar"); });
}

TEST(Match, TwoHeroesWalkOnceTheIntroIsOver) {
    MatchRig rig(HumansOf({7, 3}));
    auto& seven = rig.Join(7);
    EXPECT_EQ(rig.State(), GameState::WaitForPlayer);
    EXPECT_TRUE(IsLoading(seven));
    auto& three = rig.Join(3);
    EXPECT_EQ(rig.State(), GameState::BeginPlay);
    const auto intro =
        three.On([] { return game::EventManager::GetData<ArenaStartGameWindowData>(ArenaActionPhase::StartGameData); });
    EXPECT_EQ(intro.remainCountdown, 6);
    EXPECT_EQ(intro.ownerPlayerId, 3);
    EXPECT_EQ(intro.gameData.userIds, (std::vector{7, 3}));

    const glm::vec3 start = rig.Hero(7).Position(), othersStart = rig.Hero(3).Position();
    seven.Press(PressingMovement, glm::vec2(1, 0)); // too early
    rig.RunUntilPlaying();
    EXPECT_EQ(rig.Hero(7).Position(), start);
    EXPECT_EQ(seven.TakeNews(), "StartGameWindow ActionPhaseWindow ");
    EXPECT_FALSE(IsLoading(seven));

    seven.Press(PressingMovement, glm::vec2(1, 0));
    three.Press(PressingMovement, glm::vec2(0, -1));
    rig.Run(0.25);
    seven.Press(StopPressingMovement);
    three.Quit(); // with the stick held
    rig.Run(0.5);
    EXPECT_NEAR(rig.Hero(7).Position().x - start.x, 1, 0.15);
    EXPECT_NEAR(seven.Hero(3)->Position().z - othersStart.z, -1, 0.15);
    EXPECT_EQ(rig.Hero(7).Owner(), seven.Connection());
    EXPECT_EQ(rig.Hero(3).Owner(), ConnectionId::None);
    EXPECT_EQ(rig.faults.Take() + rig.Mistakes(), "");
}

TEST(Match, ItWaitsTenSecondsForItsHumansAndCatchesUpWhoIsLate) {
    MatchRig rig(HumansOf({7, 3}));
    rig.Run(9.9);
    EXPECT_EQ(rig.State(), GameState::WaitForPlayer);
    rig.Run(1.6);
    auto& late = rig.Join(7);
    EXPECT_EQ(late.TakeNews(), "alive:2 StartGameWindow ");
    const auto intro =
        late.On([] { return game::EventManager::GetData<ArenaStartGameWindowData>(ArenaActionPhase::StartGameData); });
    EXPECT_NEAR(intro.remainCountdown, 4.2, 0.2);

    rig.Run(4.1); // the countdown has ended, and play is about to begin
    rig.server.ForceStop();
    rig.Run(1);
    EXPECT_EQ(rig.State(), GameState::FailedEnded);
    EXPECT_EQ(late.TakeNews(), "");
    EXPECT_EQ(rig.RunToTheEnd(), 0);
}

TEST(Match, ASeatDecidesItsHerosNumbersAndSkin) {
    MatchRig::Options options = HumansOf({7, 3});
    options.seats[0].hero_skin = options.seats[1].hero_skin = 1;
    options.seats[1].name = "";
    options.seats[1].hero.nft_id = 55;
    options.seats[1].hero.stats.base.crit_rate = 5;
    options.seats[1].hero.stats.bonus = {.hp = 200, .evade_rate = 20, .crit_rate = 10, .attack_speed = 20};
    options.seats[1].skill_haste = 20;
    MatchRig rig(options);
    EXPECT_EQ(rig.Hero(7).SelectedSkinId(), 1);
    EXPECT_EQ(rig.Hero(3).SelectedSkinId(), 2);
    EXPECT_EQ(rig.Hero(3).Name(), "User 3");
    EXPECT_EQ(rig.Hero(3).GetCurrentHp(), 1200);
    using enum CharacterStatType;
    for (auto [stat, total] : {std::pair{EvadeRate, 0.2},
                               {CritRate, 0.15},
                               {AtkSpeed, 1.2},
                               {CritDmgRate, 1.5},
                               {SkillCdRate, 1.25},
                               {TurnSpeed, 18}})
        EXPECT_NEAR(rig.Hero(3).Stats().GetStatTotal(stat), total, 1e-5) << EnumName(stat);
}

TEST(Match, SeatsThatCannotBePlayedFailTheRoom) {
    for (const MatchRig::Seat& bad : {MatchRig::Human(7), MatchRig::Human(3, "nobody")}) {
        MatchRig rig({.seats = {MatchRig::Human(7), bad}});
        EXPECT_EQ(rig.RunToTheEnd(), 1);
    }
}

TEST(Match, PlayersAreRankedAsTheyFallAndTheLastOneWins) {
    MatchRig rig(HumansOf({3, 5, 7, 9}));
    auto &first = rig.Join(7), &winner = rig.Join(5);
    rig.RunUntilPlaying();
    first.TakeNews(), winner.TakeNews();

    rig.Hero(9).BushVision()->EnterBush();
    rig.Kill(7, 9);
    rig.Run(1.4);
    EXPECT_EQ(first.TakeNews(), "kill:Player 9>me alive:3 out ");
    rig.Run(0.6);
    EXPECT_EQ(first.TakeNews(), "watch:Player 9 ");
    rig.Hit(3, 10, 5);
    rig.Run(3);
    EXPECT_FALSE(first.Hero(9)->IsShowBushGraphic()); // a spectator sees whom it watches
    EXPECT_TRUE(winner.Hero(9)->IsShowBushGraphic());
    rig.Kill(3); // by the zone, but 5 has earned it
    rig.Run(0.5);
    EXPECT_EQ(winner.TakeNews(), "kill:Player 9>Player 7 alive:3 kill:me>Player 3 alive:2 ");

    rig.Hit(9, 10, 5);
    rig.Run(4);
    rig.Kill(9); // too late for 5
    rig.Run(3);
    EXPECT_EQ(winner.TakeNews(), "alive:1 alive:1 out EndGameWindow EndGameWindow ");
    EXPECT_TRUE(winner.result->isWin);
    EXPECT_EQ(winner.result->matchId, "Match7");
    EXPECT_EQ(first.result->position, 4);
    EXPECT_FALSE(first.result->isWin);
    EXPECT_EQ(winner.On([] { return network->ClientState(); }), ConnectionState::Stopped);

    rig.Kill(5, 9); // after the decision
    rig.Run(6.9);
    EXPECT_EQ(rig.State(), GameState::Playing);
    EXPECT_EQ(rig.RunToTheEnd(5.5), 0);
    std::ranges::sort(rig.rankReports, {}, &Ranks::value_type::second);
    EXPECT_EQ(rig.rankReports, (Ranks{{5, 1}, {9, 2}, {3, 3}, {7, 4}}));
    EXPECT_EQ(FinalRanks(rig), rig.rankReports);
    EXPECT_EQ(rig.finalReport[0].kills, 1);
    EXPECT_EQ(rig.finalReport[1].kills, 1);
    EXPECT_EQ(rig.faults.Take() + rig.Mistakes(), "");
}

TEST(Match, SlowAndRefusedReportsKeepNobodyFromTheirResult) {
    MatchRig rig(HumansOf({1, 2, 3, 4}));
    auto& runnerUp = rig.Join(2);
    rig.onRankReport = [](int userId, HttpServer::Answer& answer) {
        if (userId == 4) answer.stall = 2;
        if (userId == 3) answer.status = 500;
        if (userId == 2) answer.stall = 8;
    };
    rig.RunUntilPlaying();
    runnerUp.TakeNews();
    rig.Kill(4);
    rig.Kill(3);
    rig.Run(3);
    EXPECT_LT(std::ranges::count(rig.rankReports, std::pair{3, 3}), 8) << "a backend that restarts needs a moment";
    rig.Run(3);
    EXPECT_EQ(runnerUp.TakeNews(), "alive:2 alive:2 ");
    EXPECT_EQ(std::ranges::count(rig.rankReports, std::pair{3, 3}), 10);

    rig.Kill(2);
    rig.Run(4.9);
    EXPECT_EQ(runnerUp.TakeNews(), "");
    rig.Run(2);
    ASSERT_TRUE(runnerUp.result);
    EXPECT_EQ(runnerUp.result->position, 2);
    EXPECT_EQ(rig.RunToTheEnd(8.5), 0);
}

TEST(Match, ALoneSeatEndsWithItsDeath) {
    MatchRig rig(HumansOf({7}));
    rig.RunUntilPlaying();
    rig.Kill(7);
    EXPECT_EQ(rig.RunToTheEnd(), 0);
    EXPECT_EQ(FinalRanks(rig), (Ranks{{7, 1}}));
}

TEST(Match, AForcedStopMakesNoWinnerOfTheLastOneOut) {
    MatchRig rig(HumansOf({1, 2, 3}));
    rig.RunUntilPlaying();
    rig.Kill(2);
    rig.server.ForceStop();
    EXPECT_EQ(rig.RunToTheEnd(), 0);
    EXPECT_EQ(FinalRanks(rig), (Ranks{{2, 3}}));
}

TEST(Match, WhoComesWhenAlreadyOutWatchesOrGetsTheResult) {
    MatchRig rig(HumansOf({1, 2, 3, 4}));
    rig.RunUntilPlaying();
    auto& watched = rig.Join(2);
    rig.Kill(1);
    auto& spectator = rig.Join(1);
    rig.Run(1.7);
    EXPECT_EQ(spectator.TakeNews(), "alive:3 ActionPhaseWindow out watch:Player 2 ");
    EXPECT_FALSE(IsLoading(spectator));
    EXPECT_TRUE(watched.TakeNews().ends_with("spectators:1 "));
    rig.Kill(2, 4);
    rig.Run(2);
    EXPECT_EQ(spectator.TakeNews(), "kill:Player 4>Player 2 alive:2 watch:Player 4 ");
    spectator.On([] { Post(PvpGameplayEventID::ForceShowResult); });
    EXPECT_EQ(spectator.result->position, 4);

    rig.Kill(3);
    rig.Run(1);
    auto& winner = rig.Join(4);
    EXPECT_EQ(rig.RunToTheEnd(), 0);
    ASSERT_TRUE(winner.result);
    EXPECT_EQ(winner.result->position, 1);
    EXPECT_FALSE(IsLoading(winner));
    EXPECT_EQ(winner.On([] { return network->ClientState(); }), ConnectionState::Stopped);
}

TEST(Match, WhoIsBackJustAsItIsDecidedSeesTheTrueRank) {
    /// Decides the match as soon as somebody connects.
    struct LastBlow : Watched {
        MatchRig& rig;
        explicit LastBlow(MatchRig& rig) : rig(rig) {
            Listen(GameTrackingEvent::PlayerConnect, this, &LastBlow::OnConnect);
        }
        void OnConnect(int) { rig.Kill(3); }
    };
    for (const auto& [userId, rank] : Ranks{{1, 4}, {3, 2}, {4, 1}}) {
        MatchRig rig(HumansOf({1, 2, 3, 4}));
        rig.wires->delay = 0.1;
        rig.RunUntilPlaying();
        rig.Kill(1);
        rig.Kill(2);
        LastBlow lastBlow(rig);
        auto& back = rig.Join(userId);
        rig.Run(1);
        ASSERT_TRUE(back.result);
        EXPECT_EQ(back.result->position, rank);
        EXPECT_EQ(back.result->isWin, rank == 1);
        EXPECT_FALSE(IsLoading(back));
    }
}

TEST(Match, WhoIsOnlyLetInAfterTheEndGetsTheResultOrTheLobby) {
    MatchRig::Options options = HumansOf({1, 2, 3});
    options.files["scenes/MainMenu.json"] = R"({"children": [{"name": "TheLobby"}]})";
    options.prepare = [] { App::Current().GetScenes().SetSource(std::make_unique<TemplateScenes>()); };
    MatchRig rig(options);
    auto& winner = rig.Join(1);
    rig.RunUntilPlaying();
    rig.Kill(2);
    rig.Kill(3);
    auto cutUntilTheEnd = [&] {
        rig.wires->Cut(winner.Connection());
        return rig.State() == GameState::SuccessfulEnded;
    };
    ASSERT_TRUE(rig.RunUntil(cutUntilTheEnd, 11));
    EXPECT_FALSE(winner.result);
    auto& stranger = rig.Join(2);
    EXPECT_EQ(rig.RunToTheEnd(), 0);
    ASSERT_TRUE(winner.result);
    EXPECT_EQ(winner.result->position, 1);
    EXPECT_EQ(stranger.On([] { return App::Current().GetScenes().Active().Name(); }), "MainMenu");
}

TEST(Match, WhoIsLetInBeforeTheEndAndReadyAfterItSeesTheResult) {
    MatchRig rig(HumansOf({1, 2}));
    rig.RunUntilPlaying();
    rig.Kill(2);
    rig.Run(9.1);
    rig.wires->delay = 0.2;
    auto& winner = rig.Join(1);
    rig.Run(1);
    ASSERT_TRUE(winner.result);
    EXPECT_EQ(winner.result->position, 1);
    EXPECT_FALSE(IsLoading(winner));
}

TEST(Match, AllEndWithTheSameRanksOnABadLine) {
    MatchRig rig(HumansOf({1, 2, 3, 4}));
    rig.wires->delay = 0.05;
    rig.wires->loss = 0.05;
    auto &steady = rig.Join(1), &dropped = rig.Join(2), &kicked = rig.Join(3);
    rig.RunUntilPlaying();
    auto& late = rig.Join(4);
    rig.wires->Cut(dropped.Connection());
    auto& twice = rig.Join(3);
    rig.Run(2);
    EXPECT_TRUE(kicked.On([&] { return kicked.play->IsShown("You account is logged in from another device"); }));

    const std::map<int, MatchRig::Client*> players{{1, &steady}, {2, &dropped}, {3, &twice}, {4, &late}};
    std::map<int, glm::vec3> starts;
    for (const auto& [userId, client] : players) {
        starts[userId] = rig.Hero(userId).Position();
        client->Press(PressingMovement, -glm::normalize(glm::vec2(starts[userId].x, starts[userId].z)));
    }
    rig.Run(0.7);
    for (const auto& [userId, client] : players) client->Press(StopPressingMovement);
    rig.Run(1);
    for (const auto& [userId, client] : players) {
        EXPECT_GT(glm::distance(rig.Hero(userId).Position(), starts[userId]), 0.5f) << userId;
        for (const auto& [seen, unused] : players)
            EXPECT_LT(glm::distance(client->Hero(seen)->Position(), rig.Hero(seen).Position()), 0.02f) << userId;
    }

    for (int victim : {3, 1, 4}) {
        rig.Kill(victim, 2);
        rig.Run(2);
    }
    EXPECT_EQ(rig.RunToTheEnd(), 0);
    EXPECT_EQ(FinalRanks(rig), (Ranks{{2, 1}, {4, 2}, {1, 3}, {3, 4}}));
    for (auto [userId, rank] : FinalRanks(rig)) {
        ASSERT_TRUE(players.at(userId)->result) << userId;
        EXPECT_EQ(players.at(userId)->result->position, rank);
        EXPECT_EQ(std::ranges::count(rig.rankReports, std::pair{userId, rank}), 1);
    }
    EXPECT_FALSE(kicked.result);
    EXPECT_EQ(rig.faults.Take(), "");
}

TEST(Match, TheTrackingServiceClosesOpenConnectionsOnly) {
    MatchRig rig(HumansOf({1, 2, 3}));
    ArenaSoleTrackingService tracking;
    using enum GameTrackingEvent;
    for (int userId : {1, 2}) tracking.Track(PlayerConnect, userId);
    tracking.Track(PowerUpCollect, &rig.Hero(3));
    tracking.Track(PlayerDisconnect, 9);
    tracking.Track(NetworkEventID::NetworkPlayerDisconnect, 9); // has the number of a connect
    rig.Run(1);
    tracking.Track(PlayerDisconnect, 1);
    rig.Run(2);
    tracking.StopTracking();
    tracking.Track(PlayerConnect, 9);

    std::string records;
    for (const auto& [userId, record] : tracking.GetTrackData())
        records += fmt::format("{}:{}s,{} ", userId, record.connectedTime, record.powerUpAmount);
    EXPECT_EQ(records, "1:1s,0 2:3s,0 3:0s,1 ");
}

// The wire

template <class Record>
std::string BytesOf(const Record& record) {
    WireWriter writer;
    writer.Write(record);
    return writer.bytes;
}

ArenaSoleGameplayData SetUpOfTwo() {
    ArenaSoleGameplayData setUp{.gameId = "Match7", .userIds = {7, -3}};
    setUp.players[7] = {.name = std::string(200, 'a'), .hero = {.nft_id = 55, .passive_skill_ids = {1, 2}}};
    setUp.players[-3] = {.hero = MatchRig::Human(3).hero, .weapon = {9, "201001"}, .isBot = true, .skinId = 1};
    return setUp;
}

TEST(MatchWire, TheSetUpReadsBackAsItWasWritten) {
    ArenaSoleGameplayData setUp = SetUpOfTwo();
    for (const auto& rewards : {setUp.bettingRewards, {std::vector<float>{}}, {std::vector{2.5f, 1.0f}}}) {
        setUp.bettingRewards = rewards;
        EXPECT_EQ(ToJson(WireReader(BytesOf(setUp)).Read<ArenaSoleGameplayData>()), ToJson(setUp));
    }
}

TEST(MatchWire, TheSetUpIsAnObjectGraphOfListedClassesOnly) {
    using namespace std::string_literals;
    const std::string empty = "\0\1\0\0\0\xFF\xFF\xFF\xFF\1\0\0\0\0\0\0\0" // the header; the root is object 1
                              "\x0C\2\0\0\0\x0DNimbara.Arena"
                              "\5\1\0\0\0\x2F"
                              "ArenaMode.SolePvpGameplay.ArenaSoleGameplayData\4\0\0\0"
                              "\6gameId\x0E"
                              "bettingRewards\7userIds\7players\1\7\7\5\x0B\x08\2\0\0\0"
                              "\6\3\0\0\0\1M\x0A\x09\4\0\0\0\x09\5\0\0\0" // its four members
                              "\x0F\4\0\0\0\0\0\0\0\x08\x10\5\0\0\0\0\0\0\0\x0B"s;
    EXPECT_EQ(WireReader(BytesOf(ArenaSoleGameplayData{.gameId = "M"})).Text(), empty);

    const std::string stream(WireReader(BytesOf(SetUpOfTwo())).Text());
    auto isRefused = [](const std::string& changed) {
        try {
            WireReader(BytesOf(changed)).Read<ArenaSoleGameplayData>();
            return false;
        } catch (const BadMessage&) {
            return true;
        }
    };
    EXPECT_TRUE(isRefused(std::string(stream).replace(stream.rfind("WeaponData"), 6, "Deadly")));
    for (std::size_t at = 0; at < stream.size(); at += 3) {
        EXPECT_TRUE(isRefused(stream.substr(0, at))) << at;
        EXPECT_NO_THROW(isRefused(std::string(stream).replace(at, 1, 1, '\x7F'))) << at;
    }
}

TEST(MatchWire, AShortSetUpCannotAskForMuchMemory) {
    using namespace std::string_literals;
    ArenaSoleGameplayData setUp;
    setUp.players[0] = {.name = std::string(10'000, 'a')};
    std::string stream(WireReader(BytesOf(setUp)).Text());
    // An entry has a key and a reference. All the others lead to the same player.
    const std::size_t entry = stream.find("\2\0\0\0\x08\x08"s) + 4;
    constexpr std::size_t entrySize = 11, keyAt = 2;
    constexpr std::int32_t players = 20'000, elements = 2 * players;
    std::string others;
    for (std::int32_t key = 1; key < players; ++key) {
        std::string other = stream.substr(entry, entrySize);
        std::memcpy(other.data() + keyAt, &key, sizeof key);
        others += other;
    }
    stream.insert(entry + entrySize, others);
    std::memcpy(stream.data() + entry - sizeof elements, &elements, sizeof elements);
    EXPECT_THROW(WireReader(BytesOf(stream)).Read<ArenaSoleGameplayData>(), BadMessage);
}

TEST(MatchWire, TheSnapshotHasMillisecondsAndAStampThatIsADouble) {
    using namespace std::string_literals;
    const std::string bytes = BytesOf(GameControllerSyncData{4, 5.5004f, 2, 3, 0, {1, 2}});
    EXPECT_EQ(bytes, "\x08\xF8\x55\0\0\0\0\0\0\0\x40\x06\0\x04\x02\x04"s);
    const auto read = WireReader(bytes.substr(0, 13) + "\x01").Read<GameControllerSyncData>();
    EXPECT_EQ(read.currentStartCountdown, 5.5f);
    EXPECT_EQ(read.serverSyncTime, 2);
    EXPECT_TRUE(read.finishedPlayers.empty());
}

} // namespace
} // namespace arena
