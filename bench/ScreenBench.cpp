/*
 * Times tweens, a scrolled list, and the lobby's layout and painting. Each benchmark sets up its
 * own App on virtual time before the timed loop. Most then run frames of a sixtieth of a second,
 * while the two that paint run one frame beforehand and afterwards call only the painter.
 */
#include "bench/LobbyLayout.h"
#include "engine/assets/Classes.h"
#include "engine/assets/Instantiate.h"
#include "engine/core/App.h"
#include "engine/core/Loop.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Picture.h"
#include "engine/screens/ItemList.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Screen.h"
#include "engine/ui/ScreenTree.h"

#include <benchmark/benchmark.h>

// One frame of what moves on screens: tweens, and a long list that is scrolled.

using namespace engine;

namespace {

void ThousandTweens(benchmark::State& state) {
    App app{{.virtualTime = true}};
    for (int i = 0; i < 1000; ++i) {
        // Endless loops keep all the tweens at work; otherwise they would be over after one second
        // and the later frames would have nothing to do.
        TweenLocalPosition(SceneObject::Create("dot"), {i, 1, 0}, 1).SetLoops(Tween::endless, LoopKind::Yoyo);
    }
    for (auto _ : state) app.GetLoop().RunFrame(1.0 / 60);
}
BENCHMARK(ThousandTweens)->Unit(benchmark::kMicrosecond);

struct NumberCell : ItemCell<int> {
    int shown = 0;
    REFLECT(NumberCell)
    void UpdateContent(const int& item) override { shown = item; }
};

void TenThousandRowsScrolled(benchmark::State& state) {
    App app{{.virtualTime = true}};
    classes->Add<NumberCell>();
    SceneObject& screen = Screen::Create("screen").GetObject();
    auto& list = UiRect::Create("list", screen).GetObject().AddComponent<ItemList<int>>();
    list.GetRect().SetSize({1000, 1600});
    list.cellPrefab = &UiRect::Create("cell", screen).GetObject().AddComponent<NumberCell>();
    list.cellSize = 120;
    std::vector<int> numbers(10'000);
    std::iota(numbers.begin(), numbers.end(), 0);
    list.UpdateContents(numbers);
    float offset = 0;
    for (auto _ : state) {
        // At 50 a frame a new row of 120 comes up about every 2.4 frames. The rows are 1,200,000
        // high in all, so starting over at 1,000,000 keeps the view filled.
        offset = offset < 1'000'000 ? offset + 50 : 0;
        list.SetOffset({0, offset});
        app.GetLoop().RunFrame(1.0 / 60);
    }
    // Makes sure that the row after the topmost one has a cell, since a list that shows nothing
    // would pass for a very fast one.
    if (!list.CellAt(static_cast<int>(offset / 120) + 1)) state.SkipWithError("the list shows nothing");
}
BENCHMARK(TenThousandRowsScrolled)->Unit(benchmark::kMicrosecond);

/// The lobby as players see it.
SceneObject& ShowLobby() {
    return Instantiate(LobbyLayout(), &Screen::Create("screen").GetObject());
}

void LobbyLaidOut(benchmark::State& state) {
    App app{{.virtualTime = true}};
    ShowLobby();
    for (auto _ : state) app.GetLoop().RunFrame(1.0 / 60);
}
BENCHMARK(LobbyLaidOut)->Unit(benchmark::kMicrosecond);

/// With nothing moving, a frame costs the triangles and the comparison with the last frame.
void LobbyShownAgain(benchmark::State& state) {
    App app{{.virtualTime = true}};
    ShowLobby();
    app.GetLoop().RunFrame(1.0 / 60);
    Painter painter;
    Picture picture({1080, 1920});
    for (auto _ : state) painter.Draw(picture, DrawScreens);
}
BENCHMARK(LobbyShownAgain)->Unit(benchmark::kMicrosecond);

void LobbyDrawnAnew(benchmark::State& state) {
    App app{{.virtualTime = true}};
    ShowLobby();
    app.GetLoop().RunFrame(1.0 / 60);
    Painter painter;
    Picture picture({1080, 1920});
    for (auto _ : state) {
        picture.Edit(); // forgets the last frame
        painter.Draw(picture, DrawScreens);
    }
}
// Counts the CPU time of all the process's threads, so that painting done outside the benchmark's
// own thread is included.
BENCHMARK(LobbyDrawnAnew)->Unit(benchmark::kMicrosecond)->MeasureProcessCPUTime();

} // namespace
