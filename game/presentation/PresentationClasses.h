#pragma once

namespace engine {
class Classes;
} // namespace engine

namespace game {

/// Makes the components of this folder known to scenes.
void AddPresentationClasses(engine::Classes& classes);

} // namespace game
