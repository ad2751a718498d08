#pragma once
#include <glm/vec3.hpp>

namespace game {

/// The point itself when somebody of that radius can stand there, else the nearest such place inside the current level.
/// For the goals of summons and jumps: a monster in or behind a wall would keep its floor from being cleared.
/// Keeps the point's height, and outside a level the whole point.
glm::vec3 NearestWalkablePlace(const glm::vec3& point, float radius = 0.5f);

} // namespace game
