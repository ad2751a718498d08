#pragma once

namespace engine {
class Classes;
} // namespace engine

namespace game {

/// Makes the screens of this folder known to layouts.
void AddAccountClasses(engine::Classes& classes);

} // namespace game
