/*
 * Keeps a client's mirror of the server's objects in step with the packets that arrive.
 * `BeginFrame` hands packets to `Take`, which queues messages in `waiting` and files poses in
 * `tracks`; then the clock advances, due batches are played, and poses are shown last, so that a
 * fresh spawn is posed in the same frame. Handlers and listeners may stop or restart the
 * connection midway, so loops give up when `attempt` has changed.
 */
#include "engine/network/NetworkClient.h"

#include "engine/core/Faults.h"
#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"

namespace engine {
namespace {

constexpr double framesBehind = 3;      // so that a pose is there on both sides of the shown frame, despite a loss
constexpr double mostFramesLate = 15;   // a clock that is off by more jumps
constexpr double clockPull = 0.02;      // change of the clock's speed for each frame that it is off
constexpr double mostClockPull = 0.05;  // and at most
constexpr double strayPoseFrames = 300; // how long poses wait for their object

} // namespace

// A failed connect still goes to `Starting`; the next `BeginFrame` finds no transport and calls
// `Stop`, which brings the state to `Stopped`.
bool NetworkClient::Start(const ServerAddress& server) {
    if (state != ConnectionState::Stopped) return false;
    int thisAttempt = ++attempt;
    try {
        transport = manager.Transports().Connect(server);
    } catch (const std::runtime_error& error) {
        Log::Warning("Can't connect to {}:{}: {}", server.host, server.port, error.what());
    }
    SetState(ConnectionState::Starting);
    // A listener of `Starting` may have ended this attempt already.
    return attempt == thisAttempt && transport;
}

void NetworkClient::Stop() {
    if (state == ConnectionState::Stopped || state == ConnectionState::Stopping) return;
    SendMessages();
    SetState(ConnectionState::Stopping);
    if (transport) {
        transport->Close(ConnectionId::Server);
        manager.Retire(std::move(transport));
    }
    // All this is reset before `Stopped` is announced, because its listener may call `Start` at
    // once and a later reset would wipe the new connection's state. `self` and the mirrors stay
    // until the next welcome.
    ++attempt;
    isWelcome = false;
    newestFrame = shownFrame = 0;
    waiting.clear();
    tracks.clear();
    SetState(ConnectionState::Stopped);
}

void NetworkClient::SetState(ConnectionState newState) {
    state = newState;
    RunNetworkHook("A listener of the connection", [&] { manager.onClientConnectionState.Post(newState); });
}

void NetworkClient::EndFrame() {
    if (!transport) return;
    SendMessages();
    transport->Flush();
}

void NetworkClient::SendMessages() {
    std::string messages = std::exchange(outgoing.bytes, {});
    if (transport && !messages.empty()) transport->Send(ConnectionId::Server, Lane::Calls, messages);
}

void NetworkClient::BeginFrame() {
    if (!transport) return Stop(); // also ends an attempt that could not begin
    int thisAttempt = attempt;
    for (const Transport::Arrival& arrival : transport->Receive()) {
        switch (arrival.kind) {
        case Transport::Arrival::Kind::Connected: SetState(ConnectionState::Started); break;
        case Transport::Arrival::Kind::Packet: Take(arrival); break;
        case Transport::Arrival::Kind::Disconnected:
            PlayUpTo(newestFrame); // the server's last words may say why
            if (attempt == thisAttempt) Stop();
            break;
        }
        // The remaining arrivals belong to the connection that was just left.
        if (attempt != thisAttempt) return;
    }
    AdvanceClock();
    // A batch is due from half a frame early: at 99.6 the one of frame 100 is played, at 99.4 it
    // waits.
    PlayUpTo(shownFrame + 0.5);
    ShowPoses();
}

// Each packet begins with the server's frame in 32 bits. On the calls lane a batch of messages
// follows, on any other pairs of object id and pose. Poses read before a malformed one are kept.
void NetworkClient::Take(const Transport::Arrival& packet) {
    try {
        WireReader reader(packet.bytes);
        double frame = reader.Raw<std::uint32_t>();
        hasNews |= frame > newestFrame;
        newestFrame = std::max(newestFrame, frame);
        if (packet.lane == Lane::Calls) {
            waiting.push_back({frame, packet.bytes.substr(sizeof(std::uint32_t))});
            if (!isWelcome) PlayUpTo(frame); // there is no clock to wait for yet
            return;
        }
        while (!reader.IsAtEnd()) {
            auto id = reader.Raw<std::uint16_t>();
            TimedPose pose = ReadPose(reader, frame);
            tracks[id].Add(pose);
        }
    } catch (const BadMessage& error) {
        Log::Warning("A packet of the server is dropped: {}", error.what());
    }
}

/// The clock runs on this app's frames and is pulled gently towards the server's, so that jitter doesn't show.
void NetworkClient::AdvanceClock() {
    double step = Time::UnscaledDelta() * Network::frameRate;
    double target = newestFrame - framesBehind;
    // Positive when the clock lags. With news of frame 110 the target is 107; a clock that would
    // reach 105 is 2 behind and runs at 1.04 times its speed.
    double error = target - (shownFrame + step);
    // Jumping back needs fresh news: when packets merely stop, the clock isn't thrown back but
    // halts at the limit set at the end.
    bool isAheadOfNews = std::exchange(hasNews, false) && error < -PoseTrack::longestGuess;
    if (error > mostFramesLate || isAheadOfNews) {
        shownFrame = target;
        return;
    }
    shownFrame += step * (1 + std::clamp(error * clockPull, -mostClockPull, mostClockPull));
    shownFrame = std::min(shownFrame, newestFrame + PoseTrack::longestGuess);
}

void NetworkClient::PlayUpTo(double frame) {
    for (int thisAttempt = attempt; attempt == thisAttempt && !waiting.empty() && waiting.front().frame <= frame;) {
        // Taken out of the queue first, because a handler may call `Stop`, which clears it.
        Batch batch = std::move(waiting.front());
        waiting.pop_front();
        Play(batch);
    }
}

void NetworkClient::Play(const Batch& batch) {
    int thisAttempt = attempt;
    for (WireReader reader(batch.messages); attempt == thisAttempt && !reader.IsAtEnd();) {
        std::optional<WireReader> message;
        try {
            message.emplace(reader.Text());
            auto failure = FailureOf([&] { Handle(*message, batch.frame); });
            if (failure) Faults::Report("The handler of the server's message failed: {}", *failure);
        } catch (const BadMessage& error) {
            Log::Warning("A message of the server is dropped: {}", error.what());
            // The wrapping itself was unreadable, so where the next message begins is unknown.
            if (!message) break;
        }
    }
    StartNewcomers();
}

void NetworkClient::Handle(WireReader& message, double frame) {
    auto kind = message.Raw<MessageKind>();
    switch (kind) {
    case MessageKind::Call:
        // Start hooks must run before a call can reach their mirror. Spawns and values ahead of
        // this call are already in place.
        StartNewcomers();
        return objects.RunCall(message, [](const NetworkComponent&, const CallInfo& call) {
            if (call.GoesToServer()) throw BadMessage("not for the server to call");
        });
    case MessageKind::Broadcast: return manager.HandleBroadcast(ConnectionId::Server, true, message);
    case MessageKind::Welcome: return HandleWelcome(message, frame);
    case MessageKind::Spawn:
    case MessageKind::SceneObject: return HandleSpawn(kind, message, frame);
    case MessageKind::SceneObjectGone: return Destroy(FindInScene(message.Raw<std::uint32_t>()));
    case MessageKind::Despawn: return HandleDespawn(message);
    case MessageKind::Owner:
        if (NetworkObject* object = objects.Find(message.Raw<std::uint16_t>())) {
            object->owner = message.Raw<ConnectionId>();
        }
        return;
    case MessageKind::Value: return HandleValue(message);
    }
    throw BadMessage("of an unknown kind");
}

// Mirrors outlive a disconnect, so the old ones are removed here, before new spawns could find
// their ids taken. Their stop hooks run while `self` still holds the old connection. Welcomed at
// frame 500, the clock starts at 497.
void NetworkClient::HandleWelcome(WireReader& message, double frame) {
    auto connection = message.Raw<ConnectionId>();
    newcomers.clear();
    objects.RemoveAll(&NetworkComponent::OnClientStopped); // the mirrors of the last connection
    objects.SearchScene();
    self = connection;
    isWelcome = true;
    shownFrame = frame - framesBehind;
}

void NetworkClient::HandleSpawn(MessageKind kind, WireReader& message, double frame) {
    auto id = message.Raw<std::uint16_t>();
    auto owner = message.Raw<ConnectionId>();
    if (id == noObject || objects.Find(id)) throw BadMessage("the id of a spawn is taken");
    NetworkObject* object = nullptr;
    if (kind == MessageKind::SceneObject) {
        auto key = message.Raw<std::uint32_t>();
        if (FindInScene(key)) object = objects.AddFromScene(id, key);
        if (!object) throw BadMessage("the server's scene has an object that is not in this one");
    } else {
        std::string_view path = message.Text();
        // Braces fix the order of evaluation, so the position is read before the rotation;
        // function arguments would leave the order open.
        TimedPose place{frame, message.Read<glm::vec3>(), message.Read<glm::quat>()};
        object = objects.AddCopy(id, path, place);
        if (!object) throw BadMessage(fmt::format("{} can't be spawned", path));
        if (object->pose) tracks[id].BeginAt(place);
    }
    object->owner = owner;
    newcomers.push_back(id);
}

SceneObject* NetworkClient::FindInScene(std::uint32_t sceneKey) {
    // Searched again only on a miss, since objects may have come into the scene after the last
    // search. Null when there is still no match.
    if (!objects.InScene(sceneKey)) objects.SearchScene();
    return objects.InScene(sceneKey);
}

void NetworkClient::HandleDespawn(WireReader& message) {
    // An object spawned and despawned within one batch still gets its start hook before its stop
    // hook.
    StartNewcomers();
    NetworkObject* object = objects.Find(message.Raw<std::uint16_t>());
    if (!object) return;
    Ref<SceneObject> going = object->object;
    objects.Remove(object->id, &NetworkComponent::OnClientStopped);
    Destroy(going);
}

// A value for a component that is not here is skipped. Numbers count from 0: with two synced
// values, 2 is refused.
void NetworkClient::HandleValue(WireReader& message) {
    auto id = message.Raw<std::uint16_t>();
    NetworkComponent* component = objects.Find(id, message.Raw<std::uint8_t>());
    if (!component) return;
    auto number = message.Raw<std::uint8_t>();
    if (number >= component->syncedValues.size()) throw BadMessage("no such synced value");
    component->syncedValues[number]->Read(message);
}

/// Mirrors that come together start together, so that their hooks find each other and their synced values.
void NetworkClient::StartNewcomers() {
    // The list is emptied before the hooks run, so that one which leads back here can't start a
    // mirror twice.
    for (std::uint16_t id : std::exchange(newcomers, {})) {
        objects.Tell(id, "OnClientStarted", &NetworkComponent::OnClientStarted);
    }
}

void NetworkClient::ShowPoses() {
    if (!isWelcome) return; // the objects are still those of the last connection
    for (auto entry = tracks.begin(); entry != tracks.end();) {
        auto& [id, track] = *entry;
        NetworkObject* object = objects.Find(id);
        bool isShown = object && object->pose;
        if (isShown) {
            TimedPose pose = track.At(shownFrame, *object->pose);
            Transform& transform = object->object->GetTransform();
            if (pose.position != transform.Position() || pose.rotation != transform.Rotation()) {
                transform.SetPose(pose.position, pose.rotation);
            }
        }
        // Poses may precede their spawn, so a track without an object is kept for a while: with
        // news of frame 1000, it goes once its newest pose is older than frame 700.
        bool isStray = !isShown && track.NewestFrame() < newestFrame - strayPoseFrames;
        entry = isStray ? tracks.erase(entry) : std::next(entry);
    }
}

} // namespace engine
