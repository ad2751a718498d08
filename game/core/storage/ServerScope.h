#pragma once
#include "engine/core/App.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace game {

/// Keeps the logins of game servers apart, so that none is sent what opens the player's account on another, and the
/// players who share this device.
class ServerScope {
public:
    /// For any server but the game's own, whose port changes from start to start.
    void UseForeign(const std::string& url);

    /// The preference in which this server's record lies: "Login", or "Login@http://host:8137/".
    std::string Key(std::string_view record) const;
    /// The same for what belongs to a player: "user_data_key#1001".
    std::string PlayerKey(std::string_view record) const;
    /// Whose `PlayerKey` it is; 0 before the first login.
    void SetPlayer(std::int32_t id) { player = id; }

    /// What this server knows the device by. It tells nothing about the ids that others know.
    const std::string& DeviceId() const;

private:
    std::string server; // empty for the game's own
    std::string deviceId;
    std::int32_t player = 0;
};

inline const engine::PerApp<ServerScope> serverScope;

} // namespace game
