#pragma once
#include "engine/network/Network.h"
#include "engine/network/NetworkObjects.h"
#include "engine/network/PoseTrack.h"
#include "engine/network/Transport.h"

namespace engine {

/// A client's half of `Network`, which documents its operations.
class NetworkClient {
public:
    NetworkClient(Network& manager, NetworkObjects& objects) : manager(manager), objects(objects) {}

    bool Start(const ServerAddress& server);
    void Stop();
    ConnectionState State() const { return state; }
    bool IsAdmitted() const { return state == ConnectionState::Started && isWelcome; }
    ConnectionId Self() const { return self; }
    double ShownFrame() const { return shownFrame; }
    double RoundTripTime() const { return transport ? transport->RoundTripTime(ConnectionId::Server) : 0; }
    void Post(const WireWriter& message) { outgoing.Text(message.bytes); }

    void BeginFrame();
    void EndFrame();

private:
    /// The messages of one of the server's frames.
    struct Batch {
        double frame;
        std::string messages;
    };

    void SetState(ConnectionState newState);
    void SendMessages();
    void Take(const Transport::Arrival& packet);
    void AdvanceClock();
    void PlayUpTo(double frame);
    void Play(const Batch& batch);
    void Handle(WireReader& message, double frame);
    void HandleWelcome(WireReader& message, double frame);
    void HandleSpawn(MessageKind kind, WireReader& message, double frame);
    void HandleDespawn(WireReader& message);
    void HandleValue(WireReader& message);
    SceneObject* FindInScene(std::uint32_t sceneKey);
    void StartNewcomers();
    void ShowPoses();

    Network& manager;
    NetworkObjects& objects;
    std::unique_ptr<Transport> transport;
    ConnectionState state = ConnectionState::Stopped;
    int attempt = 0; // tells a handler's reconnection from the connection whose packets are being read
    bool isWelcome = false;
    ConnectionId self = ConnectionId::None;
    WireWriter outgoing;

    double newestFrame = 0, shownFrame = 0;
    bool hasNews = false;
    std::deque<Batch> waiting;                 // until their frame is shown
    std::map<std::uint16_t, PoseTrack> tracks; // by id, because poses come before their object's spawn is played
    std::vector<std::uint16_t> newcomers;      // mirrors whose start hooks have not run yet
};

} // namespace engine
