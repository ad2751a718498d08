#include "engine/core/App.h"

#include "engine/core/Clock.h"
#include "engine/core/Inbox.h"
#include "engine/core/Loop.h"
#include "engine/core/Scenes.h"

#include <atomic>
#include <stdexcept>

namespace engine {
namespace {

// Background threads work with what they were given; only the main thread has a current app.
thread_local App* current = nullptr;
thread_local std::vector<App*> running; // the newest last

} // namespace

App::App() : App(Options{}) {}

App::App(Options given)
    : options(std::move(given)), inbox(std::make_unique<Inbox>()), loop(std::make_unique<Loop>(*this)),
      scenes(std::make_unique<Scenes>()) {
    if (!options.clock) {
        if (options.virtualTime) {
            options.clock = std::make_unique<VirtualClock>();
        } else {
            options.clock = std::make_unique<SystemClock>();
        }
    }
    running.push_back(this);
    current = this;
}

App::~App() {
    std::erase(running, this);
    App* newest = running.empty() ? nullptr : running.back();
    App* after = current == this ? newest : current;
    current = this;
    scenes->Clear();
    loop->CancelWaits();
    do {
        EndSlots();
        inbox->Forget(); // nobody is left to add to it
        loop->CancelWaits();
    } while (!slotsByAge.empty());
    scenes.reset();
    loop.reset();
    current = after;
}

void App::EndSlots() {
    while (!slotsByAge.empty()) {
        // One may use another while it goes, and so even make it again.
        auto newest = std::move(slots[slotsByAge.back()]);
        slotsByAge.pop_back();
        newest.reset();
    }
}

App& App::Current() {
    if (!current) throw std::logic_error("no app is running on this thread");
    return *current;
}

bool App::IsRunning() {
    return current != nullptr;
}

App::Scope::Scope(App& app) : before(std::exchange(current, &app)) {}
App::Scope::~Scope() {
    current = before;
}

std::size_t App::NewSlot() {
    static std::atomic<std::size_t> count = 0;
    return count++;
}

} // namespace engine
