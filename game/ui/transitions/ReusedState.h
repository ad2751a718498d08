#pragma once
#include "engine/core/App.h"
#include "engine/screens/TransitionMethod.h"

#include <memory>
#include <vector>

namespace game {

/// Base of transition states of one class `S`, which are used again.
template <class S>
class ReusedState : public engine::TransitionState {
public:
    static S& Take() {
        if (spares->empty()) return *new S;
        S* state = spares->back().release();
        spares->pop_back();
        return *state;
    }
    void Despawn() override { spares->emplace_back(static_cast<S*>(this)); }

private:
    inline static const engine::PerApp<std::vector<std::unique_ptr<S>>> spares;
};

} // namespace game
