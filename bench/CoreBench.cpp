/*
 * Measures the cost of a frame with many components or many waiting coroutines, and of posting an
 * event to 50 listeners. Each benchmark makes its own app with virtual time, fills it before the
 * timed loop and then repeats a single call, so the setup is not measured.
 */
#include "engine/core/App.h"
#include "engine/core/Event.h"
#include "engine/core/Loop.h"
#include "engine/core/SceneObject.h"
#include "tests/Allocations.h"

#include <benchmark/benchmark.h>

using namespace engine;

namespace {

struct Idle : Component {};
struct Busy : Component {
    int frames = 0;
    void OnFrame() override { ++frames; }
};
struct Listener : Component {
    int heard = 0;
    void Hear(int value) { heard += value; }
};

// Never finishes, so all 10,000 tasks are still waiting after any number of frames and the load
// stays the same.
Task<> WaitForEver() {
    while (true) co_await NextFrame();
}

void FrameOf10000ObjectsWith1000Hooks(benchmark::State& state) {
    App app{{.virtualTime = true}};
    for (int i = 0; i < 10'000; ++i) {
        SceneObject& object = SceneObject::Create("object");
        // Objects 0, 10, 20 and so on override OnFrame, which makes 1,000 of them.
        if (i % 10 == 0) {
            object.AddComponent<Busy>();
        } else {
            object.AddComponent<Idle>();
        }
    }
    for (auto _ : state) app.GetLoop().RunFrame(1.0 / 60);
}
BENCHMARK(FrameOf10000ObjectsWith1000Hooks)->Unit(benchmark::kMicrosecond);

void FrameOf10000WaitingTasks(benchmark::State& state) {
    App app{{.virtualTime = true}};
    for (int i = 0; i < 10'000; ++i) Start(WaitForEver());
    for (auto _ : state) app.GetLoop().RunFrame(1.0 / 60);
}
BENCHMARK(FrameOf10000WaitingTasks)->Unit(benchmark::kMicrosecond);

void PostTo50Listeners(benchmark::State& state) {
    App app{{.virtualTime = true}};
    Event<int> event;
    for (int i = 0; i < 50; ++i) {
        event.Add(&SceneObject::Create("listener").AddComponent<Listener>(), &Listener::Hear);
    }
    // Read after the listeners are added, so their allocations stay out. The counter is a total
    // over all iterations, not a number per post.
    std::size_t before = CountAllocations();
    for (auto _ : state) event.Post(1);
    state.counters["allocations"] = static_cast<double>(CountAllocations() - before);
}
BENCHMARK(PostTo50Listeners)->Unit(benchmark::kNanosecond);

} // namespace
