#pragma once
#include "engine/draw/Rect.h"
#include "engine/models/Rig.h"
#include "engine/models/Tinge.h"

namespace engine {

class WorldCanvas;
struct Facet;

/// How one model is shown.
struct Showing {
    Frame place; // of the model in the world, without its own scale
    Tinge tinge;
    Pose pose;
    float time = 0;                           // see `IdleTime`
    std::span<const Frame> bones;             // already placed, instead of `pose` and `time`
    std::span<const Tinge* const> boneTinges; // instead of `tinge`; none hides the pieces of that bone
    std::optional<Swatch> main;               // replaces the colour of that role
};

/// Draws models that belong together, such as a figure and what it holds: outlined, and the farthest pieces first.
/// Painters share their buffers, so only one is at work at a time.
class ModelPainter {
public:
    /// A model that leans is drawn without perspective, at the size that it has at its anchor.
    ModelPainter(WorldCanvas& canvas, const glm::vec3& anchor, Stance stance = Stance::Leaning);

    void Add(const Rig& rig, const Showing& showing);
    /// In the right hand of a holder whose bones are placed, if it has one.
    void AddHeld(const Rig& item, const Rig& holder, const Showing& holding);
    /// What has been added covers this much of the canvas, glows apart.
    Rect Bounds() const;
    void Draw();

    /// Draws one model by itself.
    static void Draw(WorldCanvas& canvas, const Rig& rig, const Showing& showing);

private:
    struct Placed;
    struct Subject;
    struct Buffers;

    void Place(const Subject& subject, int shapeIndex);
    void DrawSorted(std::size_t first, std::size_t end, int parent);
    void DrawInk(int index);
    void DrawFill(int index);
    void DrawMarks(const Placed& placed);
    void DrawGloss(const Placed& placed);
    void Fill(const Facet& facet, const Paint& paint, const Rect& bounds, float grow = 0);
    Color Shown(const Color& color, const Placed& placed, Finish finish) const;
    Paint PaintOf(const Swatch& swatch, const Placed& placed, Finish finish) const;

    WorldCanvas& canvas;
    Frame view; // from the world into view space; see `Tracer`
    float pixelsPerUnit;
    Buffers& buffers;
};

/// The soft spot on the ground below a model that leans.
void DrawRoundShadow(WorldCanvas& canvas, glm::vec3 place, float radius, float alpha);

} // namespace engine
