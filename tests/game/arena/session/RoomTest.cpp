/*
 * Plays whole matches between a MatchServer and ScreenRig devices, joined by a MemoryNetwork,
 * while an HttpServer in the fixture acts as the backend. Open starts the server, Enter adds a
 * device that logs in with a token, and Run steps the server and then the devices. Answer serves
 * the server's requests and keeps them for counting, and NotingMatch writes joins, leaves and
 * commands into one string. Post and FindFirst act on the current app, so a test opens an
 * App::Scope to speak for another one. The last tests cover settings, arguments and the server
 * process without the fixture.
 */
#include "engine/core/Faults.h"
#include "engine/core/Scenes.h"
#include "engine/net/HttpServer.h"
#include "engine/network/MemoryNetwork.h"
#include "game/arena/core/ServiceLocator.h"
#include "game/arena/session/match/MatchRecords.h"
#include "game/arena/session/match/PlayersScoreData.h"
#include "game/arena/session/room/ArenaPlayerManager.h"
#include "game/arena/session/room/ArenaRoomController.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/LoginSavedData.h"
#include "game/core/GameSceneManager.h"
#include "game/flow/MatchServerProcess.h"
#include "game/session/APIData.h"
#include "game/session/ArenaViewModel.h"
#include "tests/TestFolder.h"
#include "tests/game/meta/LobbyRig.h"
#include "tests/game/ui/ScreenRig.h"

#include <csignal>
#include <fstream>

using namespace engine;
using game::MatchServer;
using game::MatchServerSettings;

namespace arena {
namespace {

/// A match that only takes notes, and lasts until it is stopped.
class NotingMatch final : public AGameController, public ArenaPlayerDelegate {
public:
    REFLECT(NotingMatch)
    std::string notes;
    bool isOver = false;

    // Stays pending until ForceStop sets isOver, so a match ends just when a test wants it. The
    // result holds one entry, for the first player in the data; the cast throws for data of
    // another type, and at(0) for a match without players.
    Task<std::shared_ptr<IGameResult>> StartGame(std::shared_ptr<IGameData> data) override {
        co_await Until([this] { return isOver; });
        auto result = std::make_shared<ArenaPvpGameResult>();
        result->stats.push_back({.user_id = dynamic_cast<ArenaSoleGameData&>(*data).players.at(0).user_id});
        co_return result;
    }
    void ForceStop() override { isOver = true; }
    // Becoming the Delegate is what brings the player's commands to this object. The owner's user
    // id must still be known here and in OnPlayerLeft, as both notes dereference it.
    void OnPlayerJoin(ArenaNetworkPlayer& player) override {
        notes += fmt::format("+{} ", *network->UserIdOf(player.Owner()));
        player.Delegate = this;
    }
    void OnPlayerLeft(ArenaNetworkPlayer& player) override {
        notes += fmt::format("-{} ", *network->UserIdOf(player.Owner()));
        player.Delegate = nullptr;
    }

    // Pressing and letting go arrive as the same command; isPressing alone tells them apart.
    void CommandCharacterMove(const MoveInputData& input, ConnectionId from) override {
        Note(input.isPressing ? "move" : "stand", input.inputDirection, from);
    }
    void CommandCharacterAttack(const AttackInputData& input, ConnectionId from) override {
        Note(fmt::format("attack{}", input.status), input.inputDirection, from);
    }
    void CommandCharacterCastSpell(const SpellInputData& input, ConnectionId from) override {
        Note(fmt::format("cast{}", input.spellIndex), input.inputDirection, from);
    }
    void CommandCharacterAimSpell(const SpellInputData& input, ConnectionId from) override {
        Note(fmt::format("aim{}", input.spellIndex), input.inputDirection, from);
    }

