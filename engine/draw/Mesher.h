#pragma once
#include "engine/draw/Atlas.h"
#include "engine/draw/Color.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/Viewport.h"

#include <span>
#include <vector>

namespace engine {

/// Maps reference units to pixels: x' = xx * x + xy * y + dx.
struct Placement {
    float xx = 1;
    float xy = 0;
    float yx = 0;
    float yy = 1;
    float dx = 0;
    float dy = 0;

    glm::vec2 operator()(glm::vec2 p) const { return {xx * p.x + xy * p.y + dx, yx * p.x + yy * p.y + dy}; }
};

/// Edges in pixels, or in texels of the atlas.
struct Box {
    float left = 0;
    float top = 0;
    float right = 0;
    float bottom = 0;

    float Width() const { return right - left; }
    float Height() const { return bottom - top; }
};

inline Box BoxOf(const AtlasCell& cell) {
    return {static_cast<float>(cell.x), static_cast<float>(cell.y), static_cast<float>(cell.x + cell.width),
            static_cast<float>(cell.y + cell.height)};
}

/// A paint as it goes into the triangles.
struct ShapeFill {
    PackedColor top;
    PackedColor bottom;

    ShapeFill(PackedColor color) : top(color), bottom(color) {}
    ShapeFill(PackedColor top, PackedColor bottom) : top(top), bottom(bottom) {}
    PackedColor At(float share) const;
};

/// What a canvas draws with: knows where things go and writes the triangles.
/// Upright shapes are boxes and masks of their corners, which are quick to fill; all others are outlines.
class Mesher {
public:
    struct State {
        Placement placement;
        float alpha = 1;
        PixelRect clip;
    };

    Viewport viewport;
    Atlas atlas;
    DrawList list;
    State state;
    std::vector<State> saved;

    void Begin(const Viewport& newViewport);

    glm::vec2 ToPixels(glm::vec2 point) const;
    /// Upright bounds of a rectangle that may be turned.
    Box BoundsOf(const Rect& area) const;
    /// Bounds on whole pixels: straight edges stay sharp.
    Box Snap(const Rect& area) const;
    /// Neither turned nor upside down: rectangles stay boxes.
    bool IsAligned() const;
    /// Nor mirrored or stretched to one side: round corners stay round.
    bool IsUpright() const;
    float PixelsPerUnit() const;
    PackedColor Pack(const Color& color, float glow = 0) const;
    ShapeFill Pack(const Paint& paint) const { return {Pack(paint.top, paint.glow), Pack(paint.bottom, paint.glow)}; }

    // Boxes, where things are aligned

    static constexpr Box white{Atlas::whiteTexel, Atlas::whiteTexel, Atlas::whiteTexel, Atlas::whiteTexel};
    void AddBox(const Box& box, const ShapeFill& shade, const Box& texels = white);
    /// Texels for a box, the other way round where things are mirrored.
    Box Mirrored(const Box& texels) const;
    /// `corner` is the mask of the upper left corner; the others mirror it.
    void AddCorners(const Box& box, const ShapeFill& shade, const AtlasCell& corner);
    /// All of a box but its corners.
    void AddCross(const Box& box, const ShapeFill& shade, int corner);
    /// The straight parts of a border, which lies inside the box.
    void AddBorder(const Box& box, PackedColor color, int corner, float width);
    /// Edges that fade as the last row and column of the corner's mask do.
    void AddSoftEdges(const Box& box, const ShapeFill& shade, const AtlasCell& corner);

    /// A round mask, at the nearest whole pixel.
    void AddDot(glm::vec2 center, PackedColor color, const AtlasCell& mask);

    /// A rectangle with hard edges, between its upper left and lower right corner: neighbours show no seam.
    void AddTile(glm::vec2 from, glm::vec2 to, PackedColor color, const Box& texels);

    /// A letter: pixel by pixel from where it is written, or stretched by `unitsPerTexel` and turned.
    void AddExact(glm::vec2 pixel, PackedColor color, const AtlasCell& letter);
    void AddStretched(glm::vec2 origin, float unitsPerTexel, PackedColor color, const AtlasCell& letter);

    /// For shapes that write their own triangles.
    std::uint32_t AddVertex(glm::vec2 point, PackedColor color);

    // Outlines, in either direction

    void BeginOutline() { outline.clear(); }
    void AddToOutline(glm::vec2 point, PackedColor color, glm::vec2 texel = glm::vec2(Atlas::whiteTexel));
    /// A whole outline, shaded from one height to another.
    void SetOutline(std::span<const glm::vec2> points, const ShapeFill& shade, float top, float bottom);
    /// These fill it with an edge that fades within a pixel: a convex one, one that can be seen whole from its first
    /// corner, and any other. `grow` moves the edge outwards by so many pixels.
    void FillOutline(float grow = 0);
    void FillFan();
    void FillConcave(float grow);
    void StrokeOutline(float width, PackedColor color, bool closed);

    /// How many steps make an arc of this radius, in reference units, look round.
    int StepsFor(float radius, float degrees) const;

private:
    void DropRepeatedEnd();
    /// Returns the first of the outline's inner corners; every second vertex is one.
    std::uint32_t AddSoftRim(float grow = 0);
    /// Fills `miters`.
    void FindMiters(float sharpest);
    /// Twice the area within the outline; positive when it runs clockwise.
    float SignedArea() const;
    void AddTurned(glm::vec2 from, glm::vec2 to, PackedColor color, const Box& texels);
    std::uint32_t Add(float x, float y, PackedColor color, glm::vec2 texel = glm::vec2(Atlas::whiteTexel));

    std::vector<Vertex> outline;          // with texels instead of shares of the atlas
    std::vector<glm::vec2> miters;        // for each of its corners, and a few to spare
    std::vector<std::uint32_t> unclipped; // corners of a concave outline that still need triangles
    std::vector<std::uint32_t> dents;     // its corners that point inwards
};

} // namespace engine
