#pragma once
#include "engine/core/Component.h"
#include "engine/data/Vectors.h"
#include "engine/draw/Color.h"

#include <vector>

namespace engine {
class LineRenderer;
}

namespace game {

class LevelDrawing;

/// Where monsters of one wave appear.
class LevelEditorSpawningArea : public engine::Component {
public:
    int ID = 0;   // rows of `SpawningAreaConfigs` name it
    int Wave = 1; // waves come in the order of their numbers' first areas; gaps don't count
    std::vector<glm::vec3> Points;
    REFLECT(LevelEditorSpawningArea, ID, Wave, Points)

    // For authors, who draw an outline instead of the points.

    engine::Ref<LevelDrawing> Tilemap; // has the cells
    /// The line around the area. It gets an empty one if it has none.
    engine::LineRenderer& Outline();
    void ShowBound(bool isShown);
    /// Replaces the points by the middles of all cells whose middle lies within the outline.
    void GeneratePoints();

    /// Tells waves apart: three colours, which get lighter from round to round.
    static engine::Color GetColorById(int id);
};

} // namespace game