    int GetCurrentState() const override { return 0; }
    void AddEntityToManager(ArenaEntity&) override {}
    ArenaEntity* FindNearestEntity(const glm::vec3&, const EntityFilter&) const override { return nullptr; }
    std::vector<ArenaEntity*> FilterEntity(const EntityFilter&) const override { return {}; }

private:
    // One decimal hides the rounding of normalised sticks, so tests can compare whole strings:
    // user 7 moving by (0.5, 0) gives "7:move(0.5,0.0) ".
    void Note(const std::string& command, glm::vec2 direction, ConnectionId from) {
        notes += fmt::format("{}:{}({:.1f},{:.1f}) ", *network->UserIdOf(from), command, direction.x, direction.y);
    }
};

// Server and devices load this same scene. References go by object name, and "." means the object
// itself, so the room finds its authenticator and player manager beside it.
constexpr const char* roomScene = R"({"children": [
    {"name": "Entry", "ClientEntry": {"roomController": "Room"}},
    {"name": "Room", "DefaultRoomAuthenticator": {}, "ArenaPlayerManager": {},
     "PvpGameplayRoomController": {"roomAuthenticator": ".", "playerManager": ".", "gameController": "Match"}},
    {"name": "Match", "NotingMatch": {}}]})";

/// A match server, its backend and players' devices. The token "user7" is that of user 7, and "boom" breaks the
/// backend.
struct Room : testing::Test {
    using Device = ScreenRig;

    Room() {
        std::filesystem::create_directories(folder.path / "scenes");
        // The temporary stream closes at the end of the statement, so the scene is complete on
        // disk before an app loads it.
        std::ofstream(folder.path / "scenes/Gameplay_PvpArena.json") << roomScene;
    }
    // Takes the devices down newest first, the reverse of the order in which they became the
    // current app; std::list promises no order for its own destruction. The members are destroyed
    // after this, so server and wires are still there.
    ~Room() override {
        while (!devices.empty()) devices.pop_back();
    }

    // Works on whichever app is current, so it has to run once per app: the server calls it
    // through its prepare option, Enter for each device. Sharing the wires is what lets the apps
    // reach one another.
    void Prepare() {
        classes->Add<NotingMatch>();
        Assets::AddFolder(folder.path);
        network->Use(wires);
    }
    // emplace destroys an earlier server before it builds the next, so a test may open the room
    // again. The port must match the one that Enter puts into roomConnectData.
    void Open() {
        server.emplace(MatchServerSettings{"Match7", backend.Url(), "s3cret", {.port = 7770}},
                       MatchServer::Options{.virtualTime = true, .prepare = [this] { Prepare(); }});
    }
    /// The new device is the current app.
    Device& Enter(const std::string& token, double seconds = 0.5) {
        // A list keeps references to the earlier devices valid when more are added; tests hold on
        // to them across further calls of Enter.
        Device& device = devices.emplace_back();
        Prepare();
        game::APIManager::Data().tokenData.access_token = token;
        game::LoginSavedDataHerlper::SavedData({.accessToken = token, .refreshToken = token});
        game::APIManager::Data().ArenaViewModel->roomConnectData = {.port = 7770};
        Instantiate(Assets::Load<SceneObject>("Gameplay_PvpArena")->Children(), nullptr,
                    device.app.GetScenes().Active());
        Run(seconds);
        return device;
    }
    // Turns seconds into frames of 1/60 s: the default 0.3 gives 18, and 0 gives none. The server
    // goes first in each frame, and a test may run without one.
    void Run(double seconds = 0.3) {
        for (int frame = 0; frame < seconds * 60; ++frame) {
            if (server) server->RunFrame();
            for (Device& device : devices) device.app.GetLoop().RunFrame(1.0 / 60);
        }
    }
    // Dereferences whatever it finds, so the server must have loaded the room: call Run or Enter
    // after Open first.
    template <class T>
    T& OnServer() {
        return *server->GetApp().GetScenes().FindFirst<T>();
    }
    // Empties the notes as it reads them, so each check sees just what came since the last one.
    std::string TakeNotes() { return std::exchange(OnServer<NotingMatch>().notes, ""); }
    std::ptrdiff_t Asked(std::string_view pathEnd) const {
        return std::ranges::count_if(requests, [&](const HttpRequest& asked) { return asked.url.ends_with(pathEnd); });
    }

