#pragma once
#include "engine/core/SceneObject.h"

#include <string>

namespace engine {
class Camera;
} // namespace engine

namespace yard {

/// Makes the game's classes and the yard's own layouts known.
void PrepareAssets();

/// A camera that looks down on the origin as battles do and sees so many metres from top to bottom.
engine::Camera& MakeBattleCamera(float metres);

/// Puts a model or a copy of a template at the origin. Throws when there is neither at the path.
engine::SceneObject& PutOnStage(const std::string& path);

/// Fills the window with what lies at the path: a model turns and goes through its movements, an effect repeats.
void Show(const std::string& path);

} // namespace yard
