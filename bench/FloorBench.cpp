#include "engine/draw/Painter.h"
#include "engine/draw/Picture.h"
#include "engine/view/Camera.h"
#include "tests/game/world/MapRig.h"

#include <benchmark/benchmark.h>

using namespace engine;

namespace {

/// A whole frame of a floor in one theme, with twenty monsters, stepped and painted at 540 by 960.
void FloorFrame(benchmark::State& state) {
    MapRig battle;
    battle.Build(9903, static_cast<int>(state.range()));
    battle.Hero({7.5f, 0, 13})->GodMode = true;
    for (int i = 0; i < 20; ++i) battle.ThinkingMonster(501001 + i % 5, {3.5f + i % 10, 0, 16.5f + i / 10});
    battle.Run(2);
    Painter painter;
    Picture screen({540, 960});
    for (auto _ : state) {
        battle.Run(0.016, 0.016);
        painter.Draw(screen, [](Canvas& frame) { Camera::Main()->Draw(frame, {0, 0, 1080, 1920}); });
    }
}
BENCHMARK(FloorFrame)->DenseRange(1, 6)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();

} // namespace