    // A token check cuts off the first four letters, so "user7" is answered with user_id 7, while
    // "forged" gets an empty object. Paths that don't end in "/valid" get the match with user 7 as
    // its one player.
    HttpServer::Answer Answer(const HttpRequest& request) {
        requests.push_back(request);
        auto header = [&](const char* name) { return request.headers.Find(name) ? *request.headers.Find(name) : ""; };
        std::string token = header("Authorization");
        // An empty brokenPath has to be ruled out first: every string starts with the empty one,
        // so all requests would fail.
        bool isBroken = token == "boom" || (!brokenPath.empty() && request.url.starts_with(brokenPath));
        if (isBroken || header("ZUMBO-GAME-API-KEY") != "s3cret") return {{.status = 500}};
        std::string data = R"({"id": "Match7", "players": [{"user_id": 7}]})";
        if (request.url.ends_with("/valid")) {
            data =
                token.starts_with("user") ? fmt::format(R"({{"valid": true, "user_id": {}}})", token.substr(4)) : "{}";
        }
        return {{.status = 200, .body = fmt::format(R"({{"status": true, "data": {}}})", data)}};
    }

    CaughtLog caught;
    TestFolder folder;
    std::vector<HttpRequest> requests;
    std::string brokenPath;
    // Declared after requests and brokenPath, which its handler uses, so that they exist before
    // the first request and outlast the last.
    HttpServer backend{[this](const HttpRequest& request) { return Answer(request); }};
    std::shared_ptr<MemoryNetwork> wires = std::make_shared<MemoryNetwork>();
    std::optional<MatchServer> server;
    std::list<Device> devices;
    FaultWatch faults;
};

void Press(UserInputType type, decltype(UserInputData::inputData) data = {}) {
    Post(NetworkEventID::UserActionInput, UserInputData{type, data});
}

TEST_F(Room, APlayersInputReachesTheMatchAsCommandsWithinAStick) {
    Open();
    Enter("user3");
    Device& device = Enter("user7");
    Press(UserInputType::PressingMovement, glm::vec2(0.5f, 0));
    Press(UserInputType::StopPressingMovement);
    // Aiming an attack sends no command, and neither does a release whose direction is not a
    // number; the one attack note comes from holding.
    Press(UserInputType::AimingAttack, glm::vec2(1, 0));
    Press(UserInputType::HoldingAttack, glm::vec2(0, 1));
    Press(UserInputType::ReleaseAttack, glm::vec2(NAN, 0));
    // Sticks longer than 1 are cut to unit length: 3e30 and 4e30 become 0.6 and 0.8, although
    // their squares overflow a float, and -50 becomes -1. The shorter 0.5 above passes unchanged.
    Press(UserInputType::AimingSpell, SpellInputData{1, {3e30f, 4e30f}});
    Press(UserInputType::ReleaseSpell, SpellInputData{2, {0, -50}});
    Run();
    EXPECT_EQ(TakeNotes(),
              "+3 +7 7:move(0.5,0.0) 7:stand(0.0,0.0) 7:attack1(0.0,1.0) 7:aim1(0.6,0.8) 7:cast2(0.0,-1.0) ");
    EXPECT_EQ(device.log.find("can't be called"), std::string::npos); // the other player's object stays silent
    for (const char* secret : {"user7", "s3cret"}) EXPECT_EQ(device.log.find(secret), std::string::npos) << secret;
    EXPECT_EQ(faults.Take(), "");
}

