#pragma once
#include "engine/assets/Assets.h"
#include "engine/core/SceneObject.h"

/// A large screen of the engine's own widgets, in `bench/assets/`. Loaded anew for each app.
inline engine::SceneObject& LobbyLayout() {
    engine::Assets::AddFolder("bench/assets");
    return *engine::Assets::Load<engine::SceneObject>("Lobby");
}
