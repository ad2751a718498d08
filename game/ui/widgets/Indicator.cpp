/*
 * Hands the full angle to the sector's material and turns the borders by half of it each way: 90
 * gives -45 and 45.
 */
#include "game/ui/widgets/Indicator.h"

#include "engine/core/Rotation.h"

using namespace engine;

namespace game {

void Indicator::SetAngle(float angle) {
    material->OwnMaterial().Set("_Angle", angle);
    borderL->GetTransform().SetLocalRotation(Rotation::FromEuler({0, -angle / 2, 0}));
    borderR->GetTransform().SetLocalRotation(Rotation::FromEuler({0, angle / 2, 0}));
}

} // namespace game