TEST_F(Room, ALateClientAsksForThePlayersAndGetsTheLivingOnes) {
    Open();
    Enter("user3");
    Enter("user5");
    devices.pop_back();
    Enter("user7");
    auto& onServer = OnServer<ArenaPlayerManager>();
    // The server still counts the one who left: 3, 5 and 7 make three entries, though 5 no longer
    // exists as a player. The late client is sent just the two who live.
    EXPECT_EQ(onServer.GetAllPlayers().size(), 3u);
    EXPECT_FALSE(onServer.CheckExistPlayer(5));

    auto& players = *FindFirst<ArenaPlayerManager>();
    // Joining alone tells the new client nothing of user 3; it learns of that player through
    // SyncData.
    EXPECT_FALSE(players.CheckExistPlayer(3));
    bool isSynced = false;
    players.SyncData(network->Self(), [&] { isSynced = true; });
    Run();
    EXPECT_TRUE(isSynced && players.CheckExistPlayer(3));
    EXPECT_EQ(players.GetAllPlayers().size(), 2u);
    EXPECT_EQ(players.GetPlayer(7)->PlayerID, 7);
}

TEST_F(Room, ASecondLoginTakesOverAndTheFirstDeviceIsSignedOut) {
    Open();
    Device& first = Enter("user7");
    Enter("user7", 2);
    Press(UserInputType::StopPressingMovement);
    Run();
    // The old connection leaves before the new one joins, and the input comes from the second
    // device, which is the current app.
    EXPECT_EQ(TakeNotes(), "+7 -7 +7 7:stand(0.0,0.0) ");

    // Login data and network state belong to an app, so the first device's must be current before
    // they are looked at.
    App::Scope scope(first.app);
    EXPECT_TRUE(first.play.IsShown("You account is logged in from another device"));
    EXPECT_EQ(game::APIManager::Data().tokenData.access_token, "");
    EXPECT_EQ(game::LoginSavedDataHerlper::GetSavedData().refreshToken, "");
    EXPECT_EQ(network->ClientState(), ConnectionState::Stopped);
}

TEST_F(Room, ADroppedPlayerComesBackAsOftenAsNeededUntilTheMatchIsOver) {
    Open();
    Device& device = Enter("user7");
    // Slower wires keep the reconnection going long enough for its popup to be seen after 0.3
    // seconds; one more second completes it.
    wires->delay = 0.2;
    // Four is also the number of failed attempts after which a client gives up. Drops that end in
    // a return must not use those up.
    for (int drop = 0; drop < 4; ++drop) {
        wires->Cut(network->Self());
        Run();
        EXPECT_TRUE(device.play.IsShown("ReconnectGamePopup"));
        Run(1);
        EXPECT_FALSE(device.play.IsShown("ReconnectGamePopup"));
    }
    EXPECT_EQ(TakeNotes(), "+7 -7 +7 -7 +7 -7 +7 -7 +7 ");

    // Once the client knows that the game has ended, a cut is final: it stops instead of trying
    // again.
    AGameController::Instance()->SetGameEnd();
    wires->Cut(network->Self());
    Run();
    EXPECT_EQ(network->ClientState(), ConnectionState::Stopped);
    EXPECT_EQ(TakeNotes(), "-7 ");
    EXPECT_FALSE(device.play.IsShown("ReconnectGamePopup"));
}

TEST_F(Room, WhoIsNotLetInGivesUpAfterFourAttempts) {
    Open();
    for (const char* token : {"forged", "boom"}) {
        // Makes the four attempts count per token. One token is answered without a user and the
        // other with status 500, and both must end alike.
        requests.clear();
        Device& device = Enter(token, 2);
        EXPECT_EQ(Asked("/v1/pvp/match/Match7/valid"), 4) << token;
        EXPECT_NE(device.log.find("Authenitcation failed."), std::string::npos);
        EXPECT_TRUE(device.play.IsShown("Failed To Connect Server!"));
    }
    EXPECT_EQ(TakeNotes(), "");
}

