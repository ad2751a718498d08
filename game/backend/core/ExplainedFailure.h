#pragma once
#include <stdexcept>

namespace game {

/// Says why something can't be done, in a sentence that the player is shown as it stands.
struct ExplainedFailure : std::runtime_error {
    using std::runtime_error::runtime_error;
};

} // namespace game
