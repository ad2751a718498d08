#pragma once
#include "engine/core/Task.h"
#include "engine/network/Network.h"

#include <set>

namespace arena {

struct AuthenticatorExecuteResult {
    bool result = false; // whether the token has passed
    int userId = -1;
};

class ITokenValidator {
public:
    virtual ~ITokenValidator() = default;
    virtual engine::Task<AuthenticatorExecuteResult> ValidateToken(std::string token) = 0;
};

/// A client's first message: the access token of its player's account.
struct TokenBroadcast {
    std::string token;
    REFLECT(TokenBroadcast, token)
};

struct ResponseBroadcast {
    bool Passed = false;
    REFLECT(ResponseBroadcast, Passed)
};

/// Both sides of the admission to a room: the client sends its token, the server has it checked and answers.
class DefaultRoomAuthenticator : public engine::Authenticator {
public:
    REFLECT(DefaultRoomAuthenticator)

    engine::Ref<ITokenValidator> TokenValidator;
    /// After the admission or refusal: the connection, whether it has passed, and its user id.
    engine::Event<engine::ConnectionId, bool, int> OnUserAuthenticated;

    void InitializeOnce(engine::Network& manager) override;
    virtual void SetAuthToken(std::string token) { accessToken = std::move(token); }
    /// On the server: answers all that wait for their check as not passed.
    void RefuseWaiting();

private:
    void OnClientConnectionState(engine::ConnectionState state);
    void OnResponseBroadcast(engine::ConnectionId server, ResponseBroadcast response);

    engine::Task<> OnAccessTokenBroadcast(engine::ConnectionId connection, TokenBroadcast message);
    void SendAuthenticationResponse(engine::ConnectionId connection, AuthenticatorExecuteResult check);

    std::string accessToken;
    std::set<engine::ConnectionId> beingChecked;
};

} // namespace arena
