#pragma once
#include "engine/core/Component.h"
#include "engine/data/Vectors.h"

#include <vector>

namespace game {

/// Where monsters of one wave appear.
class LevelEditorSpawningArea : public engine::Component {
public:
    int ID = 0;   // rows of `SpawningAreaConfigs` name it
    int Wave = 1; // waves come in the order of their numbers' first areas; gaps don't count
    std::vector<glm::vec3> Points;
    REFLECT(LevelEditorSpawningArea, ID, Wave, Points)
};

} // namespace game
