#include "engine/core/IdleClock.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/ui/Display.h"
#include "game/combat/core/NormalGameControllerStates.h"
#include "tests/TestFolder.h"
#include "tests/game/flow/GameRig.h"

#include <benchmark/benchmark.h>
#include <fstream>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

// What the whole game costs, with all its content. All times are CPU time, the local server's included.

using namespace engine;
using namespace game;

namespace {

double CpuSeconds() {
    return static_cast<double>(std::clock()) / CLOCKS_PER_SEC;
}

/// The CPU seconds of the real program, which plays a script on a fresh profile; none when a step failed.
std::optional<double> PlayScript(std::string_view script) {
    const TestFolder folder;
    const std::string file = folder.path / "script.play", profile = folder.path / "profile";
    std::ofstream(file) << script;
    const std::string program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "nimbara";
    const pid_t process = fork();
    if (process == 0) {
        std::freopen("/dev/null", "w", stdout);
        execl(program.c_str(), program.c_str(), "--profile", profile.c_str(), "--play", file.c_str(), nullptr);
        _exit(127);
    }
    int status = 0;
    rusage used{};
    wait4(process, &status, 0, &used);
    if (status != 0) return std::nullopt;
    auto seconds = [](const timeval& time) { return double(time.tv_sec) + double(time.tv_usec) / 1e6; };
    return seconds(used.ru_utime) + seconds(used.ru_stime);
}

/// Of this whole process.
double ResidentMegabytes() {
    double all = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> all >> resident;
    return resident * static_cast<double>(sysconf(_SC_PAGESIZE)) / 1e6;
}

/// From the icon to the lobby, and out again. Limit: 0.4 s.
void NewGuest(benchmark::State& state) {
    for (auto _ : state) {
        const auto seconds = PlayScript("guest\nshows btnBattle\n");
        if (!seconds) return state.SkipWithError("the guest didn't reach the lobby");
        state.SetIterationTime(*seconds);
    }
}
BENCHMARK(NewGuest)->Iterations(1)->Repetitions(5)->UseManualTime()->Unit(benchmark::kMillisecond);

/// From the lobby's BATTLE through the chapters to the first frame of the fight, which is painted. Limit: 0.2 s.
void BattleBegins(benchmark::State& state) {
    for (auto _ : state) {
        GameRig game;
        game.play.Step("guest");
        game.play.Step("size 540 960");
        display->TakePicture(); // the lobby was on screen before
        const double start = CpuSeconds();
        game.play.Tap("btnBattle");
        game.play.WaitFor("btnPlay");
        game.play.Tap("btnPlay");
        game.play.WaitUntil([] { return NormalGameControllerStates::Current() == GameStates::Running; }, 30);
        display->TakePicture();
        state.SetIterationTime(CpuSeconds() - start);
    }
}
BENCHMARK(BattleBegins)->Iterations(1)->Repetitions(5)->UseManualTime()->Unit(benchmark::kMillisecond);

/// The share of a core that a real window takes with the lobby in it: while somebody plays, and once it rests. SDL
/// draws into memory. Limit: a tenth.
void IdleLobby(benchmark::State& state) {
    constexpr double seconds = 5;
    setenv("SDL_VIDEODRIVER", "dummy", 0);
    for (auto _ : state) {
        GameRig game;
        game.play.Step("guest");
        display->OpenWindow("lobby", PixelSize{540, 960});
        auto share = [&] {
            using Clock = std::chrono::steady_clock;
            const double before = CpuSeconds();
            const Clock::time_point start = Clock::now();
            std::chrono::duration<double> passed{};
            for (Clock::time_point last = start; passed.count() < seconds;) {
                const Clock::time_point now = Clock::now();
                game.app.GetLoop().RunFrame(std::chrono::duration<double>(now - last).count());
                last = now;
                passed = now - start;
            }
            return (CpuSeconds() - before) / passed.count();
        };
        share(); // the first frames build what is kept
        state.counters["awake"] = share();
        game.play.WaitUntil([] { return idleClock->IsResting(); }, 30);
        game.play.Run(5);
        state.counters["resting"] = share();
    }
}
BENCHMARK(IdleLobby)->Iterations(1)->Unit(benchmark::kSecond);

/// Paints now and then, as a window does in every frame.
struct Watcher : Watched {
    Watcher() { App::Current().GetLoop().onDraw.Add(this, &Watcher::Look); }
    void Look() {
        constexpr int framesBetween = 30;
        if (Time::FrameCount() % framesBetween == 0) display->TakePicture();
    }
};

/// An hour of game time in battles and menus. The memory is that of the whole process, so run this one alone.
/// Limit: 200 MB.
void HourOfPlay(benchmark::State& state) {
    constexpr double hour = 3600;
    constexpr int chapters = 6;
    for (auto _ : state) {
        GameRig game;
        Log::SetSink([](Log::Level, std::string_view) {}); // the rig would keep all lines
        for (const char* step : {"seed 1", "size 540 960", "guest", "unlock", "hero 101003 25"}) game.play.Step(step);
        const Watcher watcher;
        int runs = 0;
        while (Time::UnscaledNow() < hour) {
            game.play.Step(fmt::format("start campaign {}", 1 + runs++ % chapters));
            game.play.Step("autoplay 900");
            game.play.Include("tests/play/go-home.inc");
            for (const char* screen : {"ShopWindow", "ListHeroWindow", "InventoryWindow", "WorldBossWindow"}) {
                game.play.Step(fmt::format("open {}", screen));
                game.play.Run(5);
            }
            game.play.Step("open MainMenuWindow");
            game.play.Run(2);
            if (runs == 1) state.counters["MB after a run"] = ResidentMegabytes();
        }
        state.counters["MB after an hour"] = ResidentMegabytes();
        state.counters["runs"] = runs;
    }
}
BENCHMARK(HourOfPlay)->Iterations(1)->Unit(benchmark::kSecond);

} // namespace
