#include "bench/ThreadTime.h"
#include "engine/core/IdleClock.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Rasterizer.h"
#include "engine/ui/ScreenTree.h"
#include "tests/game/meta/MenuScreens.h"

#include <benchmark/benchmark.h>

// The screens behind the lobby, each opened for the first time in a game of its own. The time is the CPU time of the
// longest frame from the tap until the screen has come in, without painting. The rig's server answers at once. Chapters
// and the tower are there at once, but count until they have scrolled to the player's place.
// What is redrawn is that of a screen at rest: countdowns once a second.

using namespace engine;

namespace {

constexpr int framesASecond = 60;

void TimeOpening(benchmark::State& state, MenuRig& game, const MenuScreen& screen) {
    double longest = 0;
    auto timed = [&](auto&& work) {
        const double start = ThreadMilliseconds();
        work();
        longest = std::max(longest, ThreadMilliseconds() - start);
    };
    timed([&] { game.Enter(screen); }); // a tap's two frames count as one
    int framesUntilShown = 0;
    for (int frame = 1; frame <= framesASecond; frame++) {
        if (!game.play.IsShown(screen.content)) framesUntilShown = frame;
        timed([&] { game.play.Frame(); });
    }
    if (framesUntilShown == framesASecond) state.SkipWithError("the screen doesn't show its content");
    state.SetIterationTime(longest / 1000);
    state.counters["frames until shown"] = framesUntilShown;
}

void CountIdleRedraws(benchmark::State& state, Play& play) {
    constexpr PixelSize size{540, 960};
    constexpr int frames = 2 * framesASecond;
    Painter painter;
    std::vector<std::uint32_t> pixels(size.width * size.height);
    std::vector<std::uint64_t> bands;
    auto paint = [&] { return painter.Draw({pixels.data(), size, size.width}, bands, Viewport(size), DrawScreens); };
    paint();
    double redrawnFrames = 0, redrawnPixels = 0;
    for (int frame = 0; frame < frames; frame++) {
        play.Frame();
        const std::vector<PixelRect> areas = paint();
        redrawnFrames += !areas.empty();
        for (const PixelRect& area : areas) redrawnPixels += (area.right - area.left) * (area.bottom - area.top);
    }
    state.counters["idle redraws a second"] = redrawnFrames * framesASecond / frames;
    state.counters["idle % of pixels"] = 100 * redrawnPixels / frames / static_cast<double>(pixels.size());
}

void MenuScreenOpens(benchmark::State& state, const MenuScreen& screen) {
    for (auto _ : state) {
        MenuRig game;
        game.Approach(screen);
        game.play.frameLength = 1.0 / framesASecond;
        TimeOpening(state, game, screen);
        game.play.WaitUntil([] { return idleClock->IsResting(); }, 30);
        game.play.Run(5);
        CountIdleRedraws(state, game.play);
    }
}

[[maybe_unused]] const bool areMenuScreensListed = [] {
    for (const MenuScreen& screen : menuScreens) {
        benchmark::RegisterBenchmark(("MenuScreen/" + screen.name).c_str(), MenuScreenOpens, screen)
            ->Unit(benchmark::kMillisecond)
            ->UseManualTime()
            ->Iterations(1);
    }
    return true;
}();

} // namespace
