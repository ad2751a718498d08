#pragma once
#include "engine/core/Faults.h"
#include "engine/net/HttpServer.h"
#include "engine/network/MemoryNetwork.h"
#include "engine/network/Network.h"
#include "engine/play/Play.h"
#include "game/arena/session/match/ArenaPvpGameplayController.h"
#include "game/arena/session/match/MatchWindowData.h"
#include "game/flow/MatchServer.h"
#include "tests/CaughtLog.h"
#include "tests/TestFolder.h"

/// A real match: a match server with the scene that ships, a backend that knows its seats, and the devices of as many
/// players as have joined. The server's app is the current one; a client is read inside `On`.
///
///     MatchRig rig({.seats = {MatchRig::Human(7, "101001", "201001"), MatchRig::Bot(8)}});
///     MatchRig::Client& seven = rig.Join(7);
///     rig.RunUntilPlaying();
///     seven.Press(UserInputType::PressingMovement, glm::vec2(1, 0));
///     rig.Kill(8, 7);
///     rig.Run(2);
///     EXPECT_TRUE(seven.result->isWin);
class MatchRig : public CaughtLog {
public:
    using Seat = game::ArenaMatchPlayerData;
    /// Each with the weapon that it begins with.
    static constexpr std::pair<const char*, const char*> shippedHeroes[]{
        {"101001", "201001"}, {"101002", "201011"}, {"101003", "201011"}, {"102001", "201004"},
        {"103001", "201007"}, {"104001", "201005"}, {"105001", "201002"}};
    /// Named "Player 7", with 1000 HP, 100 ATK and a speed of 4. The dummy has no spells.
    static Seat Human(int userId, std::string hero = "dummy", std::string weapon = "bare_hands");
    static Seat Bot(int userId, std::string hero = "101001", std::string weapon = "201001");

    struct Options {
        std::vector<Seat> seats;
        /// Files beside those that ship, or in their place, by their path below `assets/`.
        std::map<std::string, std::string> files;
        std::function<void()> prepare; // runs in every app, before its scene is loaded
        std::uint64_t seed = 1;
        bool showsWindows = false; // on clients; the dummy has nothing for them to show
    };

    /// A player's device, with the overlay and the arena's scene. It begins behind the loading bar.
    class Client {
    public:
        engine::App app{{.virtualTime = true}};
        std::optional<engine::Play> play; // to look and tap, inside `On`; its waits would step this app alone

        template <class Action>
        auto On(Action action) {
            engine::App::Scope scope(app);
            return action();
        }
        /// Its mirror of a user's hero; null until it has synchronised.
        arena::ArenaHero* Hero(int userId);
        engine::ConnectionId Connection();
        /// As the controls post it.
        void Press(arena::UserInputType type, decltype(arena::UserInputData::inputData) data = {});
        /// Leaves for good.
        void Quit();

        /// What the match has asked of its windows since the last call: "StartGameWindow alive:3 kill:Ann>Bo ".
        std::string TakeNews() { return std::exchange(news, ""); }
        std::optional<arena::ArenaEndGameWindowData> result; // of the last request of the end window

        ~Client();

    private:
        friend class MatchRig;
        class Listener;
        explicit Client(engine::App& server);

        std::string news;
        std::unique_ptr<Listener> listener;
        engine::App::Scope backToServer;
    };

    /// Returns once the heroes stand on the map, or the room has failed.
    explicit MatchRig(Options options);
    ~MatchRig();

    /// Logs in with that user's token, and runs until it has joined.
    Client& Join(int userId);
    /// Steps the server, then each client, by 1/60 s.
    void Frame();
    void Run(double seconds);
    /// False when the time was up first.
    bool RunUntil(const std::function<bool()>& isDone, double seconds);
    /// Through the wait and the intro, until the clients have their controls.
    void RunUntilPlaying();
    /// Until the match server ends: its exit code, or none when the time was up first.
    std::optional<int> RunToTheEnd(double seconds = 20);

    arena::ArenaPvpGameplayController& Controller() const;
    arena::GameState State() const { return static_cast<arena::GameState>(Controller().GetCurrentState()); }
    arena::ArenaHero& Hero(int userId) const;
    /// Without an attacker, the zone deals it.
    void Hit(int userId, float damage, std::optional<int> attacker = {});
    void Kill(int userId, std::optional<int> killer = {}) { Hit(userId, 1e6f, killer); }

    // The backend. Touch these between frames only.
    std::vector<std::pair<int, int>> rankReports; // user and rank of every attempt, in the order of arrival
    std::vector<game::ArenaSoleGameUserResult> finalReport;
    std::atomic<int> checkedTokens = 0;
    /// May change the answer to a user's rank report, or stall it by game time.
    std::function<void(int userId, engine::HttpServer::Answer&)> onRankReport;

    TestFolder folder;
    std::shared_ptr<engine::MemoryNetwork> wires; // its delay and loss may be set at any time
    engine::FaultWatch faults;

protected:
    game::MatchServerSettings RoomSettings(std::uint16_t port) const;
    /// It connects in its next frame.
    Client& AddClient(int userId);
    void RunClientsFrame();

private:
    engine::HttpServer::Answer Answer(const engine::HttpRequest& request);
    void Prepare();

    Options options;
    engine::HttpServer backend;

public:
    game::MatchServer server;

private:
    engine::App::Scope onServer;
    std::vector<std::unique_ptr<Client>> clients;
};
