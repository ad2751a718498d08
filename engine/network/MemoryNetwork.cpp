/*
 * Carries packets by putting them straight into the receiving end's queues, each with the time at
 * which it is due. Listen and Connect enter the ends in the network's maps, Join links a client
 * with its server in both directions, and Receive hands out what has come due. Ends know each
 * other by plain pointers, so an end that goes takes itself out of its peers and the maps. Delay,
 * loss and `isBroken` are read at each call and can change at any time.
 */
#include "engine/network/MemoryNetwork.h"

#include "engine/core/Time.h"

#include <deque>
#include <fmt/format.h>

namespace engine {

/// The transport of one server or one client.
class MemoryNetwork::End final : public Transport {
public:
    End(std::shared_ptr<MemoryNetwork> wires, ConnectionId self, std::uint16_t port)
        : wires(std::move(wires)), self(self), port(port) {}

    ~End() override {
        while (!peers.empty()) Close(peers.begin()->first);
        IsServer() ? wires->servers.erase(port) : wires->clients.erase(self);
    }

    void Join(End& server) {
        for (auto [from, to] : {std::pair{this, &server}, {&server, this}}) {
            from->peers[to->self] = to;
            // Both ends learn of the connection a round trip later: with a delay of 0.05, after
            // 0.1 seconds.
            to->Expect({Arrival::Kind::Connected, from->self}, 2 * wires->delay);
        }
    }

    void GiveUpAfter(double seconds) { Expect({Arrival::Kind::Disconnected, ConnectionId::Server}, seconds); }

    void Cut() {
        if (peers.empty()) return;
        // A client's only peer is its server. The reference is taken first because Forget erases
        // the map entry.
        End& server = *peers.begin()->second;
        for (auto [from, to] : {std::pair{this, &server}, {&server, this}}) {
            // Forget empties the queues from this sender, so the notice of the end has to be
            // queued after it.
            to->Forget(from->self);
            to->Expect({Arrival::Kind::Disconnected, from->self}, 0);
        }
    }

    std::vector<Arrival> Receive() override {
        // Summed frame times can fall just short of a due time, and the packet would then come a
        // frame late.
        constexpr double rounding = 1e-6;
        now = Time::UnscaledNow();
        std::vector<Arrival> arrived;
        // `now` has moved on but `heardAt` has not, so Silence grows for as long as the line is
        // broken.
        if (wires->isBroken) return arrived;
        heardAt = now;
        for (auto& [source, queue] : queues) {
            // Stops at the first packet that isn't due, even if later ones are. This keeps the
            // order within a lane and lets a resent call hold up those behind it.
            for (; !queue.empty() && queue.front().due <= now + rounding; queue.pop_front()) {
                backlog -= queue.front().arrival.bytes.size();
                arrived.push_back(std::move(queue.front().arrival));
            }
        }
        return arrived;
    }

    void Send(ConnectionId to, Lane lane, std::string_view bytes) override {
        constexpr double resendPause = 0.04; // seconds beyond a round trip after which a loss is noticed
        if (!peers.contains(to)) return;
        // Counted once for each packet, before it may get lost; resends add nothing.
        if (IsServer()) wires->bytesSent[to] += bytes.size();
        // Calls are still queued, and wait because Receive hands out nothing while the line is
        // broken.
        if (wires->isBroken && lane == Lane::Poses) return;
        double delay = wires->delay;
        // Each round is one loss. With a delay of 0.05, two losses make 0.05 + 2 * (0.1 + 0.04) =
        // 0.33 seconds. The limit on the delay ends the loop even when every packet is lost.
        while (wires->loss > 0 && delay < longestSilence && std::bernoulli_distribution(wires->loss)(wires->random)) {
            if (lane == Lane::Poses) return;
            delay += 2 * wires->delay + resendPause;
        }
        peers[to]->Expect({Arrival::Kind::Packet, self, lane, std::string(bytes)}, delay);
    }

    void Close(ConnectionId connection) override {
        if (peers.contains(connection)) {
            // The other end can't send here any more, but hears of it only after the delay. Unlike
            // with Cut, what is already under way to it still arrives.
            peers[connection]->peers.erase(self);
            peers[connection]->Expect({Arrival::Kind::Disconnected, self}, wires->delay);
        }
        Forget(connection);
    }

    std::size_t Backlog(ConnectionId connection) const override {
        auto peer = peers.find(connection);
        return peer == peers.end() ? 0 : peer->second->backlog;
    }

    double RoundTripTime(ConnectionId connection) const override {
        return peers.contains(connection) ? 2 * wires->delay : 0;
    }

    double Silence(ConnectionId connection) const override { return peers.contains(connection) ? now - heardAt : 0; }

    ServerAddress Address() const override { return {.port = port}; }

private:
    struct UnderWay {
        double due; // on this end's clock
        Arrival arrival;
    };

    bool IsServer() const { return self == ConnectionId::Server; }

    void Expect(Arrival arrival, double delay) {
        backlog += arrival.bytes.size();
        // This runs on the receiver, so `now` is the receiver's time at its last Receive and not
        // the sender's.
        queues[{arrival.from, arrival.lane}].push_back({now + delay, std::move(arrival)});
    }

    void Forget(ConnectionId connection) {
        peers.erase(connection);
        for (Lane lane : {Lane::Calls, Lane::Poses}) {
            for (const UnderWay& lost : queues[{connection, lane}]) backlog -= lost.arrival.bytes.size();
            queues.erase({connection, lane});
        }
    }

    std::shared_ptr<MemoryNetwork> wires;
    ConnectionId self;
    std::uint16_t port;
    double now = Time::UnscaledNow();
    double heardAt = now;
    std::map<ConnectionId, End*> peers;
    std::map<std::pair<ConnectionId, Lane>, std::deque<UnderWay>> queues; // by sender
    std::size_t backlog = 0;
};

std::unique_ptr<Transport> MemoryNetwork::Listen(const ListenOptions& options) {
    std::uint16_t port = options.port;
    if (servers.contains(port)) throw std::runtime_error(fmt::format("port {} is taken", port));
    while (port == 0 || servers.contains(port)) port = ++lastPort;
    auto server = std::make_unique<End>(shared_from_this(), ConnectionId::Server, port);
    servers[port] = server.get();
    return server;
}

std::unique_ptr<Transport> MemoryNetwork::Connect(const ServerAddress& server) {
    // Counting starts at 1, as 0 is the server's id.
    auto id = static_cast<ConnectionId>(++lastClient);
    auto client = std::make_unique<End>(shared_from_this(), id, server.port);
    clients[id] = client.get();
    // Looked up only now: a server that starts later doesn't get this client.
    if (servers.contains(server.port)) {
        client->Join(*servers[server.port]);
    } else {
        client->GiveUpAfter(Transport::longestSilence);
    }
    return client;
}

void MemoryNetwork::Cut(ConnectionId client) {
    if (clients.contains(client)) clients[client]->Cut();
}

std::size_t MemoryNetwork::BytesSentTo(ConnectionId client) const {
    auto found = bytesSent.find(client);
    return found == bytesSent.end() ? 0 : found->second;
}

} // namespace engine
