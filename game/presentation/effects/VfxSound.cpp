#include "game/presentation/effects/VfxSound.h"

#include "engine/core/SceneObject.h"
#include "game/presentation/sounds/SfxManager.h"

namespace game {

void VfxSound::OnStarted() {
    SfxManager::Instance().PlayPreset(presetID, GetTransform().Position());
}

} // namespace game
