#pragma once
#include "engine/core/Clock.h"

#include <filesystem>
#include <functional>
#include <memory>
#include <string>

namespace localserver {

class Rooms;

struct ServerOptions {
    std::filesystem::path folder;      // keeps the saved game; empty: it is gone with the server
    std::string address = "127.0.0.1"; // to listen on; any but a loopback address shares the server
    int port = 0;                      // 0: any free one
    bool stallInGameTime = false;      // for clients on a virtual clock
    /// None: the device's. Must outlive the server, and is read from another thread.
    const engine::Clock* clock = nullptr;
    bool isQuick = false; // for tests: doesn't wait for the disk, and hashes passwords cheaply

    // Everybody who has the game knows its keys, so a shared server accepts them only when it is told to.
    bool allowDeveloperCode = false;
    bool allowTestStore = false;
    std::string matchServerKey; // empty: a random one

    std::shared_ptr<Rooms> rooms; // none: every match of the arena fails

    /// Gets what only the server's owner may see, on the server's thread. None: it goes to the error stream.
    std::function<void(const std::string&)> tellOwner;
};

} // namespace localserver
