#pragma once
#include "engine/network/SecureChannel.h"
#include "engine/network/Transport.h"

#include <enet/enet.h>

namespace engine {

/// The time since then on ENet's clock, in milliseconds.
enet_uint32 MillisecondsSince(enet_uint32 time);

/// Repeats what the peer has not acknowledged. To be called in every frame.
///
/// One lost packet holds up all calls behind it. So copies follow each at once, until it is acknowledged, and again
/// when it is overdue. ENet alone would double its wait at each loss and look only at the oldest packet's timer.
///
/// Nothing gets through a line that is `isSilent`. One packet at a time tries it; the others go out when it answers.
void ResendSoon(ENetPeer& peer, bool isSilent);

/// One encrypted connection, from ENet's connect event on.
class UdpLine {
public:
    /// Calls and poses need a session each: the replay window of a common one would drop calls that were resent after
    /// newer poses.
    enum Channel : enet_uint8 { tlsChannel, dtlsHandshakeChannel, dtlsChannel, channelCount };

    static constexpr std::size_t largestPacket = 64 * 1024; // bytes; ENet's own limit lets a stranger allocate 32 MB

    UdpLine(ENetPeer& peer, ConnectionId id) : id(id), peer(peer) {}

    bool HasBegun() const { return tls.has_value(); }
    bool IsOpen() const { return isOpen; }
    bool IsOverdue() const;
    std::size_t Backlog() const { return *backlog; }
    double RoundTripTime() const { return peer.roundTripTime / 1000.0; }
    /// Milliseconds since anything has come.
    enet_uint32 Silence() const { return MillisecondsSince(heardAt); }
    /// Longer than a line that works ever is.
    bool IsSilent() const { return Silence() > 700; }

    void BeginHandshakes(const Credentials& credentials);
    /// Notes in every frame whether anything has come.
    void Listen();
    /// Keeps a packet for `Read`.
    void Hold(enet_uint8 channel, const ENetPacket& packet);
    /// Throws when the other end breaks the rules.
    void Read(std::vector<Transport::Arrival>& arrivals);
    void Send(Lane lane, std::string_view bytes);

    const ConnectionId id;
    ENetPeer& peer;

private:
    void SplitStream(std::vector<Transport::Arrival>& arrivals);
    void Transmit(Channel channel, std::string_view bytes);
    void CountUntilFreed(ENetPacket& packet);

    std::optional<SecureChannel> tls, dtls;
    std::vector<std::pair<enet_uint8, std::string>> held;
    std::string stream; // plain text that is not a whole packet yet
    std::shared_ptr<std::size_t> backlog = std::make_shared<std::size_t>();
    enet_uint32 connectedAt = enet_time_get();
    enet_uint32 heardAt = connectedAt;
    enet_uint32 bytesHeard = 0;
    std::size_t handshakeBytes = 0;
    bool isOpen = false;
};

} // namespace engine
