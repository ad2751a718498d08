#pragma once
#include "engine/assets/DataAsset.h"
#include "game/backend/core/ConfigAPI.h"

#include <memory>

namespace engine {
class Classes;
}

namespace game {

class APIData;

/// Holds the settings of the backend services, for as long as the game runs, and the state of the current login.
class APIManager : public engine::DataAsset {
public:
    ConfigAPI config;
    std::shared_ptr<APIData> data;
    REFLECT(APIManager, config)

    static APIManager& Instance();
    static ConfigAPI& Config() { return Instance().config; }
    /// Another object after each logout: ask anew instead of keeping it.
    static APIData& Data() { return *Instance().data; }

    /// Begins an empty session.
    static void ClearLogout();
    /// The same, and forgets all preferences of the player.
    static void ClearData();
};

void AddBackendClasses(engine::Classes& classes);

} // namespace game
