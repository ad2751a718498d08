#pragma once
#include "engine/models/FigureRig.h"
#include "engine/models/ItemPainter.h"
#include "engine/view/WorldCanvas.h"

#include <span>

namespace engine {

/// An item in one of a figure's hands, or elsewhere on it.
struct HeldItem {
    const ItemLook* look = nullptr;
    glm::vec3 place{0};
    glm::quat turn{1, 0, 0, 0}; // z points along the item
    Tinge tint;
    float height = 1; // of its holder, in metres
};

void DrawHeldItem(WorldCanvas& canvas, const HeldItem& item);

/// Draws one figure for one camera, its far parts first.
class FigurePainter {
public:
    struct Options {
        Tinge body;
        Tinge head;
        std::span<const HeldItem> items;
        float time = 0; // for what turns and flickers by itself
    };
    FigurePainter(WorldCanvas& canvas, const FigureLook& look, const FigureRig& rig, const Options& options);
    void Draw();

private:
    struct HeadSpot {
        glm::vec2 at{};
        float facing = 0; // 1 looks straight at the camera, below 0 it is hidden
    };

    Paint Lit(const Paint& paint, const Tinge& tint) const;
    void Limb(const glm::vec3& from, float fromRadius, const glm::vec3& to, float toRadius, const Paint& paint);

    void DrawPart(int number);
    void DrawLeg(const FigureRig::Side& side);
    void DrawArm(const FigureRig::Side& side);
    void DrawTorso();
    void DrawCape();
    void DrawTail();
    void DrawElements();

    void DrawHead();
    void DrawFace();
    void DrawEyes();
    void DrawMouth();
    void DrawFringe();
    bool ShowsHair() const;
    void DrawHair();
    void DrawEars();
    void DrawHorns();
    void DrawWear();

    /// A place on the head by its angles from the face: to the right and up.
    HeadSpot OnHead(float right, float up, float distance = 1) const;
    void HeadPiece(std::initializer_list<HeadSpot> corners, const Paint& paint);
    void HeadBall(const HeadSpot& spot, float radius, const Paint& paint);

    WorldCanvas& canvas;
    const FigureLook& look;
    const FigureRig& rig;
    const Options& options;
    const Build& build;
    Color ink;        // of outlines
    float outline;    // metres
    glm::vec2 face{}; // the head's middle on the canvas
    float radius = 0; // of the head there
    float scale = 0;
};

} // namespace engine
