/*
 * Passes the game's calls on to a server half and a client half, which are made together, share
 * `objects` and never run at the same time. The loop drives both: BeginFrame on input, EndFrame on
 * drawing. EndFrame also looks after retired transports until they have finished closing.
 * Broadcasts take the same way from either side: SendBroadcast puts a key made from the record's
 * name before its bytes, and HandleBroadcast uses it to find the listeners and checks who may
 * send.
 */
#include "engine/network/Network.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/network/NetworkClient.h"
#include "engine/network/NetworkServer.h"
#include "engine/network/UdpNetwork.h"

namespace engine {
namespace {

std::uint16_t BroadcastKey(const Type& record) {
    // Keeps the low 16 bits, so 0x12345678 becomes 0x5678. Both sides work out the key themselves,
    // so a record must have the same name in both.
    return static_cast<std::uint16_t>(NameHash(record.name));
}

} // namespace

Network::Network()
    : objects(std::make_unique<NetworkObjects>()), server(std::make_unique<NetworkServer>(*this, *objects)),
      client(std::make_unique<NetworkClient>(*this, *objects)) {
    // Needs a current app, so a network can't be made before there is one.
    Loop& loop = App::Current().GetLoop();
    loop.onInput.Add(this, &Network::BeginFrame);
    loop.onDraw.Add(this, &Network::EndFrame); // after the waits for the end of the frame, which may send too
}

Network::~Network() = default;

void Network::Use(std::shared_ptr<TransportFactory> factory) {
    transports = std::move(factory);
}

TransportFactory& Network::Transports() {
    // UDP is only the default, made when a transport is first needed and no factory has been set
    // by then.
    if (!transports) transports = std::make_shared<UdpNetwork>();
    return *transports;
}

bool Network::IsServer() const {
    return server->IsRunning();
}

bool Network::IsClient() const {
    return client->State() == ConnectionState::Started;
}

NetworkComponent* Network::Find(std::uint16_t objectId, std::uint8_t componentIndex) const {
    return objects->Find(objectId, componentIndex);
}

void Network::BeginFrame() {
    server->BeginFrame();
    client->BeginFrame();
}

void Network::EndFrame() {
    server->EndFrame();
    client->EndFrame();
    // No half drives these any longer. What they still receive is dropped, and erasing one
    // destroys it.
    std::erase_if(closing, [](const std::unique_ptr<Transport>& transport) {
        transport->Receive();
        transport->Flush();
        return !transport->IsClosing();
    });
}

void Network::Retire(std::unique_ptr<Transport> transport) {
    transport->Flush();
    // A transport with nothing left to finish is destroyed on return; the others live on in
    // `closing`.
    if (transport->IsClosing()) closing.push_back(std::move(transport));
}

// Server

void Network::StartServer(const ListenOptions& options) {
    // A client that is starting or stopping is in the way too. The check comes before Listen, so a
    // refused start takes no port.
    if (IsServer() || ClientState() != ConnectionState::Stopped) throw std::logic_error("the network is in use");
    // Listen may throw, for example for a port that is taken, and the server is then not started.
    server->Start(Transports().Listen(options));
}

void Network::StopServer() {
    server->Stop();
}

ServerAddress Network::ListeningAt() const {
    return server->Address();
}

void Network::SetAuthenticator(Authenticator& authenticator) {
    server->SetAuthenticator(authenticator);
    authenticator.InitializeOnce(*this);
}

bool Network::IsConnected(ConnectionId connection) const {
    // A client that is being parted from is still found, but no longer counts as connected.
    return server->Find(connection) && !server->Find(connection)->parting;
}

bool Network::IsAuthenticated(ConnectionId connection) const {
    return server->Find(connection) && server->Find(connection)->isAdmitted;
}

void Network::SetUserId(ConnectionId connection, int userId) {
    if (auto* found = server->Find(connection)) found->userId = userId;
}

std::optional<int> Network::UserIdOf(ConnectionId connection) const {
    auto* found = server->Find(connection);
    // Empty both for an unknown connection and for one that has no user id yet.
    return found ? found->userId : std::nullopt;
}

double Network::SilenceOf(ConnectionId connection) const {
    return server->SilenceOf(connection);
}

ConnectionId Network::Sender() const {
    return server->Sender();
}

void Network::Disconnect(ConnectionId connection, Parting parting) {
    server->Disconnect(connection, parting);
}

SceneObject& Network::Spawn(std::string_view templatePath, const SpawnOptions& options) {
    return server->Spawn(templatePath, options);
}

void Network::SpawnSceneObjects() {
    server->SpawnSceneObjects();
}

void Network::Despawn(NetworkComponent& component) {
    server->Despawn(component.ObjectId());
}

void Network::GiveOwnership(NetworkComponent& component, ConnectionId owner) {
    server->GiveOwnership(component.ObjectId(), owner);
}

// Client

bool Network::StartClient(const ServerAddress& address) {
    // While the server runs this returns false and leaves the client alone, where StartServer
    // would throw.
    return !IsServer() && client->Start(address);
}

void Network::StopClient() {
    client->Stop();
}

ConnectionState Network::ClientState() const {
    return client->State();
}

ConnectionId Network::Self() const {
    return client->Self();
}

double Network::ShownFrame() const {
    return client->ShownFrame();
}

double Network::RoundTripTime() const {
    return IsClient() ? client->RoundTripTime() : 0;
}

// Broadcasts

Event<ConnectionId, WireReader>& Network::ListenersOf(const Type& type, Senders senders) {
    // The first call for a type makes its entry. Later ones share the event, and the last
    // `senders` given holds for all its listeners.
    BroadcastListeners& listeners = broadcasts[BroadcastKey(type)];
    listeners.senders = senders;
    return listeners.event;
}

void Network::SendBroadcast(ConnectionId to, const Type& type, const WireWriter& record) {
    WireWriter message = MessageOf(MessageKind::Broadcast, BroadcastKey(type));
    message.bytes += record.bytes;
    // Only a server can choose the receiver. A client has just its server to post to, so `to` is
    // ignored there.
    if (IsServer()) return server->Post(to, std::move(message));
    if (IsClient()) return client->Post(message);
    Log::Warning("{} can't be sent without a connection", type.name);
}

void Network::HandleBroadcast(ConnectionId from, bool isAuthenticated, WireReader& reader) {
    // The message's kind has been read by now, so the key comes next and the record after it.
    auto found = broadcasts.find(reader.Raw<std::uint16_t>());
    if (found == broadcasts.end()) throw BadMessage("an unknown broadcast");
    Senders senders = found->second.senders;
    // Both sides of the comparison must agree: a record meant for the server to send is refused
    // from connection 3, and one meant for clients is refused from the server.
    if ((senders == Senders::Server) != (from == ConnectionId::Server))
        throw BadMessage("a broadcast of the other side");
    // Any other setting for clients lets a broadcast through before the admission.
    if (senders == Senders::AdmittedClients && !isAuthenticated) {
        throw BadMessage("a broadcast before the admission");
    }
    found->second.event.Post(from, reader);
}

} // namespace engine
