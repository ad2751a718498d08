#pragma once
#include "engine/network/Connection.h"

namespace engine {

enum class Lane : std::uint8_t {
    Calls, // reliable and in order
    Poses  // neither; only from the server
};

/// Carries packets between a server and its clients. To a client the other end is `ConnectionId::Server`.
class Transport {
public:
    static constexpr std::size_t mostConnections = 32;
    static constexpr std::size_t largestPosePacket = 1100; // bytes; with all headers it still fits one datagram
    static constexpr double longestSilence = 5;            // seconds, after which the other end counts as gone

    struct Arrival {
        enum class Kind { Connected, Packet, Disconnected };
        Kind kind;
        ConnectionId from;
        Lane lane = Lane::Calls;
        std::string bytes;
    };

    virtual ~Transport() = default;

    /// Once a frame: all that has come since the last call. A failed attempt to connect is a `Disconnected`.
    virtual std::vector<Arrival> Receive() = 0;
    virtual void Send(ConnectionId to, Lane lane, std::string_view bytes) = 0;
    /// Once a frame, after the last `Send`.
    virtual void Flush() {}
    /// Ends a connection after what was sent to it. Nothing more arrives from it, not even `Disconnected`.
    virtual void Close(ConnectionId connection) = 0;
    /// Whether a closed connection still has packets under way.
    virtual bool IsClosing() const { return false; }
    /// Bytes that the other end has not taken yet.
    virtual std::size_t Backlog(ConnectionId connection) const = 0;
    /// In seconds; 0 for an unknown connection.
    virtual double RoundTripTime(ConnectionId connection) const = 0;
    /// Seconds since the other end's last sign of life; 0 for an unknown connection.
    virtual double Silence(ConnectionId connection) const = 0;

    /// Of a server: how clients reach it.
    virtual ServerAddress Address() const = 0;
};

/// Makes transports: on real sockets, or in memory.
class TransportFactory {
public:
    virtual ~TransportFactory() = default;
    /// Both throw when they can't even begin: a port that is taken, an unreadable key.
    virtual std::unique_ptr<Transport> Listen(const ListenOptions& options) = 0;
    virtual std::unique_ptr<Transport> Connect(const ServerAddress& server) = 0;
};

} // namespace engine
