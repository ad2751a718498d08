/*
 * Exchanges a token for a place in the room. The client sends its token as soon as its connection
 * has started, so `SetAuthToken` must come first. The server keeps the connection in
 * `beingChecked` while the validator works, then answers at most once, records the user id and
 * tells the listeners.
 */
#include "game/arena/session/room/DefaultRoomAuthenticator.h"

#include "engine/core/Log.h"

using namespace engine;

namespace arena {

void DefaultRoomAuthenticator::InitializeOnce(Network& manager) {
    manager.onClientConnectionState.Add(this, &DefaultRoomAuthenticator::OnClientConnectionState);
    manager.OnBroadcast(this, &DefaultRoomAuthenticator::OnAccessTokenBroadcast, Network::Senders::AnyClient);
    manager.OnBroadcast(this, &DefaultRoomAuthenticator::OnResponseBroadcast, Network::Senders::Server);
}

// Client

void DefaultRoomAuthenticator::OnClientConnectionState(ConnectionState state) {
    if (state != ConnectionState::Started) return;
    Log::Info("broadcast token");
    network->Broadcast(ConnectionId::Server, TokenBroadcast{accessToken});
}

void DefaultRoomAuthenticator::OnResponseBroadcast(ConnectionId server, ResponseBroadcast response) {
    Log::Info("{}", response.Passed ? "Authentication complete." : "Authenitcation failed.");
    Log::Info("is server: {}", network->IsServer());
}

// Server

Task<> DefaultRoomAuthenticator::OnAccessTokenBroadcast(ConnectionId connection, TokenBroadcast message) {
    if (network->IsAuthenticated(connection)) co_return network->Disconnect(connection, Network::Parting::AtOnce);
    // A second token during the check is dropped; the answer to the first one serves.
    if (!beingChecked.insert(connection).second) co_return;
    // Starts as a refusal, which stands when there is no validator or when it throws.
    AuthenticatorExecuteResult check;
    try {
        if (TokenValidator) check = co_await TokenValidator->ValidateToken(std::move(message.token));
    } catch (const std::exception& failure) {
        if (IsDestroyed()) throw;
        Log::Error("A token could not be checked: {}", failure.what());
    }
    // `RefuseWaiting` may have answered during the wait; then the connection has left the set and
    // gets no second answer.
    if (beingChecked.erase(connection) > 0) SendAuthenticationResponse(connection, check);
}

void DefaultRoomAuthenticator::RefuseWaiting() {
    // The set is emptied before the first answer, so a check that ends later finds nothing to
    // answer.
    for (ConnectionId connection : std::exchange(beingChecked, {})) SendAuthenticationResponse(connection, {});
}

void DefaultRoomAuthenticator::SendAuthenticationResponse(ConnectionId connection, AuthenticatorExecuteResult check) {
    // A connection that has gone meanwhile must not take the place of its user's living one.
    if (!network->IsConnected(connection)) return;
    // Set before the events, so that their listeners find the user id in place.
    if (check.result) network->SetUserId(connection, check.userId);
    network->Broadcast(connection, ResponseBroadcast{check.result});
    OnAuthenticationResult.Post(connection, check.result);
    OnUserAuthenticated.Post(connection, check.result, check.userId);
}

} // namespace arena
