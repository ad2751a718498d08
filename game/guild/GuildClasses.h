#pragma once

namespace engine {
class Classes;
} // namespace engine

namespace game {

/// Makes the guild's screens and widgets known to layouts.
void AddGuildClasses(engine::Classes& classes);

} // namespace game