TEST_F(Room, ThePopupsLeadBackToTheLobbyAndToTheLogin) {
    LobbyRig game;
    // The lobby's app needs the room scene and the wires as well. No server is opened, so
    // connecting fails by itself, and the 22 seconds below outlast its four attempts.
    Prepare();
    auto enterArena = [&] {
        game.Wait(game::GameSceneManager::Instance().LoadSceneAsync(std::make_shared<game::SceneLoadParameters>(
            game::SceneLoadParameters{.SceneType = game::SceneNameType::Gameplay_PvpArena})));
    };
    enterArena();
    game.Run(22);
    game.play.Tap("\"OK\"");
    game.play.WaitFor("btnBattle");
    game.play.Run(1);

    enterArena();
    // The sign-out popup takes the other way out, to the login screen instead of the lobby.
    Start(ArenaNetworkPlayer::ShowMultipleLogin("Signed out"));
    game.play.Run(1);
    game.play.Tap("\"Ok\"");
    game.play.WaitFor("btnLoginAsGuest");
    EXPECT_EQ(network->ClientState(), ConnectionState::Stopped);
    EXPECT_EQ(faults.Take(), "");
}

TEST_F(Room, AServerThatNeverAnswersIsTriedFourTimes) {
    Device& device = Enter("user7", 0);
    // Nobody listens on the port. The popup comes between 19 and 21 seconds, which is about five
    // for each of the four attempts.
    device.Run(19);
    EXPECT_FALSE(device.play.IsShown("Failed To Connect Server!"));
    device.Run(2);
    EXPECT_TRUE(device.play.IsShown("Failed To Connect Server!"));
}

/// Takes as long as the test likes.
struct SlowValidator final : ITokenValidator, Watched {
    Task<AuthenticatorExecuteResult> ValidateToken(std::string token) override {
        // Leaves the check pending and keeps its Completion in order of arrival, so a test can
        // answer later and in whichever order it needs.
        return checks.emplace_back().Result();
    }
    std::vector<Completion<AuthenticatorExecuteResult>> checks;
};

TEST_F(Room, AConnectionThatGoesDuringItsCheckKicksNobody) {
    Open();
    Device& playing = Enter("user7");
    SlowValidator slow;
    OnServer<DefaultRoomAuthenticator>().TokenValidator = &slow;
    Enter("user7");
    network->Broadcast(ConnectionId::Server, TokenBroadcast{"user7"}); // a second one is ignored
    Run();
    devices.pop_back();
    Run();
    ASSERT_EQ(slow.checks.size(), 1u);
    {
        App::Scope scope(server->GetApp());
        // The answer is valid but its connection is gone. Were it treated as a second login, the
        // playing device would be thrown out and the notes would show "-7".
        slow.checks[0].Set(AuthenticatorExecuteResult{true, 7});
    }
    Run();
    EXPECT_EQ(TakeNotes(), "+7 ");

    App::Scope scope(playing.app);
    network->Broadcast(ConnectionId::Server, TokenBroadcast{"user7"}); // from an admitted one it ends the connection
    Run();
    EXPECT_EQ(TakeNotes(), "-7 ");
}

TEST_F(Room, AConnectionWhoseCheckTookTooLongKicksNoNewerOne) {
    Open();
    Run();
    SlowValidator slow;
    OnServer<DefaultRoomAuthenticator>().TokenValidator = &slow;
    for (int device = 0; device < 2; ++device) Enter("user7");
    // Answers the newer device first and the older one second. The late success belongs to a
    // connection that has been overtaken, so it must neither join nor push out the newer one.
    for (int check : {1, 0}) {
        App::Scope scope(server->GetApp());
        slow.checks.at(check).Set(AuthenticatorExecuteResult{true, 7});
    }
    Run();
    EXPECT_EQ(TakeNotes(), "+7 ");
    EXPECT_EQ(OnServer<ArenaPlayerManager>().GetPlayer(7)->PlayerID, 7);
    EXPECT_FALSE(devices.back().play.IsShown("You account is logged in from another device"));
}

