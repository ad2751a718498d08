#pragma once
#include "engine/core/App.h"

#include <string>
#include <string_view>

namespace game {

/// Keeps the logins of game servers apart, so that none is sent what opens the player's account on another.
class ServerScope {
public:
    /// For any server but the game's own, whose port changes from start to start.
    void UseForeign(const std::string& url);

    /// The preference in which this server's record lies: "Login", or "Login@http://host:8137/".
    std::string Key(std::string_view record) const;
    /// What this server knows the device by. It tells nothing about the ids that others know.
    const std::string& DeviceId() const;

private:
    std::string server; // empty for the game's own
    std::string deviceId;
};

inline const engine::PerApp<ServerScope> serverScope;

} // namespace game
