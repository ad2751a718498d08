/*
 * Runs a game from its command line, either in a window in real time or through a script in
 * virtual time. `RunProgram` gives a lone tool option to its tool; otherwise it reads the options
 * and picks one of the two ways. Both make the `App`, claim the profile, open the log, start the
 * game and end with `SayGoodbye`; this order keeps a second game with the same profile away from
 * the log. Apart from tools, the exit code is 1 for a failure and 2 for wrong arguments.
 */
#include "engine/play/Program.h"

#include "engine/assets/Assets.h"
#include "engine/core/App.h"
#include "engine/core/Clock.h"
#include "engine/core/Component.h"
#include "engine/core/Loop.h"
#include "engine/core/Paths.h"
#include "engine/core/Scenes.h"
#include "engine/device/DeepLinks.h"
#include "engine/device/Preferences.h"
#include "engine/net/HttpClient.h"
#include "engine/play/PlaySteps.h"
#include "engine/play/ProgramLog.h"
#include "engine/ui/Display.h"
#include "engine/ui/UiInput.h"

#include <chrono>
#include <optional>
#include <string_view>

namespace engine {
namespace {

constexpr const char* widthKey = "Window.Width"; // the size that the player has given it
constexpr const char* heightKey = "Window.Height";
constexpr std::chrono::seconds longestGoodbye{2};
constexpr double longestFrame = 0.1; // seconds; a stall must not become a leap
constexpr double longestStall = 5;   // seconds; after more the machine has slept, and nobody is back yet

constexpr const char* usage = R"({0}                  play in a window
{0} --server URL     play against another game server
{0} --profile DIR    keep the player's data there; a new folder is a fresh install
{0} --play FILE      run a scripted play-through without a window
{0} --pictures DIR   with --play: save there what the script's `look` steps see
{0} --verbose        show the whole log, which otherwise only goes to {0}.log in the profile
)";

constexpr const char* noDisplay = R"(There is no display to open a window on ({1}).
A script plays without one and takes pictures of what a player would see:
    echo 'picture screen.png' > look.play && {0} --play look.play
)";

std::filesystem::path UsualProfile(const std::string& name) {
    std::filesystem::path data = Paths::UserData();
    // An empty path stays empty; joined with the name it would become a folder in the working
    // directory.
    return data.empty() ? data : data / name;
}

/// Throws `std::invalid_argument`, which names the wrong argument.
ProgramOptions ReadArguments(const Program& program, int argc, char** argv) {
    ProgramOptions options;
    for (int i = 1; i < argc; ++i) {
        const std::string_view argument = argv[i];
        auto value = [&] {
            if (i + 1 == argc) throw std::invalid_argument(fmt::format("{} needs a value", argument));
            // Moves the loop on as well, so the value isn't read as an argument: in `--profile
            // data --verbose` the next one looked at is `--verbose`.
            return argv[++i];
        };
        if (argument == "--profile")
            options.profile = value();
        else if (argument == "--play")
            options.script = value();
        else if (argument == "--pictures")
            options.pictures = value();
        else if (argument == "--server")
            options.server = value();
        else if (argument == "--verbose")
            options.isVerbose = true;
        else if (argument == "--help" || argument == "-h")
            options.wantsHelp = true;
        else if (argument.find("://") != argument.npos)
            options.link = argument;
        else if (std::ranges::count(program.tools, argument, &Program::Tool::option) > 0)
            throw std::invalid_argument(fmt::format("{} takes no other arguments", argument));
        else
            throw std::invalid_argument(fmt::format("unknown argument '{}'", argument));
    }
    return options;
}

ProgramLog::Options LogOptions(const Program& program, const ProgramOptions& options) {
    // Without a profile the path stays empty; the join alone would name a log in the working
    // directory.
    return {.file = options.profile.empty() ? "" : options.profile / (program.name + ".log"),
            .isVerbose = options.isVerbose};
}

struct NoMoreScenes : SceneSource {
    // Never finishes, so a scene that is asked for while the game ends doesn't come in.
    Task<std::function<void()>> Prepare(std::string, std::function<void(float)>) override {
        while (true) co_await NextFrame();
    }
};

/// Tells the game that it ends, and goes on for a moment while requests are under way, such as the report of a run.
void SayGoodbye(App& app) {
    // Goes before `OnAppQuit`, so that a component that asks for another scene there already meets
    // the source that never delivers.
    app.GetScenes().SetSource(std::make_unique<NoMoreScenes>());
    app.GetScenes().NotifyAll([](Component& component) { component.OnAppQuit(); });
    const auto end = app.GetClock().Uptime() + longestGoodbye;
    // One request may lead to the next, a frame or two later.
    for (int quietFrames = 0; quietFrames < 3 && app.GetClock().Uptime() < end;) {
        app.GetLoop().RunFrame(1.0 / 60);
        // A busy frame starts the count again: if the client is last busy after frame 10, the loop
        // ends after frame 13, or earlier when the two seconds are over.
        quietFrames = httpClient->IsBusy() ? 0 : quietFrames + 1;
    }
}

