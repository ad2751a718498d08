#pragma once
#include <stdexcept>

namespace game {

/// A failed step of the share platform or a wallet. Its message is meant for the player as it is.
class SDKGuildHelperException : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

} // namespace game
