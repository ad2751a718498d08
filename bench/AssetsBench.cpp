/*
 * Times three steps of building UI: copying a small button a thousand times, reading the lobby's
 * layout in a new app, and copying that layout as a whole. The two copying benchmarks keep one app
 * and hang their copies under its screen, and they clear up while the timer is paused.
 */
#include "bench/LobbyLayout.h"
#include "engine/assets/Instantiate.h"
#include "engine/core/App.h"
#include "engine/core/Loop.h"
#include "engine/core/Scenes.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Screen.h"
#include "engine/ui/UiRect.h"

#include <benchmark/benchmark.h>

using namespace engine;

namespace {

/// A thousand buttons: one object with three components each.
void CopyThousandObjects(benchmark::State& state) {
    App app{{.virtualTime = true}};
    Screen& screen = Screen::Create("screen");
    SceneObject& original = SceneObject::Create("button", {.scene = &app.GetScenes().Templates()});
    original.AddComponent<UiRect>();
    original.AddComponent<Image>().style = "button.blue";
    original.AddComponent<Button>();
    for (auto _ : state) {
        SceneObject& parent = SceneObject::Create("parent", {.parent = &screen.GetObject()});
        for (int i = 0; i < 1000; ++i) Instantiate(original, &parent);
        // Off the clock, the thousand copies go with their parent, so that they do not pile up
        // over the iterations.
        state.PauseTiming();
        Destroy(&parent);
        app.GetLoop().RunFrame(0.01);
        state.ResumeTiming();
    }
}
BENCHMARK(CopyThousandObjects)->Unit(benchmark::kMillisecond);

/// From the files, as at the first opening of a large screen.
void ReadLobby(benchmark::State& state) {
    for (auto _ : state) {
        // The app is made and torn down inside the loop, so its own start and end count in the
        // measured time.
        App app{{.virtualTime = true}};
        benchmark::DoNotOptimize(&LobbyLayout());
    }
}
BENCHMARK(ReadLobby)->Unit(benchmark::kMillisecond);

void CopyLobby(benchmark::State& state) {
    App app{{.virtualTime = true}};
    Screen& screen = Screen::Create("screen");
    // Fetched before the loop, so that only the copying is timed.
    SceneObject& lobby = LobbyLayout();
    for (auto _ : state) {
        SceneObject& copy = Instantiate(lobby, &screen.GetObject());
        state.PauseTiming();
        Destroy(&copy);
        app.GetLoop().RunFrame(0.01);
        state.ResumeTiming();
    }
}
BENCHMARK(CopyLobby)->Unit(benchmark::kMillisecond);

} // namespace
