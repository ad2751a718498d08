#pragma once
#include <glm/vec3.hpp>

namespace game {

struct SpellRangeIndicator;

/// How large a spell's warning mark is: width, length and height. A rectangle ends at what stops bullets.
glm::vec3 GetSizeRaycast(const SpellRangeIndicator& mark, const glm::vec3& origin, const glm::vec3& direction);

} // namespace game
