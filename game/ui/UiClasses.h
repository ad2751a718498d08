#pragma once

namespace engine {
class Classes;
} // namespace engine

namespace game {

/// Makes all screens and widgets of this folder known to layouts. A screen that is listed can be opened, and the tests
/// open and close it.
void AddUIClasses(engine::Classes& classes);

} // namespace game
