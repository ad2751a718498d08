#pragma once
#include "engine/network/Transport.h"

#include <random>

namespace engine {

/// Joins the apps of one process without sockets, by port alone. Each end counts delays on its own app's frames, so it
/// works on virtual time. The same seed loses the same packets.
///
///     auto wires = std::make_shared<MemoryNetwork>();
///     network->Use(wires); network->StartServer({.port = 7770});   // in the server's app
///     network->Use(wires); network->StartClient({.port = 7770});   // in each client's app
class MemoryNetwork final : public TransportFactory, public std::enable_shared_from_this<MemoryNetwork> {
public:
    explicit MemoryNetwork(unsigned seed = 1) : random(seed) {}

    double delay = 0; // seconds, one way
    /// The fraction of packets lost. A lost packet of calls comes a round trip later and holds up those behind it.
    double loss = 0;
    /// While it is set, poses are lost, and calls wait for its end.
    bool isBroken = false;

    std::unique_ptr<Transport> Listen(const ListenOptions& options) override;
    /// Where nobody listens, the attempt fails after `Transport::longestSilence`.
    std::unique_ptr<Transport> Connect(const ServerAddress& server) override;

    /// Breaks a client's line: both ends learn of it in their next frame, and what is under way is lost.
    void Cut(ConnectionId client);
    /// All bytes that servers have sent to this client.
    std::size_t BytesSentTo(ConnectionId client) const;

private:
    class End;

    std::map<std::uint16_t, End*> servers; // by port
    std::map<ConnectionId, End*> clients;
    std::map<ConnectionId, std::size_t> bytesSent;
    std::uint16_t lastPort = 7769;
    std::uint16_t lastClient = 0;
    std::mt19937 random;
};

} // namespace engine