TEST_F(Room, ThoseWhoWaitAreRefusedWhenTheRoomStops) {
    Open();
    Run();
    SlowValidator slow;
    OnServer<DefaultRoomAuthenticator>().TokenValidator = &slow;
    Device& device = Enter("user7");
    {
        App::Scope scope(server->GetApp());
        // The validator gives no answer in this test, so stopping the room is what has to refuse
        // the waiting device.
        OnServer<ArenaRoomController>().StopRoom();
    }
    Run();
    EXPECT_NE(device.log.find("Authenitcation failed."), std::string::npos);
}

TEST_F(Room, ItsScoresCountEndedConnectionsKillsAndFinishes) {
    Open();
    Run();
    App::Scope scope(server->GetApp());
    PlayersScoreData& scores = *ServiceLocator::GetService<PlayersScoreData>();
    scores.StartListening();
    using enum GameTrackingEvent;
    // One event a second: connecting at 1 and disconnecting at 3 gives the 2 seconds. The first
    // disconnect has no connection to end, and the last connection is still open, so neither adds
    // time.
    for (auto event : {PlayerDisconnect, PlayerConnect, PlayerKill, PlayerDisconnect, PlayerConnect, PlayerFinish}) {
        Post(event, 7);
        Run(1);
    }
    scores.StopListening();
    // Comes after StopListening, so the kills stay at 1.
    Post(PlayerKill, 7);
    const PlayerScoreInfo& score = scores.GetScoresData().find(7)->second;
    EXPECT_EQ(score.connectedTime, 2);
    EXPECT_EQ(score.kills, 1);
    EXPECT_EQ(scores.playerPositions, std::vector{7});
}

TEST_F(Room, ItReportsTheResultAndEndsFiveSecondsLater) {
    Open();
    Run();
    EXPECT_EQ(server->Address()->port, 7770);
    // The stop ends NotingMatch's wait, which yields the result to report. The server then stays
    // for five seconds: it still runs after 4.9 and has ended after 5.1.
    server->ForceStop();
    Run(4.9);
    EXPECT_EQ(requests.back().url, "/v1/pvp/end-match/Match7");
    EXPECT_TRUE(requests.back().body.starts_with(R"({"stats":[{"user_id":7,)")) << requests.back().body;
    EXPECT_FALSE(server->ExitCode());
    Run(0.2);
    EXPECT_EQ(server->ExitCode(), 0);
    EXPECT_EQ(Asked("end-match/Match7"), 1);
}

TEST_F(Room, ItOffersItsResultForAMinuteEvenWhenItIsToldToStop) {
    for (const bool backendReturns : {true, false}) {
        requests.clear();
        // Breaks the reporting alone; the match itself is read from another path and still loads.
        brokenPath = "/v1/pvp/end-match";
        Open();
        Run();
        server->ForceStop();
        Run(31);
        // Six attempts fall into the first 31 seconds and at most two into the next 34, so the
        // pauses grow. A backend that returns takes the seventh and the exit code is 0; otherwise
        // the eighth fails too and it is 1.
        EXPECT_EQ(Asked("end-match/Match7"), 6);
        EXPECT_FALSE(server->ExitCode());

        if (backendReturns) brokenPath.clear();
        Run(34);
        EXPECT_EQ(Asked("end-match/Match7"), backendReturns ? 7 : 8);
        EXPECT_EQ(server->ExitCode(), backendReturns ? 0 : 1);
    }
}

