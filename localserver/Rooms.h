#pragma once
#include "engine/core/Watched.h"
#include "engine/network/Connection.h"

#include <filesystem>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <string>

namespace engine {
class MemoryNetwork;
}
namespace game {
class MatchServer;
class MatchServerProcess;
struct MatchServerSettings;
} // namespace game

namespace localserver {

/// Runs a match server for each match of the arena. Called on the server's thread, and never waits for a room.
class Rooms {
public:
    /// By match; the address is there once the room listens.
    using Addresses = std::map<std::string, std::optional<engine::ServerAddress>>;

    virtual ~Rooms() = default;
    /// A room that can't be started is simply never among the running ones.
    virtual void Open(const game::MatchServerSettings& settings) = 0;
    virtual Addresses Running() = 0;

    std::string backendUrl; // where the rooms reach the server, which sets it
};

/// Each room is a process of the `nimbara` that lies beside this program. They end with the server.
class ProcessRooms final : public Rooms {
public:
    /// A room's log stays in the folder unless the room ends well. Without a folder there are no logs.
    explicit ProcessRooms(std::filesystem::path logFolder);
    ~ProcessRooms() override;

    void Open(const game::MatchServerSettings& settings) override;
    Addresses Running() override;

private:
    std::filesystem::path LogOf(const std::string& match) const;

    std::filesystem::path logFolder;
    std::map<std::string, std::unique_ptr<game::MatchServerProcess>> processes;
};

/// For virtual time: each room is a second app on a `MemoryNetwork`. The app that is current when this is made joins
/// that network, and its frames run the rooms' frames.
class MemoryRooms final : public Rooms, public engine::Watched {
public:
    MemoryRooms();
    ~MemoryRooms() override;

    void Open(const game::MatchServerSettings& settings) override;
    Addresses Running() override;

    const std::shared_ptr<engine::MemoryNetwork> wires;

private:
    void RunFrames();
    void StartOrdered();

    std::map<std::string, std::unique_ptr<game::MatchServer>> rooms;
    double dueTime = 0; // seconds that the rooms are behind the app

    std::mutex lock; // for the two below; never held while a room runs, since that waits for the server
    std::vector<game::MatchServerSettings> ordered;
    Addresses addresses;
};

} // namespace localserver
