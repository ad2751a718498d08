#pragma once
#include "game/arena/session/room/DefaultRoomAuthenticator.h"

#include <span>

namespace arena {

class AGameController;
class ArenaNetworkPlayer;
class ArenaPlayerManager;
class IGameData;

struct ArenaRoomDeployData {
    /// What a match server shows the backend in place of a login.
    static inline const engine::PerApp<std::string> serverApiKey;
};

/// The room of one match. It stands in the scene of the server and of every client; the entry that is called decides
/// which of them this app is. On the server it gives every admitted connection a player, and each user one at most.
class ArenaRoomController : public engine::NetworkComponent, public ITokenValidator {
public:
    engine::Ref<DefaultRoomAuthenticator> roomAuthenticator;
    engine::Ref<ArenaPlayerManager> playerManager;
    engine::Ref<AGameController> gameController;
    REFLECT(ArenaRoomController, roomAuthenticator, playerManager, gameController)

    /// The server's entry: listens, plays the match and stops the room, also when it fails.
    virtual engine::Task<> StartRoom(std::string matchId, engine::ListenOptions listen);
    /// Ends the match early. Its result is still reported.
    virtual void ForceStop() {}
    virtual void StopRoom() { Dispose(); }
    /// Whether the backend has the result. It may end after the room has stopped.
    const engine::Task<bool>& Report() const { return report; }

    /// A client's entry.
    virtual engine::Task<> ConnectToRoom(std::string accessToken, engine::ServerAddress server);
    virtual void DisconnectFromRoom();

    /// Here nobody passes.
    engine::Task<AuthenticatorExecuteResult> ValidateToken(std::string token) override;

    /// "-key value" pairs, all in lower case; a key without a value has an empty one. Throws `std::invalid_argument`
    /// when a key comes twice.
    static std::map<std::string, std::string> GetCommandLineArgs(std::span<const std::string> arguments);
    /// Those of this process.
    static std::map<std::string, std::string> GetCommandLineArgs();

    void OnCreated() override { Initialize(); }
    void OnDestroyed() override;

protected:
    virtual void Initialize();
    /// Running it twice is harmless.
    virtual void Dispose();
    virtual engine::Task<> PrepareRoom() { co_return; }
    virtual engine::Task<> GameLoop(std::string matchId) { co_return; }

    virtual void OnUserAuthenticated(engine::ConnectionId connection, bool hasPassed, int userId);
    virtual void OnPlayerDisconnect(ArenaNetworkPlayer* player);

    std::shared_ptr<IGameData> gameData; // none until the server has read the match
    engine::Task<bool> report = NotReported();

private:
    static engine::Task<bool> NotReported() { co_return false; }
    void OnServerConnectionStateChanged(engine::ConnectionId connection, engine::ConnectionState state);
    void RemoveFromMatch(int userId, ArenaNetworkPlayer& player);
};

} // namespace arena
