#pragma once
#include "engine/assets/Assets.h"
#include "engine/assets/Classes.h"
#include "engine/core/SceneObject.h"
#include "game/ui/UiClasses.h"

/// A large screen, in `bench/assets/`. Loaded anew for each app.
inline engine::SceneObject& LobbyLayout() {
    game::AddUIClasses(*engine::classes);
    engine::Assets::AddFolder("bench/assets");
    return *engine::Assets::Load<engine::SceneObject>("Lobby");
}
