#include "engine/core/App.h"

#include "engine/core/Inbox.h"
#include "engine/core/Loop.h"
#include "engine/core/Scenes.h"
#include "engine/core/VirtualClock.h"

#include <atomic>
#include <stdexcept>

namespace engine {
namespace {

// Background threads work with what they were given; only the main thread has a current app.
thread_local App* current = nullptr;
thread_local std::vector<App*> running; // the newest last

} // namespace

struct App::Parts {
    explicit Parts(App& app) : loop(app) {}
    Inbox inbox;
    Loop loop;
    Scenes scenes;
};

App::App() : App(Options{}) {}

App::App(Options given)
    : options(std::move(given)), parts(std::make_unique<Parts>(*this)), inbox(parts->inbox), loop(parts->loop),
      scenes(parts->scenes) {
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
    scenes.Clear();
    loop.CancelWaits();
    do {
        EndSlots();
        inbox.Forget(); // the background threads have ended with their variables
        loop.CancelWaits();
    } while (!slotsByAge.empty());
    parts.reset();
    current = after;
}

void App::EndSlots() {
    while (!slotsByAge.empty()) {
        // A destructor may use another variable, and so create it again.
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

void* App::Variable(std::size_t slot, Make make) {
    if (slot < slots.size() && slots[slot]) return slots[slot].get();
    auto made = make(); // may use other variables of the app first
    if (slot >= slots.size()) slots.resize(slot + 1);
    slots[slot] = made;
    slotsByAge.push_back(slot);
    return made.get();
}

} // namespace engine
