#pragma once

namespace engine {
class Classes;
} // namespace engine

namespace game {

/// Makes the screens and widgets of this folder known to layouts.
void AddMetaClasses(engine::Classes& classes);
/// For `FactoryHelper::Setup`.
void AddMetaProducts();

} // namespace game
