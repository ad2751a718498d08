#pragma once

namespace engine {
class Classes;
} // namespace engine

namespace game {

/// Makes the components and settings of this folder known to scenes and data files.
void AddCoreClasses(engine::Classes& classes);

} // namespace game
