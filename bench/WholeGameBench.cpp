#include "engine/core/IdleClock.h"
#include "engine/ui/Display.h"
#include "game/modes/run/GameController.h"
#include "tests/TestFolder.h"
#include "tests/game/flow/GameRig.h"

#include <benchmark/benchmark.h>
#include <fstream>
#include <sys/wait.h>
#include <thread>

// What the whole game costs, with all its content. All times are CPU time, the local server's included.

using namespace engine;
using namespace game;

namespace {

double CpuSeconds() {
    return static_cast<double>(std::clock()) / CLOCKS_PER_SEC;
}

/// The real program, `nimbara --play`, on a fresh profile.
class ScriptedGame {
public:
    explicit ScriptedGame(std::string_view script) {
        const std::string file = folder.path / "script.play", profile = folder.path / "profile";
        std::ofstream(file) << script;
        const std::string program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "nimbara";
        process = fork();
        if (process != 0) return;
        execl(program.c_str(), program.c_str(), "--profile", profile.c_str(), "--play", file.c_str(), nullptr);
        _exit(127);
    }

    /// Waits for its end. False when a step failed.
    bool Finish() {
        using namespace std::chrono_literals;
        int status = 0;
        rusage used{};
        while (wait4(process, &status, WNOHANG, &used) == 0) {
            megabytes = ResidentMegabytes().value_or(megabytes);
            mostMegabytes = std::max(mostMegabytes, megabytes);
            std::this_thread::sleep_for(5ms);
        }
        auto seconds = [](const timeval& time) { return double(time.tv_sec) + double(time.tv_usec) / 1e6; };
        cpuSeconds = seconds(used.ru_utime) + seconds(used.ru_stime);
        return WIFEXITED(status) && WEXITSTATUS(status) == 0;
    }

    double cpuSeconds = 0;
    double megabytes = 0; // shortly before its end
    double mostMegabytes = 0;

private:
    std::optional<double> ResidentMegabytes() const {
        std::ifstream status(fmt::format("/proc/{}/statm", process));
        double all = 0, resident = 0;
        if (!(status >> all >> resident) || resident == 0) return std::nullopt;
        return resident * static_cast<double>(sysconf(_SC_PAGESIZE)) / 1e6;
    }

    TestFolder folder;
    pid_t process = 0;
};

/// From the icon to the lobby, and out again. Limit: 0.4 s.
void NewGuest(benchmark::State& state) {
    for (auto _ : state) {
        ScriptedGame game("guest\nshows btnBattle\n");
        if (!game.Finish()) return state.SkipWithError("the guest didn't reach the lobby");
        state.SetIterationTime(game.cpuSeconds);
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
        game.play.WaitUntil([] { return GameController::CurrentState() == GameStates::Running; }, 30);
        display->TakePicture();
        state.SetIterationTime(CpuSeconds() - start);
    }
}
BENCHMARK(BattleBegins)->Iterations(1)->Repetitions(5)->UseManualTime()->Unit(benchmark::kMillisecond);

/// The share of a core that a real window takes with the lobby in it: while somebody plays, and once it rests. SDL draws
/// into memory. Limit: a tenth.
void IdleLobby(benchmark::State& state) {
    constexpr double seconds = 5;
    setenv("SDL_VIDEODRIVER", "dummy", 0);
    for (auto _ : state) {
        GameRig game;
        game.play.Step("guest");
        display->OpenWindow("lobby", {540, 960});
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

} // namespace
