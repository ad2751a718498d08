#pragma once
#include "engine/core/Component.h"
#include "engine/core/Task.h"
#include "engine/data/Reflect.h"

namespace game {

/// Starts a piece when its object comes into the scene, or as soon as the table of music is there. For scenes without
/// floors, which choose their own.
class SceneMusic final : public engine::Component {
public:
    int playMusicConfigID = 1;
    REFLECT(SceneMusic, playMusicConfigID)

    void OnEnabled() override { Start(Play()); }

private:
    engine::Task<> Play();
};

} // namespace game
