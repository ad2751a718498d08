#pragma once

namespace engine {
class Classes;
}

namespace arena {

/// A character's components, its buffs and its equipment.
void AddFighterClasses(engine::Classes& classes);

} // namespace arena
