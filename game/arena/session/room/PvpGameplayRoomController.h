#pragma once
#include "engine/data/Json.h"
#include "game/arena/session/room/ArenaRoomController.h"
#include "game/arena/world/windows/FramedMatchWindows.h"

namespace arena {

/// The room of a free-for-all match. The backend names its seats, checks the tokens and gets the result.
class PvpGameplayRoomController : public ArenaRoomController {
public:
    engine::Ref<PvpGameplayUIManager> uiManager; // none: any that the scene has made, as it may on clients alone
    REFLECT_DERIVED(PvpGameplayRoomController, ArenaRoomController, uiManager)

    engine::Task<> StartRoom(std::string matchId, engine::ListenOptions listen) override;
    void ForceStop() override;
    void StopRoom() override;
    /// Waits until the match has been read. A failure of the request is passed on.
    engine::Task<AuthenticatorExecuteResult> ValidateToken(std::string token) override;

    static engine::Task<std::shared_ptr<IGameData>> GetGameData(std::string matchId);
    /// Tries again after a failure, since the backend may be away for a while; false when no try is left. The answer's
    /// status is not read. A backend that gets the same result twice rewards nobody twice.
    static engine::Task<bool> SubmitGameData(std::string matchId, engine::Json result, int tries);

protected:
    engine::Task<> PrepareRoom() override;
    engine::Task<> GameLoop(std::string matchId) override;

private:
    std::string gameId;
    bool isForcedToStop = false;
};

} // namespace arena
