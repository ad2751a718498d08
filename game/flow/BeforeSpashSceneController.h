#pragma once
#include "engine/core/Component.h"
#include "engine/core/Task.h"
#include "engine/data/Reflect.h"

namespace game {

/// The game's first scene: makes ready what everything else relies on while the player sees the splash, then goes on to
/// the scene that loads the rest.
class BeforeSpashSceneController final : public engine::Component {
public:
    float delayChangeScene = 3.5f; // seconds that the splash stays once the server's clock is known
    REFLECT(BeforeSpashSceneController, delayChangeScene)

    void OnCreated() override;
    void OnStarted() override { Start(StartGame()); }

private:
    engine::Task<> StartGame();
};

} // namespace game
