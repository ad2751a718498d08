#pragma once
#include "engine/data/Reflect.h"

namespace engine {

/// One client of a server. A client that connects again gets a new id.
enum class ConnectionId : std::uint16_t { Server = 0, None = 0xFFFF };
REFLECT_ENUM(ConnectionId, Server, None)

enum class ConnectionState { Stopped, Starting, Started, Stopping };
REFLECT_ENUM(ConnectionState, Stopped, Starting, Started, Stopping)

/// Where a server listens, and by what a client knows it.
struct ServerAddress {
    std::string host = "127.0.0.1";
    std::uint16_t port = 0;
    /// SHA-256 of the server's public key, in hex. Without it the server needs a certificate for `host`.
    std::string fingerprint;
};

struct ListenOptions {
    std::string address = "127.0.0.1";
    std::uint16_t port = 0; // 0: any free one
    /// PEM files. Without them the server makes a fresh key, and clients need its fingerprint.
    std::string certificateFile, privateKeyFile;
};

} // namespace engine
