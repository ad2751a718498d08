/*
 * Hosts one arena match as a server app of its own. The settings come from environment variables,
 * are checked before anything starts, and go to a `Course`, whose task loads the arena scene,
 * starts the room and waits for its report. The owner drives it all through `RunFrame`, which
 * makes the room's app current, steps its loop and then asks the course whether it has ended. A
 * stop travels from the signal handler through a flag to the frame loop, and from there through
 * the course to the room. Once there is an exit code, no further frame runs.
 */
#include "game/flow/MatchServer.h"

#include "engine/assets/Classes.h"
#include "engine/assets/TemplateScenes.h"
#include "engine/core/Loop.h"
#include "engine/core/Time.h"
#include "engine/net/HttpClient.h"
#include "engine/play/ProgramLog.h"
#include "game/arena/session/room/ArenaRoomController.h"
#include "game/backend/core/APIManager.h"
#include "game/core/SceneNameType.h"
#include "game/flow/GameClasses.h"

#include <charconv>
#include <csignal>
#include <thread>
#include <unistd.h>

using namespace engine;

namespace game {
namespace {

// A signal handler may do very little, so it just sets this flag, and the frame loop acts on it
// between two frames.
volatile std::sig_atomic_t wasAskedToStop = false;

// Splits each entry at its first '=', so a value may contain more of them. If a name occurs twice,
// the first entry stays, because `emplace` doesn't overwrite.
MatchServerSettings::Variables ProcessEnvironment() {
    MatchServerSettings::Variables variables;
    for (char** entry = environ; *entry; ++entry) {
        std::string_view line = *entry;
        if (std::size_t equals = line.find('='); equals != line.npos) {
            variables.emplace(line.substr(0, equals), line.substr(equals + 1));
        }
    }
    return variables;
}

// Splits at the last colon, so an address with colons of its own stays whole: "::1:7770" gives
// "::1" and 7770. An empty address, an empty port and a port too large for its type all end in the
// exception.
void ReadListenAddress(const std::string& text, ListenOptions& listen) {
    std::size_t colon = text.rfind(':');
    if (colon != text.npos && colon > 0) {
        listen.address = text.substr(0, colon);
        auto [end, error] = std::from_chars(text.data() + colon + 1, text.data() + text.size(), listen.port);
        // `from_chars` stops without an error at the first character that is no digit, so without
        // the check of `end`, "7770x" would pass as 7770.
        if (error == std::errc() && end == text.data() + text.size()) return;
    }
    throw std::invalid_argument("NIMBARA_LISTEN must be an address and a port, such as 0.0.0.0:7770");
}

int RunInFixedFrames(MatchServer& room) {
    using Clock = std::chrono::steady_clock;
    constexpr std::chrono::nanoseconds frameLength(static_cast<std::int64_t>(1e9 / Network::frameRate));
    constexpr std::chrono::milliseconds longestCatchUp(250); // after a longer stall, the lost time stays lost
    bool hasSaidReady = false;
    for (Clock::time_point due = Clock::now(); !room.ExitCode();) {
        // Called again in each frame after the signal, which is harmless: the course heeds the
        // first call and ignores the rest.
        if (wasAskedToStop) room.ForceStop();
        room.RunFrame();
        if (room.Address() && !std::exchange(hasSaidReady, true)) {
            std::printf("ready %d %s\n", room.Address()->port, room.Address()->fingerprint.c_str());
            // Output into a pipe is buffered, so without this the reader could wait for the line
            // indefinitely.
            std::fflush(stdout);
        }
        // The next frame is due one length after the last one was due, not after now, so short
        // delays are made up by frames without sleep. After a stall of 1 s, `due` is set to 250 ms
        // ago, and about 15 frames follow at once.
        due = std::max(due + frameLength, Clock::now() - longestCatchUp);
        std::this_thread::sleep_until(due);
    }
    return *room.ExitCode();
}

} // namespace

MatchServerSettings MatchServerSettings::From(const Variables& environment) {
    // A variable that is empty counts as one that isn't set, which lets `ToVariables` write out a
    // missing certificate as an empty text.
    auto optional = [&](const std::string& name) { return environment.contains(name) ? environment.at(name) : ""; };
    auto required = [&](const std::string& name) {
        if (optional(name).empty()) throw std::invalid_argument(name + " is not set");
        return optional(name);
    };
    MatchServerSettings settings{.matchId = required("NIMBARA_MATCH"),
                                 .backendUrl = required("NIMBARA_BACKEND"),
                                 .serverKey = required("NIMBARA_SERVER_KEY"),
                                 .listen = {.certificateFile = optional("NIMBARA_CERTIFICATE"),
                                            .privateKeyFile = optional("NIMBARA_PRIVATE_KEY")}};
    ReadListenAddress(required("NIMBARA_LISTEN"), settings.listen);
    if (OriginOf(settings.backendUrl).empty()) throw std::invalid_argument("NIMBARA_BACKEND is no web address");
    // True when just one of the two is given; both or neither will do.
    if (settings.listen.certificateFile.empty() != settings.listen.privateKeyFile.empty()) {
        throw std::invalid_argument("NIMBARA_CERTIFICATE and NIMBARA_PRIVATE_KEY go together");
    }
    return settings;
}

MatchServerSettings::Variables MatchServerSettings::ToVariables() const {
    return {{"NIMBARA_MATCH", matchId},
            {"NIMBARA_BACKEND", backendUrl},
            {"NIMBARA_SERVER_KEY", serverKey},
            {"NIMBARA_LISTEN", fmt::format("{}:{}", listen.address, listen.port)},
            {"NIMBARA_CERTIFICATE", listen.certificateFile},
            {"NIMBARA_PRIVATE_KEY", listen.privateKeyFile}};
}

/// From the loading of the scene to the last report.
class MatchServer::Course : public Watched {
public:
    explicit Course(MatchServerSettings settings) : isReported(Run(std::move(settings))) {}

