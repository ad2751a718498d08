/*
 * Declares the function that registers the room's classes with the engine.
 */
#pragma once

namespace engine {
class Classes;
}

namespace arena {

void AddRoomClasses(engine::Classes& classes);

} // namespace arena
