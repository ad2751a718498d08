#pragma once

namespace engine {
class Classes;
} // namespace engine

namespace game {

/// Makes the classes of all folders below this one known to data files.
void AddWidgetClasses(engine::Classes& classes);

} // namespace game
