#pragma once
#include "engine/core/Component.h"
#include "engine/core/Scenes.h"
#include "game/presentation/music/BGMManager.h"

namespace game {

/// Starts a piece when its object comes into the scene. For scenes in which neither a floor nor a window chooses one.
class SceneMusic final : public engine::Component {
public:
    int playMusicConfigID = 1;
    REFLECT(SceneMusic, playMusicConfigID)

    void OnEnabled() override {
        if (auto* music = engine::FindFirst<BGMManager>()) music->OnPlayMusic(playMusicConfigID);
    }
};

} // namespace game
