/*
 * Stretches a wall's visible part and its barrier to one side of a level, pushing both outwards by
 * half their thickness so that their inner faces meet the border.
 */
#include "game/world/objects/BoundaryWall.h"

#include "engine/core/SceneObject.h"
#include "engine/models/Solid.h"

namespace game {
namespace {

constexpr float barrierThickness = 12; // metres; more than the longest blink, which only asks where it would land

glm::vec3 OutwardsOf(LevelSide side) {
    switch (side) {
    case LevelSide::Left: return {-1, 0, 0};
    case LevelSide::Right: return {1, 0, 0};
    case LevelSide::Top: return {0, 0, 1};
    case LevelSide::Bottom: break;
    }
    return {0, 0, -1};
}

} // namespace

void BoundaryWall::Fit(LevelSide side, int length) {
    const glm::vec3 outwards = OutwardsOf(side);
    const glm::vec3 across = glm::abs(outwards);
    const glm::vec3 along(across.z, 0, across.x);
    const glm::vec3 up(0, 1, 0);
    const auto metres = static_cast<float>(length);

    barrier->GetTransform().SetLocalPosition(outwards * barrierThickness / 2.0f);
    // Reaches one thickness past both ends to close the corners: a length of 20 gives 44 by 12.
    barrier->GetTransform().SetLocalScale(along * (metres + 2 * barrierThickness) + across * barrierThickness + up);

    // Only Top and Bottom fill the corners, so a length of 20 looks 22 long there.
    const bool hasCorners = outwards.z != 0;
    look->GetTransform().SetLocalPosition(outwards / 2.0f);
    look->size = along * (hasCorners ? metres + 2 : metres) + across + up * look->size.y;
}

} // namespace game
