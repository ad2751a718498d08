#include "engine/core/Event.h"

#include <algorithm>

namespace engine {

void ListenerList::Add(Listener listener) {
    listeners.push_back(std::move(listener));
}

void ListenerList::RemoveLast(const Listener& equal) {
    for (auto listener = listeners.rbegin(); listener != listeners.rend(); ++listener) {
        if (listener->isRemoved || !listener->IsSameAs(equal)) continue;
        Blank(*listener);
        return Tidy();
    }
}

void ListenerList::RemoveAllOf(const void* owner) {
    for (auto& listener : listeners) {
        if (listener.owner == owner) Blank(listener);
    }
    Tidy();
}

void ListenerList::Clear() {
    for (auto& listener : listeners) Blank(listener);
    Tidy();
}

bool ListenerList::HasListeners() const {
    return std::any_of(listeners.begin(), listeners.end(),
                       [](const Listener& listener) { return !listener.isRemoved && !listener.life.IsGone(); });
}

void ListenerList::Blank(Listener& listener) {
    listener.isRemoved = true;
    hasBlanks = true;
}

void ListenerList::Tidy() {
    if (walkers > 0 || !hasBlanks) return;
    hasBlanks = false;
    // What goes with a listener may change this list again, so it goes last.
    auto kept = std::stable_partition(listeners.begin(), listeners.end(),
                                      [](const Listener& listener) { return !listener.isRemoved; });
    std::vector<Listener> gone(std::make_move_iterator(kept), std::make_move_iterator(listeners.end()));
    listeners.erase(kept, listeners.end());
}

} // namespace engine
