#pragma once
#include "engine/core/App.h"
#include "engine/core/Task.h"
#include "engine/network/Connection.h"

#include <functional>

namespace game {

/// What a match server is told. A process gets it in its environment, where other users can't read the key.
struct MatchServerSettings {
    std::string matchId;          // NIMBARA_MATCH
    std::string backendUrl;       // NIMBARA_BACKEND
    std::string serverKey;        // NIMBARA_SERVER_KEY
    engine::ListenOptions listen; // NIMBARA_LISTEN as "address:port", NIMBARA_CERTIFICATE, NIMBARA_PRIVATE_KEY

    using Variables = std::map<std::string, std::string>;
    /// Throws `std::invalid_argument`, which names the wrong variable.
    static MatchServerSettings From(const Variables& environment);
    Variables ToVariables() const;
};

/// One arena match in an app of its own. Whoever holds it runs its frames, on the thread that made it; the app that was
/// current stays so.
///
///     MatchServer room(settings, {.virtualTime = true, .prepare = [&] { network->Use(wires); }});
///     while (!room.ExitCode()) room.RunFrame();
class MatchServer {
public:
    static constexpr double longestMatch = 20 * 60; // seconds, after which it is stopped and counts as failed
    // Seconds from `ForceStop` until it ends, whatever is under way
    static constexpr double longestGoodbye = 8;
    static constexpr double longestReport = 80; // while the backend hasn't taken the result

    struct Options {
        bool virtualTime = false;
        std::function<void()> prepare; // runs in the room's app, before its scene is loaded
    };
    MatchServer(MatchServerSettings settings, Options options);
    ~MatchServer();

    /// Always 1/60 s: buffs and projectiles count whole milliseconds, so another frame length is another game.
    void RunFrame();
    /// Ends the match, reports what there is to report, and stops.
    void ForceStop();

    /// Once it listens.
    const std::optional<engine::ServerAddress>& Address() const { return address; }
    /// Once it has ended: 0 when the backend has the result, else 1.
    std::optional<int> ExitCode() const { return exitCode; }
    engine::App& GetApp() { return *app; }

private:
    class Course;

    std::unique_ptr<engine::App> app;
    std::unique_ptr<Course> course;
    std::optional<engine::ServerAddress> address;
    std::optional<int> exitCode;
};

/// `nimbara --match-server`: runs a `MatchServer` in real time and prints "ready PORT FINGERPRINT" once it listens.
/// SIGTERM and SIGINT mean `ForceStop`. Returns its exit code, or 2 for bad settings.
int RunMatchServer();

} // namespace game
