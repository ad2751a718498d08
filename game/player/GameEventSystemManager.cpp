#include "game/player/GameEventSystemManager.h"

#include "engine/core/SceneObject.h"

namespace game {

void GameEventSystemManager::OnCreated() {
    if (*Instance) return GetObject().SetActive(false);
    *Instance = this;
}

} // namespace game
