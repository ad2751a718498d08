#include "bench/ThreadTime.h"
#include "game/ui/SpecialExtensionTracking.h"
#include "tests/TestFolder.h"
#include "tests/game/meta/LobbyRig.h"

#include <benchmark/benchmark.h>
#include <numeric>

namespace {

/// A day in the lobby with an event every ten seconds, while the analytics server closes every connection (0) or never
/// answers (1). Gives the main thread's time for an event and the frames in which its upload fails.
void AnalyticsServerAwayForADay(benchmark::State& state) {
    constexpr int events = 8640, hour = events / 24;
    TestFolder device;
    LobbyRig game(device.path);
    game.EnterLobby();
    game.server.Disturb("tracking/logs", state.range(0) == 0 ? localserver::Trouble{.isUnreachable = true}
                                                             : localserver::Trouble{.delay = 1e6});
    std::vector<double> longestFrames; // of each event
    for (auto _ : state) {
        for (int event = 0; event < events; ++event) {
            double longest = 0;
            for (double seconds : {0.02, 0.02, 0.02, 9.94}) {
                const double start = ThreadMilliseconds();
                if (longest == 0) game::SpecialExtensionTracking::TrackingButtonEvent("tap");
                game.app.GetLoop().RunFrame(seconds);
                longest = std::max(longest, ThreadMilliseconds() - start);
            }
            longestFrames.push_back(longest);
            game.log.clear();
            game.warnings.clear();
        }
    }
    auto meanOfHour = [&](int number) {
        const auto first = longestFrames.begin() + number * hour;
        return std::accumulate(first, first + hour, 0.0) / hour;
    };
    state.counters["hour_2_ms"] = meanOfHour(1);
    state.counters["hour_24_ms"] = meanOfHour(23);
    state.counters["longest_ms"] = std::ranges::max(longestFrames);
    state.counters["files"] =
        static_cast<double>(std::distance(std::filesystem::directory_iterator(device.path / "Tracking"), {}));
}
BENCHMARK(AnalyticsServerAwayForADay)->Arg(0)->Arg(1)->Iterations(1)->Unit(benchmark::kSecond);

} // namespace
