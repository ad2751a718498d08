#pragma once

namespace engine {
class Classes;
} // namespace engine

namespace game {

/// Makes all components and data assets of the game known to files. Program and tests begin with it.
void AddGameClasses(engine::Classes& classes);

} // namespace game
