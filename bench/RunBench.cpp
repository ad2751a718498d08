/*
 * Plays the first chapter by script and reports the median and near-worst fight frame and the
 * longest floor change in real time. FrameTimes listens to the loop's draw event, measures the
 * time since its previous call ended, and books it by the state of the game.
 */
#include "engine/ui/Display.h"
#include "game/combat/core/NormalGameControllerStates.h"
#include "tests/game/flow/GameRig.h"

#include <benchmark/benchmark.h>

using namespace engine;
using namespace game;

namespace {

/// Paints every frame, and keeps how long each took in milliseconds.
class FrameTimes : public Watched {
public:
    FrameTimes() { App::Current().GetLoop().onDraw.Add(this, &FrameTimes::OnDraw); }

    std::vector<double> fighting;
    double longestFloorChange = 0; // all frames between two floors, without their painting

private:
    using Stopwatch = std::chrono::steady_clock;
    double Elapsed() const { return std::chrono::duration<double, std::milli>(Stopwatch::now() - frameStart).count(); }

    void OnDraw() {
        const GameStates state = NormalGameControllerStates::Current();
        // Adds up over successive End and Initialize frames and falls back to 0 in other states.
        // The maximum is taken in Initialize only, so an End that no new floor follows doesn't
        // count.
        floorChange = state == GameStates::End || state == GameStates::Initialize ? floorChange + Elapsed() : 0;
        if (state == GameStates::Initialize) longestFloorChange = std::max(longestFloorChange, floorChange);
        if (state == GameStates::Running) {
            // Painted before the time is read, so that a fight frame includes its painting.
            display->TakePicture();
            fighting.push_back(Elapsed());
        }
        frameStart = Stopwatch::now();
    }

    Stopwatch::time_point frameStart = Stopwatch::now();
    double floorChange = 0;
};

/// The first chapter, played by `autoplay` in the whole game and painted at 540 by 960.
void FirstChapter(benchmark::State& state) {
    for (auto _ : state) {
        GameRig game;
        for (const char* step : {"guest", "size 540 960", "hero 101001 3", "seed 1", "start campaign"})
            game.play.Step(step);
        FrameTimes times;
        game.play.Step("autoplay 600 win");
        // The percentiles are read by index: of 1000 sorted frames, 500 is the median and 990 the
        // 99% mark.
        std::ranges::sort(times.fighting);
        state.counters = {{"median frame ms", times.fighting[times.fighting.size() / 2]},
                          {"99% frame ms", times.fighting[times.fighting.size() * 99 / 100]},
                          {"floor change ms", times.longestFloorChange}};
    }
}
BENCHMARK(FirstChapter)->Iterations(1)->Unit(benchmark::kSecond);

} // namespace
