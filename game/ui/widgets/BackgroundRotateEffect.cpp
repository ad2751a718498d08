#include "game/ui/widgets/BackgroundRotateEffect.h"

#include "engine/core/Rotation.h"
#include "engine/core/Time.h"
#include "engine/core/Transform.h"

namespace game {

void BackgroundRotateEffect::OnFrame() {
    glm::quat turn = engine::Rotation::FromEuler(direction * engine::Time::Delta());
    GetTransform().SetLocalRotation(GetTransform().LocalRotation() * turn);
}

} // namespace game