    // Keeps the time of the first call, so repeated calls can't prolong the wait in `CheckEnd`.
    // Before the scene is loaded there is no room to tell; `Run` then finds `stoppedAt` set and
    // doesn't start one.
    void ForceStop() {
        if (stoppedAt) return;
        stoppedAt = Time::UnscaledNow();
        if (room) room->ForceStop();
    }

    // Gives nothing while work is under way, then the exit code. A match stopped at 100 s gets
    // until 108 s, or until 180 s as long as its report is running. An overlong match is marked as
    // failed before it is stopped, so it yields 1 even if the report succeeds.
    std::optional<int> CheckEnd() {
        bool isOverdue = Time::UnscaledNow() > longestMatch;
        if (isOverdue && !stoppedAt) {
            Log::Error("The match takes too long");
            hasFailed = true;
            ForceStop();
        }
        bool isBusy = isReported.IsRunning() || httpClient->IsBusy() || network->IsClosing();
        bool isReporting = room && room->Report().IsRunning();
        double patience = isReporting ? longestReport : longestGoodbye;
        bool mustEnd = stoppedAt && Time::UnscaledNow() - *stoppedAt > patience;
        if (isBusy && !mustEnd) return std::nullopt;
        return !hasFailed && isReported.IsDone() && isReported.Result() ? 0 : 1;
    }

private:
    Task<bool> Run(MatchServerSettings settings) {
        try {
            Scenes& scenes = App::Current().GetScenes();
            scenes.SetSource(std::make_unique<TemplateScenes>());
            co_await scenes.Load(std::string(EnumName(SceneNameType::Gameplay_PvpArena)))->Finished();
            room = FindFirst<arena::ArenaRoomController>();
            if (!room) throw std::runtime_error("the scene has no room controller");
            if (stoppedAt) co_return false;
            co_await room->StartRoom(settings.matchId, settings.listen);
            co_return co_await room->Report();
        } catch (const std::exception& failure) {
            // Exceptions are turned into a result of false here, so `CheckEnd` can read the result
            // without having to catch anything.
            if (!IsDestroyed()) Log::Error("The room has failed: {}", failure.what());
            co_return false;
        }
    }

    Ref<arena::ArenaRoomController> room;
    std::optional<double> stoppedAt;
    bool hasFailed = false;
    Task<bool> isReported; // last, because its task uses the other members at once
};

MatchServer::MatchServer(MatchServerSettings settings, Options options) {
    std::optional<App::Scope> caller; // a new app makes itself the current one
    if (App::IsRunning()) caller.emplace(App::Current());
    app = std::make_unique<App>(App::Options{.role = App::Role::Server, .virtualTime = options.virtualTime});
    AddGameClasses(*classes);
    // Has to come before the course is made, whose constructor already begins to load the scene.
    if (options.prepare) options.prepare();
    if (!settings.backendUrl.ends_with('/')) settings.backendUrl += '/';
    APIManager::Config().UseServer(settings.backendUrl);
    *arena::ArenaRoomDeployData::serverApiKey = settings.serverKey;
    course = std::make_unique<Course>(std::move(settings));
}

MatchServer::~MatchServer() {
    // Member order alone would destroy the course before the app, but without the room's app being
    // the current one while the course's task is torn down.
    App::Scope scope(*app);
    course.reset();
}

void MatchServer::RunFrame() {
    if (exitCode) return;
    App::Scope scope(*app);
    // The step is a constant and not the measured time, so a late frame advances the game by as
    // much as a punctual one.
    app->GetLoop().RunFrame(1 / Network::frameRate);
    if (!address && network->IsServer()) address = network->ListeningAt();
    exitCode = course->CheckEnd();
}

void MatchServer::ForceStop() {
    App::Scope scope(*app);
    course->ForceStop();
}

int RunMatchServer() {
    MatchServerSettings settings;
    try {
        settings = MatchServerSettings::From(ProcessEnvironment());
    } catch (const std::invalid_argument& mistake) {
        fmt::print(stderr, "The match server can't start: {}\n", mistake.what());
        return 2;
    }
    // Set up before the room exists, so a signal during its construction is remembered and takes
    // effect in the first frame.
    for (int signal : {SIGTERM, SIGINT}) std::signal(signal, [](int) { wasAskedToStop = true; });
    std::signal(SIGPIPE, SIG_IGN); // whoever read the ready line may be gone
    ProgramLog log({.isVerbose = true});
    Log::SetThreshold(Log::Level::Info);
    try {
        MatchServer room(std::move(settings), {});
        return RunInFixedFrames(room);
    } catch (const std::exception& failure) {
        Log::Error("The match server can't go on: {}", failure.what());
        return 1;
    }
}

} // namespace game
