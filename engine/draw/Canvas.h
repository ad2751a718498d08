#pragma once
#include "engine/draw/Color.h"
#include "engine/draw/Rect.h"
#include "engine/draw/TextLayout.h"
#include "engine/draw/Viewport.h"

#include <functional>
#include <initializer_list>
#include <memory>
#include <span>
#include <string_view>

namespace engine {

class Atlas;
class Mesher;
class Picture;
struct DrawList;
struct ShapedWord;

/// How an image is shown.
struct ImageStyle {
    enum class Look : std::uint8_t { Plain, Grey, Silhouette };

    Color tint;
    Look look = Look::Plain;
    Rect part{0, 0, 1, 1}; // what is shown of the picture, as shares of its size; outside 0 to 1 it repeats
    float radius = 0;      // rounds the corners; half the width gives a disc
    float glow = 0;        // 1 only adds light
};

/// Widths of the picture's edges that keep their size when a frame is stretched, in its pixels.
struct Borders {
    float left = 0;
    float top = 0;
    float right = 0;
    float bottom = 0;
};

/// How a polygon is filled.
struct PolygonStyle {
    float top = 0; // the heights between which the paint runs from one colour to the other
    float bottom = 0;
    float grow = 0;        // moves every edge outwards: the outline behind a shape
    bool isConvex = false; // saves the search for its triangles
};

/// Takes what screens and battles draw, in reference units with y downwards, and turns it into one list of triangles.
/// Angles are degrees, clockwise; 0 points up.
class Canvas {
public:
    using Draw = std::function<void(Canvas&)>;

    Canvas();
    ~Canvas();
    Canvas(const Canvas&) = delete;
    Canvas& operator=(const Canvas&) = delete;

    /// Collects one frame. `draw` is called a second time when letters and images did not fit the atlas at first,
    /// so it must only draw.
    const DrawList& Record(const Viewport& viewport, const Draw& draw);

    const Viewport& GetViewport() const;
    /// How large a unit is shown, with all scaling so far.
    float PixelsPerUnit() const;
    /// The texture that the recorded triangles refer to.
    Atlas& GetAtlas();

    // Where and how: everything below holds until the returned value goes.

    /// Ends with its scope and takes back what was moved, turned, faded and clipped since.
    class [[nodiscard]] Saved {
    public:
        ~Saved();
        Saved(const Saved&) = delete;
        Saved& operator=(const Saved&) = delete;

    private:
        friend class Canvas;
        explicit Saved(Canvas& canvas) : canvas(canvas) {}
        Canvas& canvas;
    };
    Saved Save();

    void Move(glm::vec2 by);
    void Scale(glm::vec2 by);
    void Scale(float by) { Scale(glm::vec2(by)); }
    void Turn(float degrees);
    void Fade(float share);
    /// Nothing outside the rectangle is shown. Of a turned one, its upright bounds count.
    void Clip(const Rect& area);
    /// Whether anything within these bounds can be seen; saves drawing what is scrolled away.
    bool Shows(const Rect& bounds) const;

    // Shapes

    void FillRect(const Rect& area, const Paint& paint);
    void FillRounded(const Rect& area, float radius, const Paint& paint);
    /// A rounded rectangle whose edge runs out over `feather` units: shadows and large glows.
    void FillSoft(const Rect& area, float radius, float feather, const Paint& paint);
    void FillCircle(glm::vec2 center, float radius, const Paint& paint);
    void FillEllipse(glm::vec2 center, glm::vec2 radii, const Paint& paint, float degrees = 0);
    /// A piece of cake; of a whole turn or more, the disc. For cooldowns and telegraphs.
    void FillSector(glm::vec2 center, float radius, float fromDegrees, float toDegrees, const Paint& paint);
    /// The part of a rectangle that a hand has passed: cooldowns on square icons.
    void FillSweep(const Rect& area, float fromDegrees, float toDegrees, const Paint& paint);
    void FillConvex(std::span<const glm::vec2> corners, const Paint& paint);
    void FillConvex(std::initializer_list<glm::vec2> corners, const Paint& paint) {
        FillConvex(std::span(corners.begin(), corners.size()), paint);
    }
    /// Any polygon whose edges don't cross.
    void FillPolygon(std::span<const glm::vec2> corners, const Paint& paint, const PolygonStyle& style);
    /// Edges stay hard, so that neighbouring tiles show no seam.
    void FillTile(const glm::vec2 (&corners)[4], const Color& color);
    /// Light that fades away from its middle.
    void Glow(glm::vec2 center, float radius, const Color& color);
    /// An ellipse that fades away towards its edge, from the fraction `solid` of its radii on: smoke, scorch marks.
    /// Unlike `Glow` it needs no room in the atlas, so it can be large and keep growing.
    void Haze(glm::vec2 center, glm::vec2 radii, float solid, const Color& color, float glow = 0);

    /// Lies inside the rectangle's edge.
    void StrokeRounded(const Rect& area, float radius, float width, const Color& color);
    void StrokeCircle(glm::vec2 center, float radius, float width, const Color& color);
    void StrokeArc(glm::vec2 center, float radius, float fromDegrees, float toDegrees, float width, const Color& color);
    void Line(glm::vec2 from, glm::vec2 to, float width, const Color& color);
    void Polyline(std::span<const glm::vec2> points, float width, const Color& color, bool closed = false);
    /// A line that changes width and colour on its way.
    struct TrailEnd {
        glm::vec2 place{};
        float width = 0;
        Color color;
    };
    void Trail(const TrailEnd& head, const TrailEnd& tail, float glow = 0);

    // Images, texts, icons

    void Image(const Rect& area, const Picture& picture, const ImageStyle& style = {});
    /// The part of an image that a hand has passed.
    void ImageSweep(const Rect& area, const Picture& picture, float fromDegrees, float toDegrees,
                    const ImageStyle& style = {});
    /// Stretches the middle of a frame and keeps its borders, drawn `borderScale` units to a pixel.
    void NineSlice(const Rect& area, const Picture& picture, const Borders& borders, float borderScale = 1,
                   const ImageStyle& style = {});

    /// `at` is the upper end of the text: its left, middle or right, as it is aligned. Returns the text's size.
    glm::vec2 Text(glm::vec2 at, std::string_view text, const TextStyle& style = {});
    void Text(glm::vec2 at, const TextLayout& layout);
    /// One line whose capitals stand in the middle of `at.y`: beside icons and in buttons.
    void Label(glm::vec2 at, std::string_view text, const TextStyle& style = {});

    /// An icon by its name in `assets/fonts/icons.txt`. An unknown name shows a question mark.
    void Icon(glm::vec2 center, std::string_view name, float size, const Color& color = {}, float shadow = 0);

private:
    /// Draws the letters of one word; an outline is drawn instead of them, not with them.
    void DrawWord(const ShapedWord& word, float size, glm::vec2 at, const Color& color, float outline);

    std::unique_ptr<Mesher> mesher;
    bool isRecording = false;
};

} // namespace engine
