/*
 * Answers a component's questions about its side and owner, and turns its remote calls into
 * messages. Each call registers with its component on construction; the resulting number travels
 * in the message in place of a name.
 */
#include "engine/network/NetworkComponent.h"

#include "engine/core/Log.h"
#include "engine/network/NetworkClient.h"
#include "engine/network/NetworkServer.h"

namespace engine {

// Cuts everything up to the last `&` and then the closing bracket, so `&Door::Knock]` at the end
// leaves `Door::Knock`.
std::string_view CallInfo::Name() const {
    std::string_view name = signature();
    name.remove_prefix(name.rfind('&') + 1);
    return name.substr(0, name.size() - 1);
}

bool NetworkComponent::IsServer() {
    return network->IsServer();
}

bool NetworkComponent::IsClient() {
    return network->IsClient();
}

ConnectionId NetworkComponent::LocalConnection() {
    return network->Self();
}

std::uint16_t NetworkComponent::ObjectId() const {
    return spawned ? spawned->id : noObject;
}

ConnectionId NetworkComponent::Owner() const {
    return spawned ? spawned->owner : ConnectionId::None;
}

// Without the first test, an object without an owner would count as owned wherever
// `LocalConnection` is `None` too.
bool NetworkComponent::IsOwner() const {
    return Owner() != ConnectionId::None && Owner() == LocalConnection();
}

// The number is the list's size before the call is added, so the first gets 0. Both sides must
// declare their calls in the same order.
RemoteCall::RemoteCall(NetworkComponent* component, const CallInfo& info)
    : component(*component), number(static_cast<std::uint8_t>(component->remoteCalls.size())) {
    component->remoteCalls.push_back(&info);
}

void RemoteCall::Send(ConnectionId to, const WireWriter& arguments) const {
    const CallInfo& call = *component.remoteCalls[number];
    Network& manager = *network;
    bool isRightSide = call.GoesToServer() ? manager.client->IsAdmitted() : manager.IsServer();
    bool isForeign = call.route == CallRoute::ServerFromOwner && !component.IsOwner();
    if (!isRightSide || isForeign || !component.IsSpawned()) {
        return Log::Warning("{} can't be called from here", call.Name());
    }
    WireWriter message = MessageOf(MessageKind::Call, component.ObjectId(), component.ComponentIndex(), number);
    message.bytes += arguments.bytes;
    if (call.GoesToServer()) return manager.client->Post(message);
    manager.server->Call(component, number, to, std::move(message));
}

} // namespace engine
