/*
 * Wraps a Socket.IO client that is made by `Open` and then used by `Connect` and `Close`. Both do
 * nothing before `Open`, and `Close` keeps the client, so `Connect` can be called again.
 */
#include "game/arena/session/lobby/MatchMakingSocketController.h"

using namespace engine;

namespace arena {

void MatchMakingSocketController::Open(std::string url, std::string token,
                                       const OrderedMap<std::string, std::string>& options) {
    SocketIoOptions settings{.url = std::move(url), .transport = SocketIoOptions::Transport::WebSocket};
    settings.query["token"] = std::move(token);
    // Written after the token, so an option named "token" replaces it.
    for (const auto& [name, value] : options) settings.query[name] = value;
    Socket = std::make_unique<SocketIoClient>(std::move(settings));
}

void MatchMakingSocketController::Connect() {
    if (Socket && !Socket->IsConnected()) Socket->Connect();
}

void MatchMakingSocketController::Close() {
    if (Socket && Socket->IsConnected()) Socket->Disconnect();
}

} // namespace arena
