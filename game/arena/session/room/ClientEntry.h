#pragma once
#include "game/arena/session/room/DefaultRoomAuthenticator.h"

namespace arena {

class ArenaRoomController;

/// Connects to the room that the lobby has found when the arena's scene opens, and again after a loss. Without a room
/// controller, and on a match server, it does nothing.
class ClientEntry : public engine::Component {
public:
    engine::Ref<ArenaRoomController> roomController;
    REFLECT(ClientEntry, roomController)

    virtual void InitializeAsClient();
    void ConnectToRoom();
    /// The next loss of the connection is final, and shows nothing.
    void StopReconnecting();
    static void ReturnToMainMenu();

    void OnStarted() override;

private:
    static constexpr int retries = 3;
    static constexpr int retriesAfterLoss = 4; // which is noticed early, while the line may still come back

    void OnConnectionStateChange(engine::ConnectionState state);
    void OnResponseBroadcast(engine::ConnectionId server, ResponseBroadcast response);
    void OnConnectionStopped();
    void RetryConnection();

    bool isConnectSuccessful = false; // the server has admitted the current connection
    int retryConnectRemain = retries;
};

} // namespace arena
