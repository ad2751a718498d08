/*
 * Runs the server one frame at a time: BeginFrame takes what has arrived and runs its handlers,
 * EndFrame sends what the frame has produced. Messages wait in `outgoing` and go to a client as
 * one packet in the order of posting, while poses travel in packets of their own. A connection
 * begins as a stranger under tight limits, and its admission replays the present state to it.
 * Disconnecting merely marks a connection; End closes it and settles what it owned. Handlers,
 * hooks and listeners may stop the server or remove connections and objects, so ids are looked up
 * again after them.
 */
#include "engine/network/NetworkServer.h"

#include "engine/core/Faults.h"
#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"

#include <algorithm>

namespace engine {
namespace {

constexpr int framesBetweenValues = 6;
constexpr int restingPoseRepeats = 4;        // a pose that has stopped changing is sent this many times more
constexpr int framesBetweenReminders = 60;   // and then this often, in case all of those were lost
constexpr std::size_t poseEntrySize = 12;    // bytes
constexpr std::size_t strangerBytes = 8192;  // all that a connection may send before it is admitted
constexpr int strangerFrames = 600;          // within which it must ask for admission
constexpr std::size_t mostBacklog = 1 << 20; // bytes that may wait for one client

// End erases from the map and its listeners may change it further, so such walks go over a copy of
// the ids.
template <class Map>
std::vector<ConnectionId> IdsIn(const Map& connections) {
    std::vector<ConnectionId> ids;
    for (const auto& [id, connection] : connections) ids.push_back(id);
    return ids;
}

TimedPose PlaceOf(const SceneObject& object, std::int64_t frame) {
    return {static_cast<double>(frame), object.GetTransform().Position(), object.GetTransform().Rotation()};
}

} // namespace

// Refills by the frames since the last question, up to the reserve, then takes one. With 10 a
// second and a reserve of 10, the eleventh question within a frame is refused, and a second's
// worth of frames later ten more pass. The fraction that is left below one is kept for the next
// time.
bool NetworkServer::Allowance::Take(std::int64_t frame) {
    auto frames = static_cast<double>(frame - std::exchange(lastFrame, frame));
    left = std::min(reserve, left + perSecond * frames / Network::frameRate);
    if (left < 1) return false;
    left -= 1;
    return true;
}

// The transport has to be set first, because SpawnSceneObjects does nothing without one. The keys
// of despawned scene objects belong to the former run.
void NetworkServer::Start(std::unique_ptr<Transport> listening) {
    transport = std::move(listening);
    goneFromScene.clear();
    SpawnSceneObjects();
}

void NetworkServer::Stop() {
    // The hooks and listeners below may call Stop again; the flag makes that call return at once.
    if (!transport || std::exchange(isStopping, true)) return;
    // Must come before the marks, since SendMessages passes over connections that part at once.
    SendMessages();
    // Marked together before the first one ends, so that a listener can't have one of the others
    // admitted in between.
    for (auto& [id, connection] : connections) connection.parting = Network::Parting::AtOnce;
    for (ConnectionId id : IdsIn(connections)) End(id);
    objects.RemoveAll(&NetworkComponent::OnServerStopped);
    // What the ending connections and the stop hooks have posted has no receiver any more, and
    // must not reach the clients of a later run.
    outgoing.clear();
    manager.Retire(std::move(transport));
    isStopping = false;
}

// Connections

void NetworkServer::SetAuthenticator(Authenticator& newAuthenticator) {
    // Otherwise a late result of the former authenticator could still admit a connection.
    if (authenticator) authenticator->OnAuthenticationResult.RemoveAllOf(this);
    authenticator = &newAuthenticator;
    authenticator->OnAuthenticationResult.Add(this, &NetworkServer::OnAuthenticationResult);
}

NetworkServer::Connection* NetworkServer::Find(ConnectionId id) {
    auto found = connections.find(id);
    return found == connections.end() ? nullptr : &found->second;
}

void NetworkServer::Open(ConnectionId id) {
    connections[id] = {.openedIn = frame};
    // An authenticator that has been destroyed admits nobody.
    if (!authenticator && !authenticator.IsGone()) Admit(id);
    // Told after the admission, so without an authenticator the listeners already see an admitted
    // connection.
    RunNetworkHook("A listener of new connections",
                   [&] { manager.onRemoteConnectionState.Post(id, ConnectionState::Started); });
}

void NetworkServer::OnAuthenticationResult(ConnectionId id, bool hasPassed) {
    // A refused client still gets the messages that were posted to it in this frame, such as the
    // reason.
    hasPassed ? Admit(id) : Disconnect(id, Network::Parting::AfterMessages);
}

void NetworkServer::Admit(ConnectionId id) {
    Connection* connection = Find(id);
    // A second result for the same connection is ignored, and one that is parting can't be
    // admitted any more.
    if (!connection || connection->isAdmitted || connection->parting) return;
    connection->isAdmitted = true;
    // Messages to all that wait already tell of changes which the replay below contains. With 7
    // waiting, those at 0 to 6 are passed over for this client unless they are addressed to it.
    connection->firstMessage = outgoing.size();
    Post(id, MessageOf(MessageKind::Welcome, id));
    // A client has the scene's objects from its own scene, so it must be told which of them are no
    // longer there.
    for (std::uint32_t key : goneFromScene) Post(id, MessageOf(MessageKind::SceneObjectGone, key));
    // All objects first: what follows may refer to any of them.
    for (auto& [objectId, object] : objects) PostSpawn(id, object);
    for (auto& [objectId, object] : objects) PostAllValues(id, object);
    // Kept calls follow the values, so their handlers find the objects and values in place.
    for (auto& [objectId, object] : objects) {
        for (const NetworkObject::KeptCall& call : object.keptCalls) outgoing.push_back({id, call.message});
    }
}

void NetworkServer::Disconnect(ConnectionId id, Network::Parting parting) {
    Connection* connection = Find(id);
    // The first parting stands: a connection that still waits for its last messages isn't cut off
    // by a later call.
    if (connection && !connection->parting) connection->parting = parting;
}

void NetworkServer::Expel(ConnectionId id, std::string_view reason) {
    Log::Warning("Connection {} is ended: {}", fmt::underlying(id), reason);
    Disconnect(id, Network::Parting::AtOnce);
}

void NetworkServer::End(ConnectionId id) {
    if (!Find(id)) return;
    Disconnect(id, Network::Parting::AtOnce);
    transport->Close(id);
    RunNetworkHook("A listener of stopped connections",
                   [&] { manager.onRemoteConnectionState.Post(id, ConnectionState::Stopped); });
    // Erased after the listeners, who can still look the connection up, and before the objects are
    // settled, so that messages about those are no longer queued for it alone.
    connections.erase(id);
    for (std::uint16_t objectId : objects.Ids()) {
        NetworkObject* object = objects.Find(objectId);
        if (!object || object->owner != id) continue;
        // An object that was spawned for an owner goes with it; one that was handed over later
        // stays, without an owner.
        object->endsWithOwner ? Despawn(objectId) : GiveOwnership(objectId, ConnectionId::None);
    }
}

// Expel does no more than mark the connection, so the map can be walked directly. EndFrame closes
// the marked ones.
void NetworkServer::EnforceLimits() {
    for (auto& [id, connection] : connections) {
        if (connection.parting) continue;
        // A stranger who has sent a broadcast may wait longer for the authenticator's answer. One
        // that opened in frame 100 and stays mute is expelled in frame 701.
        bool isMute = !connection.isAdmitted && !connection.hasSpoken;
        if (isMute && frame - connection.openedIn > strangerFrames) Expel(id, "it did not ask for admission");
        if (transport->Backlog(id) > mostBacklog) Expel(id, "it does not take its messages");
    }
}

// Receiving

void NetworkServer::BeginFrame() {
    if (!transport) return;
    // Advances here alone, so everything within a frame bears the same number. It runs on when the
    // server is started again.
    ++frame;
    for (const Transport::Arrival& arrival : transport->Receive()) {
        if (!transport) return; // a handler has stopped the server
        switch (arrival.kind) {
        case Transport::Arrival::Kind::Connected: Open(arrival.from); break;
        case Transport::Arrival::Kind::Packet: Take(arrival.from, arrival.bytes); break;
        case Transport::Arrival::Kind::Disconnected: End(arrival.from); break;
        }
    }
}

// A packet is a row of messages, each with its length in front. One bad message is dropped and the
// rest are read on, as long as the sender is still connected and not parting.
void NetworkServer::Take(ConnectionId from, std::string_view packet) {
    auto isHeard = [&] { return Find(from) && !Find(from)->parting; };
    if (!isHeard()) return;
    // Counted by whole packets before anything in them is read: 8192 bytes in total still pass,
    // one more does not.
    if (!Find(from)->isAdmitted && (Find(from)->bytesAsStranger += packet.size()) > strangerBytes) {
        return Expel(from, "too much before its admission");
    }
    WireReader reader(packet);
    do {
        // Taken before the message is read, so malformed and empty ones use up the allowance too.
        if (!Find(from)->messages.Take(frame)) return Expel(from, "too many messages");
        // Declared outside the try, so that the catch can tell whether the length was readable.
        std::optional<WireReader> message;
        try {
            message.emplace(reader.Text());
            // Handle works on a reader of this one message, so what a handler leaves unread
            // doesn't shift the next message.
            Handle(from, *message);
        } catch (const BadMessage& error) {
            if (MayLog(from))
                Log::Warning("A message of connection {} is dropped: {}", fmt::underlying(from), error.what());
            if (!message) return; // without its length, the next message can't be found
        }
    } while (isHeard() && !reader.IsAtEnd());
}

void NetworkServer::Handle(ConnectionId from, WireReader message) {
    // Clears the sender on the way out, by an exception as well, so Sender() names a client only
    // while its message is handled.
    struct SenderScope {
        ConnectionId& sender;
        ~SenderScope() { sender = ConnectionId::None; }
    } scope{sender};
    sender = message.sender = from;
    auto failure = FailureOf([&] {
        switch (message.Raw<MessageKind>()) {
        case MessageKind::Call: return HandleCall(from, message);
        case MessageKind::Broadcast:
            manager.HandleBroadcast(from, Find(from)->isAdmitted, message);
            // Looked up again, because the handler may have ended the connection. A broadcast
            // whose handler throws doesn't count, and the stranger's time runs on.
            if (Connection* connection = Find(from)) connection->hasSpoken = true;
            return;
        default: throw BadMessage("not for a client to say");
        }
    });
    if (failure && MayLog(from)) Faults::Report("The handler of a client's message failed: {}", *failure);
}

void NetworkServer::HandleCall(ConnectionId from, WireReader& message) {
    // Take has just made sure that the sender exists, so the lookup can be dereferenced.
    if (!Find(from)->isAdmitted) throw BadMessage("a call before the admission");
    objects.RunCall(message, [&](const NetworkComponent& component, const CallInfo& call) {
        if (!call.GoesToServer()) throw BadMessage("not for a client to call");
        if (call.route == CallRoute::ServerFromOwner && component.Owner() != from) throw BadMessage("not the owner");
    });
}

// Asking uses up a line of the allowance, so this is called only when there is something to log. A
// connection that has already gone isn't limited.
bool NetworkServer::MayLog(ConnectionId about) {
    Connection* connection = Find(about);
    return !connection || connection->logLines.Take(frame);
}

// Objects

std::uint16_t NetworkServer::NewId() {
    // Ids go round, so that a call to an object that has just gone can't reach a new one.
    for (int tries = 0; tries < noObject; ++tries) {
        // The 16 bits wrap round to 0 after the highest id. With `lastId` at 4 and the objects 5
        // and 6 alive, the next id is 7.
        if (++lastId != noObject && !objects.Find(lastId)) return lastId;
    }
    throw std::length_error("too many networked objects");
}

SceneObject& NetworkServer::Spawn(std::string_view templatePath, const SpawnOptions& options) {
    if (!transport) throw std::logic_error(fmt::format("only a running server can spawn {}", templatePath));
    TimedPose place{static_cast<double>(frame), options.position, options.rotation};
    NetworkObject* object = objects.AddCopy(NewId(), templatePath, place);
    if (!object) throw std::invalid_argument(fmt::format("{} is no template with a networked component", templatePath));
    object->templatePath = templatePath;
    object->owner = options.owner;
    object->endsWithOwner = options.owner != ConnectionId::None;
    object->lastMove = place;
    // Taken out now, because the hook below may despawn the object and with it the entry that
    // `object` points to.
    SceneObject& copy = *object->object;
    // Queued before the hook runs, so the calls that the hook makes reach a client after the spawn
    // they refer to.
    PostSpawn(ConnectionId::None, *object);
    objects.Tell(object->id, "OnServerStarted", &NetworkComponent::OnServerStarted);
    return copy;
}

void NetworkServer::SpawnSceneObjects() {
    if (!transport) return;
    std::vector<std::uint16_t> spawned;
    for (std::uint32_t key : objects.SearchScene()) {
        NetworkObject* object = objects.AddFromScene(NewId(), key);
        // Keys stay listed for objects that are gone or already spawned, so this may be called
        // again and adds just the new ones.
        if (!object) continue;
        PostSpawn(ConnectionId::None, *object);
        spawned.push_back(object->id);
    }
    // The hooks wait until the whole scene is added and posted, so each can refer to the other
    // objects.
    for (std::uint16_t id : spawned) objects.Tell(id, "OnServerStarted", &NetworkComponent::OnServerStarted);
}

void NetworkServer::Despawn(std::uint16_t id) {
    NetworkObject* object = objects.Find(id);
    if (!transport || !object || object->isStopping) return;
    // Remembered for clients that are admitted later.
    if (object->sceneKey) goneFromScene.push_back(*object->sceneKey);
    // Remove erases the entry and leaves an object of the scene standing, so the reference is kept
    // to destroy that object here.
    Ref<SceneObject> going = object->object;
    objects.Remove(id, &NetworkComponent::OnServerStopped);
    Destroy(going);
    // Posted after the stop hook, so that the hook's last calls still find the mirror.
    Post(ConnectionId::None, MessageOf(MessageKind::Despawn, id));
}

// Finds objects that were destroyed without Despawn by their empty reference. They are listed
// first, since Despawn erases from the table.
void NetworkServer::DespawnDestroyed() {
    std::vector<std::uint16_t> destroyed;
    for (auto& [id, object] : objects) {
        if (!object.object) destroyed.push_back(id);
    }
    for (std::uint16_t id : destroyed) Despawn(id);
}

void NetworkServer::GiveOwnership(std::uint16_t id, ConnectionId owner) {
    NetworkObject* object = objects.Find(id);
    // Without this an object could belong to a connection that has ended already, and no End would
    // come to settle it.
    if (!Find(owner)) owner = ConnectionId::None;
    if (!transport || !object || object->owner == owner) return;
    object->owner = owner;
    object->endsWithOwner = false;
    Post(ConnectionId::None, MessageOf(MessageKind::Owner, id, owner));
}

// Sending

void NetworkServer::Post(ConnectionId to, WireWriter message) {
    // With nobody connected nothing is queued or lost, since an admission replays the state as it
    // is then.
    if (!connections.empty()) outgoing.push_back({to, std::move(message.bytes)});
}

void NetworkServer::Call(NetworkComponent& component, std::uint8_t number, ConnectionId to, WireWriter message) {
    CallRoute route = component.remoteCalls[number]->route;
    // A client that isn't admitted hasn't been told of the objects yet, so a call to one would
    // mean nothing to it.
    if (route == CallRoute::One && !(Find(to) && Find(to)->isAdmitted)) return;
    if (route == CallRoute::ObserversKept) {
        // The order matters: two calls may set the same thing.
        auto& kept = component.spawned->keptCalls;
        std::uint8_t index = component.componentIndex;
        // The newest call of a kind replaces the older one and moves to the end: after A, B and
        // again A, the list holds B, A. This happens with nobody connected as well, for those who
        // come later.
        std::erase_if(kept, [&](const auto& older) { return older.component == index && older.number == number; });
        kept.push_back({index, number, message.bytes});
    }
    Post(to, std::move(message));
}

void NetworkServer::PostSpawn(ConnectionId to, const NetworkObject& object) {
    if (!object.object || connections.empty()) return;
    if (object.sceneKey)
        return Post(to, MessageOf(MessageKind::SceneObject, object.id, object.owner, *object.sceneKey));
    WireWriter message = MessageOf(MessageKind::Spawn, object.id, object.owner);
    message.Text(object.templatePath);
    // The reference marks this message as one that still needs its place. The place given here
    // serves if the object is gone before the frame ends.
    outgoing.push_back({to, std::move(message.bytes), object.object, PlaceOf(*object.object, frame)});
}

void NetworkServer::PostAllValues(ConnectionId to, const NetworkObject& object) {
    for (const Ref<NetworkComponent>& component : object.components) {
        if (!component) continue;
        for (std::size_t i = 0; i < component->syncedValues.size(); ++i) PostValue(to, *component, i);
    }
}

void NetworkServer::PostValue(ConnectionId to, const NetworkComponent& component, std::size_t number) {
    // The component and the value are named by their positions in their lists, so both sides must
    // have them in the same order.
    WireWriter message = MessageOf(MessageKind::Value, component.ObjectId(), component.componentIndex,
                                   static_cast<std::uint8_t>(number));
    component.syncedValues[number]->WriteSent(message);
    Post(to, std::move(message));
}

void NetworkServer::PostChangedValues(const NetworkObject& object) {
    for (const Ref<NetworkComponent>& reference : object.components) {
        NetworkComponent* component = reference.Get();
        for (std::size_t i = 0; component && i < component->syncedValues.size(); ++i) {
            SyncedValue& synced = *component->syncedValues[i];
            // The first change goes out at once. After a sending in frame 100 the next can come in
            // frame 106, and what changes in between is sent then as one message.
            if (!synced.HasChanged() || frame < synced.nextFrame) continue;
            synced.TakeForSending();
            synced.nextFrame = frame + framesBetweenValues;
            PostValue(ConnectionId::None, *component, i);
        }
    }
}

// The order matters. Destroyed objects go first, because IsPoseDue dereferences the scene object.
// Changed values are posted before the messages are sent, and marked connections are closed last,
// so that those parting after their messages get them.
void NetworkServer::EndFrame() {
    if (!transport) return;
    DespawnDestroyed();
    for (auto& [id, object] : objects) PostChangedValues(object);
    EnforceLimits();
    SendMessages();
    SendPoses();
    for (ConnectionId id : IdsIn(connections)) {
        if (Find(id) && Find(id)->parting) End(id);
    }
    // A listener in End may have stopped the server.
    if (transport) transport->Flush();
}

WireWriter NetworkServer::StampedPacket() const {
    WireWriter packet;
    // The wire carries the low 32 bits of the frame.
    packet.Raw(static_cast<std::uint32_t>(frame));
    return packet;
}

void NetworkServer::SendMessages() {
    for (Outgoing& message : outgoing) {
        // A message that isn't a spawn has a reference that was never set. A spawn whose object
        // has gone keeps the place from its posting, because the client expects one in the message
        // either way.
        if (!message.spawned && !message.spawned.IsGone()) continue;
        // Whoever spawns an object places it afterwards.
        if (message.spawned) message.place = PlaceOf(*message.spawned, frame);
        WireWriter place;
        place.Write(message.place.position);
        place.Write(message.place.rotation);
        message.bytes += place.bytes;
    }
    for (auto& [id, connection] : connections) {
        if (connection.parting == Network::Parting::AtOnce) continue;
        WireWriter packet = StampedPacket();
        // A packet that holds nothing but its stamp isn't sent on this lane.
        std::size_t emptySize = packet.bytes.size();
        for (std::size_t i = 0; i < outgoing.size(); ++i) {
            bool isForAll = outgoing[i].to == ConnectionId::None;
            bool isForThis = isForAll ? connection.isAdmitted && i >= connection.firstMessage : outgoing[i].to == id;
            if (isForThis) packet.Text(outgoing[i].bytes);
        }
        // The index counted within this frame's queue, which is emptied below.
        connection.firstMessage = 0;
        if (packet.bytes.size() > emptySize) transport->Send(id, Lane::Calls, packet.bytes);
    }
    outgoing.clear();
}

bool NetworkServer::IsPoseDue(NetworkObject& object) const {
    if (!object.pose) return false;
    std::int64_t turn = frame + object.id; // the id spreads the objects over the frames
    // Guards the division below against an interval of 0 or less.
    int everyFrames = std::max(object.pose->everyFrames, 1);
    if (turn % everyFrames != 0) return false;
    TimedPose now = PlaceOf(*object.object, frame);
    // `lastMove` keeps the frame in which a change was last noticed, and SendPoses writes the pose
    // from it.
    if (now.position != object.lastMove.position || now.rotation != object.lastMove.rotation) object.lastMove = now;
    // With an interval of 3, a pose that stopped in frame 100 is sent again in 103, 106, 109 and
    // 112. After that one turn in 60 frames passes; comparing with the interval instead of 0 lets
    // an interval of 7, which doesn't divide 60, hit as well.
    return now.frame - object.lastMove.frame <= restingPoseRepeats * everyFrames ||
           turn % framesBetweenReminders < everyFrames;
}

void NetworkServer::SendPoses() {
    auto isAdmitted = [](const auto& entry) { return entry.second.isAdmitted; };
    if (std::ranges::none_of(connections, isAdmitted)) return;
    // Even an empty packet tells the clients the time.
    std::vector<WireWriter> packets{StampedPacket()};
    for (auto& [id, object] : objects) {
        if (!IsPoseDue(object)) continue;
        // The entry size must cover what the id and WritePose take up, or a packet outgrows its
        // limit. Each further packet has its own stamp and can be read without the others.
        if (packets.back().bytes.size() + poseEntrySize > Transport::largestPosePacket) {
            packets.push_back(StampedPacket());
        }
        packets.back().Raw(id);
        WritePose(packets.back(), object.lastMove);
    }
    for (auto& [id, connection] : connections) {
        if (!connection.isAdmitted || connection.parting) continue;
        for (const WireWriter& packet : packets) transport->Send(id, Lane::Poses, packet.bytes);
    }
}

} // namespace engine
