#pragma once
#include "engine/data/Reflect.h"

#include <string>

namespace game {

/// The token pair of the game server.
struct DataLoginToken {
    std::string access_token;
    std::string refresh_token; // buys a new pair
    REFLECT(DataLoginToken, access_token, refresh_token)
};

} // namespace game
