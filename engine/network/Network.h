#pragma once
#include "engine/core/App.h"
#include "engine/core/Event.h"
#include "engine/network/NetworkComponent.h"

namespace engine {

class Network;
class NetworkClient;
class NetworkObjects;
class NetworkServer;
class Transport;
class TransportFactory;

/// Decides which connections a server admits, by broadcasts of its own.
class Authenticator : public Component {
public:
    /// Called by `Network::SetAuthenticator`, on a server and on a client alike.
    virtual void InitializeOnce(Network& manager) {}
    /// The server admits a connection that has passed, and ends another after the messages that wait for it.
    Event<ConnectionId, bool> OnAuthenticationResult;
};

struct SpawnOptions {
    glm::vec3 position{0};
    glm::quat rotation{1, 0, 0, 0};
    /// An object that is spawned with an owner is despawned when that connection stops.
    ConnectionId owner = ConnectionId::None;
};

/// One app's side of a match: the server or a client, never both.
///
/// Messages are received at the start of a frame and sent at its very end. A server runs `frameRate` frames a second.
/// A client plays calls and poses on one clock, three frames behind the newest that it has heard of.
///
/// A client that is admitted gets all objects, then their synced values, then their kept calls in the order last made.
/// The server trusts no client: a bad message is dropped and logged, and a flood ends the connection.
class Network : public Watched {
public:
    static constexpr double frameRate = 60;

    Network();
    ~Network() override;

    /// In place of real sockets, for the starts that follow.
    void Use(std::shared_ptr<TransportFactory> factory);

    bool IsServer() const;
    /// Whether this app is connected to a server.
    bool IsClient() const;
    /// Whether a stopped server or client still has last messages under way.
    bool IsClosing() const { return !closing.empty(); }
    NetworkComponent* Find(std::uint16_t objectId, std::uint8_t componentIndex) const;

    // Server

    /// Listens, and spawns the networked objects of the scene. Throws when it can't listen.
    void StartServer(const ListenOptions& options = {});
    /// Ends all connections after the messages that wait for them, and destroys what was spawned.
    void StopServer();
    ServerAddress ListeningAt() const;
    /// Without one, every connection is admitted at once.
    void SetAuthenticator(Authenticator& authenticator);
    /// `Started` or `Stopped`. During `Stopped` the connection's user id and the objects that it owns are still there.
    Event<ConnectionId, ConnectionState> onRemoteConnectionState;

    /// False as soon as the connection is being ended.
    bool IsConnected(ConnectionId connection) const;
    bool IsAuthenticated(ConnectionId connection) const;
    void SetUserId(ConnectionId connection, int userId);
    std::optional<int> UserIdOf(ConnectionId connection) const;
    /// Seconds since the connection's last sign of life. One that works gives several a second.
    double SilenceOf(ConnectionId connection) const;
    /// While the handler of a client's message runs: that client.
    ConnectionId Sender() const;
    enum class Parting { AfterMessages, AtOnce };
    /// The connection stops at the end of the frame.
    void Disconnect(ConnectionId connection, Parting parting = Parting::AfterMessages);

    /// Copies a template here and on every client. Throws when it is missing or has no networked component.
    SceneObject& Spawn(std::string_view templatePath, const SpawnOptions& options = {});
    /// Spawns the networked objects that came into the scene since the server started, such as those of a map. Every
    /// client must have them under the same names by the time it hears of them.
    void SpawnSceneObjects();
    /// Destroys the component's object everywhere. `Destroy` does that too, but without `OnServerStopped`.
    void Despawn(NetworkComponent& component);
    /// `None` takes the object back, and so does the end of the owner's connection.
    void GiveOwnership(NetworkComponent& component, ConnectionId owner);

    // Client

    /// False when the attempt could not even begin; the state goes from `Starting` to `Stopped` then, too.
    bool StartClient(const ServerAddress& address);
    void StopClient();
    ConnectionState ClientState() const;
    Event<ConnectionState> onClientConnectionState;
    /// This client's connection, from its admission until the next one.
    ConnectionId Self() const;
    /// The server's frame that the player sees now.
    double ShownFrame() const;
    /// Seconds to the server and back; 0 without a connection.
    double RoundTripTime() const;

    // Broadcasts: records that belong to no object

    enum class Senders { Server, AdmittedClients, AnyClient };
    /// All listeners of one record accept the same senders.
    template <class C, class R, class T>
    void OnBroadcast(C* owner, R (C::*handler)(ConnectionId, T), Senders senders) {
        ListenersOf(TypeOf<T>(), senders).Add(owner, [owner, handler](ConnectionId from, WireReader reader) {
            T message = reader.Read<T>();
            reader.ExpectEnd();
            (void)(owner->*handler)(from, std::move(message));
        });
    }
    /// From a client to `ConnectionId::Server`, or from the server to any one connection, admitted or not.
    template <class T>
    void Broadcast(ConnectionId to, const T& message) {
        WireWriter writer;
        writer.Write(message);
        SendBroadcast(to, TypeOf<T>(), writer);
    }

private:
    friend class NetworkClient;
    friend class NetworkServer;
    friend class RemoteCall;

    struct BroadcastListeners {
        Event<ConnectionId, WireReader> event;
        Senders senders = Senders::Server;
    };
    Event<ConnectionId, WireReader>& ListenersOf(const Type& type, Senders senders);
    void SendBroadcast(ConnectionId to, const Type& type, const WireWriter& record);
    void HandleBroadcast(ConnectionId from, bool isAuthenticated, WireReader& reader);
    TransportFactory& Transports();
    /// Keeps a transport until its last packets are out.
    void Retire(std::unique_ptr<Transport> transport);
    void BeginFrame();
    void EndFrame();

    std::shared_ptr<TransportFactory> transports;
    std::unique_ptr<NetworkObjects> objects;
    std::unique_ptr<NetworkServer> server;
    std::unique_ptr<NetworkClient> client;
    std::map<std::uint16_t, BroadcastListeners> broadcasts; // by the hash of the record's name
    std::vector<std::unique_ptr<Transport>> closing;
};

inline const PerApp<Network> network;

} // namespace engine
