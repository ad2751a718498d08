#pragma once
#include "game/backend/core/API.h"

namespace game {

/// Base of the clients that talk to the game server of the current environment as the logged-in player.
class GameServerClient : public API {
public:
    /// With the saved access token, read anew for every request.
    std::string Authorization() const override;
    std::string BaseUrl() const override;
};

} // namespace game
