/*
 * Declares the single call that fills a class registry for the arena.
 */
#pragma once

namespace engine {
class Classes;
}

namespace arena {

void AddArenaClasses(engine::Classes& classes);

} // namespace arena
