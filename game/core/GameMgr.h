#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"

namespace game {

/// In every scene: saves the player's data when the game goes to the background or ends, and asks the server for the
/// time when it comes back.
class GameMgr : public engine::Component {
public:
    REFLECT(GameMgr)

    void OnAppPaused(bool isPaused) override;
    void OnAppQuit() override;
};

} // namespace game
