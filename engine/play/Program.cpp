#include "engine/play/Program.h"

#include "engine/core/App.h"
#include "engine/core/Component.h"
#include "engine/core/Loop.h"
#include "engine/core/Paths.h"
#include "engine/core/Scenes.h"
#include "engine/device/DeepLinks.h"
#include "engine/play/Play.h"
#include "engine/ui/Display.h"

#include <chrono>
#include <optional>
#include <string_view>

namespace engine {
namespace {

constexpr PixelSize windowSize{540, 960};
constexpr double longestFrame = 0.1; // seconds; a stall must not become a leap

constexpr const char* usage = R"({0}                  play in a window
{0} --server URL     play against another game server
{0} --profile DIR    keep the player's data there; a new folder is a fresh install
{0} --play FILE      run a scripted play-through without a window
)";

constexpr const char* noDisplay = R"(There is no display to open a window on ({1}).
A script plays without one and takes pictures of what a player would see:
    echo 'picture screen.png' > look.play && {0} --play look.play
)";

std::filesystem::path UsualProfile(const std::string& name) {
    std::filesystem::path data = Paths::UserData();
    return data.empty() ? data : data / name;
}

/// None when something was asked for that doesn't exist.
std::optional<ProgramOptions> Read(int argc, char** argv) {
    ProgramOptions options;
    for (int i = 1; i < argc; ++i) {
        std::string_view argument = argv[i];
        bool hasValue = i + 1 < argc;
        if (argument == "--profile" && hasValue)
            options.profile = argv[++i];
        else if (argument == "--play" && hasValue)
            options.script = argv[++i];
        else if (argument == "--server" && hasValue)
            options.server = argv[++i];
        else if (argument.find("://") != argument.npos)
            options.link = argument;
        else
            return std::nullopt;
    }
    return options;
}

void SayGoodbye(App& app) {
    app.GetScenes().NotifyAll([](Component& component) { component.OnAppQuit(); });
}

int PlayScript(const Program& program, const ProgramOptions& options) {
    App app({.profile = options.profile, .virtualTime = true});
    // Two games would overwrite each other's files.
    if (!deepLinks->ClaimProfile("")) throw std::runtime_error("a game with this profile is running");
    program.start(options);
    bool succeeded = Play::RunFile(options.script);
    SayGoodbye(app);
    return succeeded ? 0 : 1;
}

void RunInRealTime(App& app) {
    using Clock = std::chrono::steady_clock;
    Clock::time_point last = Clock::now();
    while (!app.WantsToQuit()) {
        Clock::time_point now = Clock::now();
        double passed = std::chrono::duration<double>(now - last).count();
        last = now;
        app.GetLoop().RunFrame(std::min(passed, longestFrame));
    }
}

int PlayInWindow(const Program& program, const ProgramOptions& options, const char* command) {
    App app({.role = App::Role::Player, .profile = options.profile});
    if (!deepLinks->ClaimProfile(options.link)) {
        fmt::print(stderr, "{} is already running with this profile.\n", program.title);
        return 0; // the running game has the link
    }
    try {
        display->OpenWindow(program.title, windowSize);
    } catch (const std::exception& error) {
        fmt::print(stderr, noDisplay, command, error.what());
        return 1;
    }
    program.start(options);
    RunInRealTime(app);
    SayGoodbye(app);
    return 0;
}

void PrintUsage(const Program& program) {
    fmt::print(stderr, usage, program.name);
    for (const Program::Tool& tool : program.tools) {
        fmt::print(stderr, "{} {:<16} {}\n", program.name, tool.option, tool.help);
    }
}

} // namespace

int RunProgram(const Program& program, int argc, char** argv) {
    for (const Program::Tool& tool : program.tools) {
        if (argc == 2 && tool.option == argv[1]) return tool.run();
    }
    auto options = Read(argc, argv);
    if (!options) {
        PrintUsage(program);
        return 2;
    }
    try {
        if (!options->script.empty()) return PlayScript(program, *options);
        if (options->profile.empty()) options->profile = UsualProfile(program.name);
        return PlayInWindow(program, *options, argv[0]);
    } catch (const std::exception& error) {
        fmt::print(stderr, "{} can't go on: {}\n", program.title, error.what());
        return 1;
    }
}

} // namespace engine
