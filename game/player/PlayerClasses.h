#pragma once

namespace engine {
class Classes;
} // namespace engine

namespace game {

/// Makes the components and data assets of this folder known to files.
void AddPlayerClasses(engine::Classes& classes);

} // namespace game
