#pragma once
#include "engine/draw/Rect.h"
#include "engine/models/Model.h"
#include "engine/view/Renderer.h"

namespace engine {

/// The material of `Surroundings`: the land around a level, and what is in its air.
class Scenery : public MaterialAsset {
public:
    /// Fireflies, snow, sparks.
    struct Motes {
        Color color{0, 0, 0, 0};
        float size = 0.05f; // radius, in metres
        float share = 0.5f; // of the cells of three metres that hold one
        glm::vec2 wind{0};  // metres a second, along x and z
        bool shine = false;
        REFLECT(Motes, color, size, share, wind, shine)
    };

    Color land;                     // beside the level
    Color fog;                      // in which land and models vanish
    float sight = 9;                // metres from the level to there
    float spacing = 2;              // metres from one model to the next
    std::vector<Ref<Model>> models; // list one twice to see more of it
    Motes motes;
    REFLECT_DERIVED(Scenery, MaterialAsset, land, fog, sight, spacing, models, motes)
};

/// Fills the picture around the scene's `Ground` with the `Scenery` that is its material. Its object must lie farther
/// from the camera than the ground's, so that it is drawn first.
class Surroundings : public Renderer {
public:
    REFLECT(Surroundings, sharedMaterial)

    std::uint32_t Passes() const override { return In(ViewPass::Floor) | In(ViewPass::Lights); }
    float Reach() const override { return 1000; }
    void Draw(WorldCanvas& canvas, ViewPass pass) override;
};

} // namespace engine
