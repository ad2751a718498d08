#pragma once
#include "engine/network/Network.h"
#include "engine/network/NetworkObjects.h"
#include "engine/network/Transport.h"

namespace engine {

/// The server's half of `Network`, which documents its operations.
class NetworkServer : public Watched {
public:
    /// A token bucket that is refilled by the server's frames.
    class Allowance {
    public:
        Allowance(double perSecond, double reserve) : perSecond(perSecond), reserve(reserve), left(reserve) {}
        bool Take(std::int64_t frame);

    private:
        double perSecond, reserve, left;
        std::int64_t lastFrame = 0;
    };

    struct Connection {
        std::int64_t openedIn = 0; // frame
        bool hasSpoken = false;    // has sent a broadcast that strangers may send
        std::size_t bytesAsStranger = 0;
        bool isAdmitted = false;
        std::size_t firstMessage = 0; // of this frame's messages to all: those before it came before the admission
        std::optional<int> userId;
        std::optional<Network::Parting> parting;
        // Every mirror asks for its record, so an honest client sends hundreds of calls when it joins.
        Allowance messages{1000, 4000};
        Allowance logLines{10, 10};
    };

    NetworkServer(Network& manager, NetworkObjects& objects) : manager(manager), objects(objects) {}

    void Start(std::unique_ptr<Transport> listening);
    void Stop();
    bool IsRunning() const { return transport != nullptr; }
    ServerAddress Address() const { return transport ? transport->Address() : ServerAddress{}; }
    void SetAuthenticator(Authenticator& newAuthenticator);

    Connection* Find(ConnectionId id);
    ConnectionId Sender() const { return sender; }
    double SilenceOf(ConnectionId id) const { return transport ? transport->Silence(id) : 0; }
    void Disconnect(ConnectionId id, Network::Parting parting);

    SceneObject& Spawn(std::string_view templatePath, const SpawnOptions& options);
    void SpawnSceneObjects();
    void Despawn(std::uint16_t id);
    void GiveOwnership(std::uint16_t id, ConnectionId owner);
    void Call(NetworkComponent& component, std::uint8_t number, ConnectionId to, WireWriter message);
    /// `None` means all that are admitted.
    void Post(ConnectionId to, WireWriter message);

    void BeginFrame();
    void EndFrame();

private:
    struct Outgoing {
        ConnectionId to;
        std::string bytes;
        Ref<SceneObject> spawned; // of a spawn, whose place is added when the frame ends
        TimedPose place;
    };

    void Open(ConnectionId id);
    void OnAuthenticationResult(ConnectionId id, bool hasPassed);
    void Admit(ConnectionId id);
    void End(ConnectionId id);
    void Expel(ConnectionId id, std::string_view reason);
    void EnforceLimits();

    void Take(ConnectionId from, std::string_view packet);
    void Handle(ConnectionId from, WireReader message);
    void HandleCall(ConnectionId from, WireReader& message);
    bool MayLog(ConnectionId about);

    std::uint16_t NewId();
    void PostSpawn(ConnectionId to, const NetworkObject& object);
    void PostAllValues(ConnectionId to, const NetworkObject& object);
    void PostValue(ConnectionId to, const NetworkComponent& component, std::size_t number);
    void PostChangedValues(const NetworkObject& object);
    void DespawnDestroyed();
    void SendMessages();
    void SendPoses();
    bool IsPoseDue(NetworkObject& object) const;
    WireWriter StampedPacket() const;

    Network& manager;
    NetworkObjects& objects;
    std::unique_ptr<Transport> transport;
    Ref<Authenticator> authenticator;
    std::map<ConnectionId, Connection> connections;
    std::vector<Outgoing> outgoing;
    std::vector<std::uint32_t> goneFromScene;
    ConnectionId sender = ConnectionId::None;
    std::int64_t frame = 0;
    std::uint16_t lastId = 0;
    bool isStopping = false;
};

} // namespace engine
