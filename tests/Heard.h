#pragma once
#include "game/core/events/APIEventManager.h"

#include <vector>

/// Keeps copies of what is posted with one event.
template <class Payload>
struct Heard : engine::Watched {
    std::vector<Payload> all;

    explicit Heard(game::EventID id) { game::APIEventManager::Dispatcher().RegisterListener(id, this, &Heard::Keep); }
    void Keep(const Payload& payload) { all.push_back(payload); }
};
