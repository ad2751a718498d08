/*
 * Times the stages of drawing with two ready-made scenes: recording a scene into a canvas,
 * painting it into a picture, and laying out one paragraph of text. A scene is a plain function of
 * canvas and time, so the same benchmark body serves the lobby and the battle. Painter and picture
 * outlive the iterations, so a draw follows on from the frame before it.
 */
#include "bench/BattleScene.h"
#include "bench/LobbyScene.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Picture.h"

#include <benchmark/benchmark.h>

using engine::Canvas;
using engine::Painter;
using engine::Picture;
using engine::PixelSize;

namespace {

constexpr float frameTime = 1.0f / 60;
using Scene = void (*)(Canvas&, float);

/// Frames in which almost every row changes.
void DrawMoving(benchmark::State& state, Scene scene, PixelSize size) {
    Painter painter;
    Picture screen(size);
    float time = 0;
    for (auto _ : state) {
        time += frameTime;
        painter.Draw(screen, [&](Canvas& canvas) { scene(canvas, time); });
    }
}

void DrawStill(benchmark::State& state, Scene scene, PixelSize size) {
    Painter painter;
    Picture screen(size);
    auto draw = [&](Canvas& canvas) { scene(canvas, 1); };
    // Paints the first frame outside the timed loop. From then on the picture already holds the
    // scene at time 1, and the loop measures repeating it.
    painter.Draw(screen, draw);
    for (auto _ : state) painter.Draw(screen, draw);
}

// Takes no picture or painter, so the result is the cost of the scene's own canvas calls without
// that of filling pixels.
void Record(benchmark::State& state, Scene scene) {
    Canvas canvas;
    engine::Viewport viewport({1080, 1920});
    for (auto _ : state) {
        canvas.Record(viewport, [&](Canvas& frame) { scene(frame, 1); });
    }
}

void LayOutText(benchmark::State& state) {
    constexpr std::string_view paragraph =
        "Bạn có <color=#FFC93C>5 thư mới</color>. Thư chưa nhận sẽ bị xoá sau 30 ngày, hãy nhận phần thưởng sớm nhé!";
    for (auto _ : state) {
        engine::TextLayout layout(paragraph, {.maxWidth = 840});
        benchmark::DoNotOptimize(layout.Size());
    }
}

constexpr PixelSize small{540, 960};
// Twice as wide and twice as high as the small size, so four times the pixels.
constexpr PixelSize large{1080, 1920};

// MeasureProcessCPUTime counts the CPU time of all threads of the process, so work done off the
// main thread is included.
BENCHMARK_CAPTURE(DrawMoving, LobbySmall, DrawLobby, small)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();
BENCHMARK_CAPTURE(DrawMoving, LobbyLarge, DrawLobby, large)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();
BENCHMARK_CAPTURE(DrawMoving, BattleSmall, DrawBattle, small)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();
BENCHMARK_CAPTURE(DrawMoving, BattleLarge, DrawBattle, large)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();
BENCHMARK_CAPTURE(DrawStill, LobbyLarge, DrawLobby, large)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();
BENCHMARK_CAPTURE(Record, Lobby, DrawLobby)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Record, Battle, DrawBattle)->Unit(benchmark::kMillisecond);
BENCHMARK(LayOutText)->Unit(benchmark::kMicrosecond);

} // namespace
