#pragma once
#include "engine/core/Component.h"
#include "engine/data/Vectors.h"

#include <vector>

namespace game {

/// Where monsters of one wave appear: at points that are listed, or at the middle of every cell within an outline.
class LevelEditorSpawningArea : public engine::Component {
public:
    int ID = 0;   // rows of `SpawningAreaConfigs` name it
    int Wave = 1; // waves come in the order of their numbers' first areas; gaps don't count
    std::vector<glm::vec3> SpawnPoints;
    std::vector<glm::vec2> Outline; // corners as x and z, seen from the object
    REFLECT(LevelEditorSpawningArea, ID, Wave, SpawnPoints, Outline)

    const std::vector<glm::vec3>& Points();

private:
    void GeneratePoints();
};

} // namespace game
