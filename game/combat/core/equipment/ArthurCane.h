#pragma once
#include <string_view>

namespace engine {
class SceneObject;
}

namespace game {

/// Shows the sword in a model's cane, or hides it when the animator is for another weapon. Returns the shown part.
engine::SceneObject* HandleArthurCane(std::string_view animatorName, engine::SceneObject& model, std::string_view anim);

} // namespace game