int PlayScript(const Program& program, const ProgramOptions& options) {
    std::optional<ProgramLog> log; // outlives the app, whose end is logged too
    App app({.profile = options.profile, .virtualTime = true});
    // Two games would overwrite each other's files.
    if (!deepLinks->ClaimProfile("")) throw std::runtime_error("a game with this profile is running");
    log.emplace(LogOptions(program, options));
    // Watches from before the start, so the exit code also tells of faults outside the script's
    // steps, in `start` or during the goodbye.
    FaultWatch faults;
    playSteps->pictures = options.pictures;
    program.start(options);
    bool succeeded = Play::RunFile(options.script);
    SayGoodbye(app);
    return succeeded && faults.Take().empty() ? 0 : 1;
}

void RunInRealTime(App& app) {
    std::chrono::microseconds last = app.GetClock().Uptime();
    while (!app.WantsToQuit()) {
        const std::chrono::microseconds now = app.GetClock().Uptime();
        const double passed = std::chrono::duration<double>(now - last).count();
        last = now;
        // After a stall of 3 seconds the game gets a frame of 0.1 and falls behind the clock
        // instead of leaping; `Woken` comes only beyond 5 seconds.
        app.GetLoop().RunFrame(std::min(passed, longestFrame));
        // After this frame, which also brings the key or click that woke the machine.
        if (passed > longestStall) uiInput->Feed(AppEvent{AppEvent::Kind::Woken});
    }
}

std::optional<PixelSize> ChosenWindowSize() {
    if (!preferences->Has(heightKey)) return std::nullopt; // it is written last
    return PixelSize{static_cast<int>(preferences->GetInteger(widthKey)),
                     static_cast<int>(preferences->GetInteger(heightKey))};
}

int PlayInWindow(const Program& program, const ProgramOptions& options, const char* command) {
    std::optional<ProgramLog> log;
    App app({.role = App::Role::Player, .profile = options.profile});
    if (!deepLinks->ClaimProfile(options.link)) {
        fmt::print(stderr, "{} is already running with this profile, in another window.\n", program.title);
        return 0; // the running game has the link
    }
    log.emplace(LogOptions(program, options));
    try {
        display->OpenWindow(program.title, ChosenWindowSize());
    } catch (const std::exception& error) {
        fmt::print(stderr, noDisplay, command, error.what());
        return 1;
    }
    // Taken after opening, since a window may not get the size that was asked for; only a later
    // change is saved below.
    const PixelSize firstSize = display->Size();
    deepLinks->onStartedAgain.Add(&*display, [] { display->GetWindow()->BringForward(); });
    program.start(options);
    if (const auto icon = Assets::TryLoad<Picture>(program.icon)) display->GetWindow()->SetIcon(*icon);
    RunInRealTime(app);
    if (const PixelSize size = display->Size(); size != firstSize) {
        // The width goes first: `ChosenWindowSize` looks only for the height and then takes the
        // width as given.
        preferences->SetInteger(widthKey, size.width);
        preferences->SetInteger(heightKey, size.height);
    }
    // The window goes at once, though the goodbye may take up to two seconds.
    display->GetWindow()->Hide();
    SayGoodbye(app);
    return 0;
}

void PrintUsage(const Program& program, std::FILE* stream) {
    fmt::print(stream, usage, program.name);
    for (const Program::Tool& tool : program.tools) {
        fmt::print(stream, "{} {:<16} {}\n", program.name, tool.option, tool.help);
    }
}

} // namespace

int RunProgram(const Program& program, int argc, char** argv) {
    for (const Program::Tool& tool : program.tools) {
        // A tool runs before an `App` is made here, and only as the sole argument; with others
        // beside it, `ReadArguments` reports the option as a mistake.
        if (argc == 2 && tool.option == argv[1]) return tool.run();
    }
    ProgramOptions options;
    try {
        options = ReadArguments(program, argc, argv);
    } catch (const std::invalid_argument& mistake) {
        fmt::print(stderr, "{}: {}\n\n", program.name, mistake.what());
        PrintUsage(program, stderr);
        return 2;
    }
    // Reached only when all arguments were understood; an unknown one beside `--help` ends above
    // with code 2.
    if (options.wantsHelp) {
        PrintUsage(program, stdout);
        return 0;
    }
    try {
        // Comes before the usual profile is filled in, so a script without `--profile` gets an
        // empty path, not the player's usual folder.
        if (!options.script.empty()) return PlayScript(program, options);
        if (options.profile.empty()) options.profile = UsualProfile(program.name);
        return PlayInWindow(program, options, argv[0]);
    } catch (const std::exception& error) {
        fmt::print(stderr, "{} can't go on: {}\n", program.title, error.what());
        return 1;
    }
}

} // namespace engine
