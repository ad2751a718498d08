#include "engine/core/Event.h"

#include <algorithm>

namespace engine {

void ListenerList::Add(Listener listener) {
    if (listeners.size() == listeners.capacity()) {
        // An event that is rarely posted would otherwise collect the listeners of ended objects without bound.
        for (Listener& old : listeners) {
            if (old.life.IsGone()) Blank(old);
        }
        Tidy();
    }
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
    // Destroy the closures first and as if in a walk: their destructors may change this list again.
    ++walkers;
    while (std::exchange(hasBlanks, false)) {
        for (std::size_t i = 0; i < listeners.size(); ++i) { // NOLINT(modernize-loop-convert): the list may grow
            if (listeners[i].isRemoved && listeners[i].action) std::exchange(listeners[i].action, nullptr);
        }
    }
    --walkers;
    std::erase_if(listeners, [](const Listener& listener) { return listener.isRemoved; });
}

} // namespace engine