TEST_F(Room, AMatchThatCannotBeReadOrNeverEndsIsAFailure) {
    brokenPath = "/v1/pvp/match";
    Open();
    Run();
    EXPECT_EQ(server->ExitCode(), 1);

    brokenPath.clear();
    Open();
    Run();
    // Nobody stops this match, so it runs into the time limit. Its result is still reported once,
    // but the exit code stays 1 even though the backend accepts it.
    server->GetApp().GetLoop().Run(MatchServer::longestMatch, 10);
    Run(5.2);
    EXPECT_EQ(Asked("end-match/Match7"), 1);
    EXPECT_EQ(server->ExitCode(), 1);
}

TEST(RoomSettings, ComeFromTheEnvironmentAsTheyAre) {
    MatchServerSettings given{"Match7", "http://host:1/", "KeY", {.address = "0.0.0.0", .port = 31000}};
    // Compares the variables after a round trip. The key's mixed case shows that nothing is
    // lowered here, unlike on the command line.
    EXPECT_EQ(MatchServerSettings::From(given.ToVariables()).ToVariables(), given.ToVariables());
    const std::pair<const char*, const char*> mistakes[]{
        {"NIMBARA_SERVER_KEY", ""},       {"NIMBARA_BACKEND", "host"},    {"NIMBARA_LISTEN", "7770"},
        {"NIMBARA_LISTEN", "host:70000"}, {"NIMBARA_LISTEN", "host:77x"}, {"NIMBARA_CERTIFICATE", "without-key.pem"}};
    for (auto [name, value] : mistakes) {
        // Starts from valid variables each time, so just the one mistake can cause the throw, such
        // as port 70000, which is above 65535.
        auto variables = given.ToVariables();
        variables[name] = value;
        EXPECT_THROW(MatchServerSettings::From(variables), std::invalid_argument) << name << '=' << value;
    }
}

TEST(RoomSettings, CommandLineArgumentsAreLowered) {
    using Arguments = std::vector<std::string>;
    // A name followed by another name, or by nothing, gets an empty value, and "room" is skipped
    // as it belongs to no name.
    EXPECT_EQ(ArenaRoomController::GetCommandLineArgs(Arguments{"room", "-Port", "8A", "-batch", "-Key"}),
              (std::map<std::string, std::string>{{"-port", "8a"}, {"-batch", ""}, {"-key", ""}}));
    // Lowering turns both names into "-a", and a duplicate is an error.
    EXPECT_THROW(ArenaRoomController::GetCommandLineArgs(Arguments{"-a", "-A"}), std::invalid_argument);
}

TEST(RoomProcess, IsToldItsSettingsAndHeardWithoutWaiting) {
    TestFolder folder;
    // The script prints its first argument and the key where the fingerprint belongs, so one line
    // proves that both arrived. With exec, sleep takes the shell's place and receives the signal
    // itself.
    std::ofstream(folder.path / "room") << "#!/bin/sh\necho \"ready 4242 $1$NIMBARA_SERVER_KEY\"\nexec sleep 60\n";
    std::filesystem::permissions(folder.path / "room", std::filesystem::perms::owner_all);
    // Polls for about 20 seconds at most, then asks once more for the value to return, so poll
    // must give the same answer when repeated.
    auto await = [](auto poll) {
        for (int i = 0; i < 20'000 && !poll(); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(1));
        return poll();
    };
    game::MatchServerProcess room({.serverKey = "KeY"}, {.program = folder.path / "room"});
    ServerAddress address = await([&] { return room.Address(); }).value();
    EXPECT_EQ(address.port, 4242);
    EXPECT_EQ(address.fingerprint, "--match-serverKeY");
    EXPECT_FALSE(room.ExitCode());
    room.ForceStop();
    EXPECT_EQ(await([&] { return room.ExitCode(); }), 128 + SIGTERM);

    game::MatchServerProcess missing({}, {.program = folder.path / "none"});
    // A program that can't be started shows up as exit code 127, as in a shell, and not as an
    // exception.
    EXPECT_EQ(await([&] { return missing.ExitCode(); }), 127);
    EXPECT_FALSE(missing.Address());
}

} // namespace
} // namespace arena
