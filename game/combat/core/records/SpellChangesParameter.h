#pragma once
#include <memory>

namespace game {

class Spell;
enum class SpellState;
enum class SpellStatus;

/// Posted with `EventID::SpellStateChanged` at every switch, also to the same state.
struct SpellStateChangesParameter {
    std::shared_ptr<game::Spell> Spell{};
    SpellState LastState{};
    SpellState NewState{};
};

/// Posted with `EventID::SpellStatusChanged` whenever the status is set, also to the same one.
struct SpellStatusChangesParameter {
    std::shared_ptr<game::Spell> Spell{};
    SpellStatus LastStatus{};
    SpellStatus NewStatus{};
};

} // namespace game
