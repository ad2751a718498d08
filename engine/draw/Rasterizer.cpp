/*
 * Paints the shapes of one band, in their order, into the pixels of a frame. `BandPainter` clears
 * the band where needed, follows the batches to know the clip, and gives each shape to the
 * cheapest scan that fits it: box, rim or triangles. The scans share one rule, that a pixel
 * belongs to a shape when its centre does, so shapes that share an edge neither leave a gap nor
 * cover a pixel twice. Textures are read one to one where pixels meet texels and blended between
 * neighbours elsewhere.
 */
#include "engine/draw/Rasterizer.h"

#include "engine/draw/Atlas.h"
#include "engine/draw/Bands.h"
#include "engine/draw/Outlines.h"
#include "engine/draw/Spans.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

using spans::Channels;

// Stands for an edge that a row does not cross, so that it loses when the smallest crossing is
// sought.
constexpr float farAway = 1e6f;     // pixels
constexpr float unseenDrift = 2.5f; // of 255

std::uint32_t Pack(PackedColor color) {
    return static_cast<std::uint32_t>(color.a) << 24 | static_cast<std::uint32_t>(color.r) << 16 |
           static_cast<std::uint32_t>(color.g) << 8 | color.b;
}

std::uint32_t Pack(Channels color) {
    return __builtin_bit_cast(std::uint32_t, spans::Rounded(color));
}

// Swaps the first and third channels, so the lanes stand as the bytes of a 0xAARRGGBB pixel do and
// `Pack` needs no more than rounding and a cast.
Channels Unpack(PackedColor color) {
    return __builtin_convertvector(__builtin_bit_cast(spans::OnePixel, color), Channels).zyxw;
}

/// The first pixel whose centre lies at or beyond an edge.
int FirstPixel(float edge) {
    // Rounds up: an edge at 2.5 gives pixel 2, whose centre lies on it, and one at 2.6 gives pixel
    // 3. The same number serves as the end of a span, which excludes it, so of two shapes that
    // meet at 2.5 just the right one takes pixel 2.
    edge -= 0.5f;
    int whole = static_cast<int>(edge);
    return whole + (edge > static_cast<float>(whole));
}

// The greatest of four comes from the same function with the signs turned, as its callers do.
float Least(Channels four) {
    Channels pairs = four < four.zwxy ? four : four.zwxy;
    return std::min<float>(pairs.x, pairs.y);
}

bool IsWhole(float value) {
    return value == static_cast<float>(static_cast<int>(value));
}

/// A value that changes evenly over a triangle.
template <class T>
struct Slope {
    T start{}; // at the first corner
    T across{};
    T down{};

    // Both are distances from the first corner, not places in the target.
    T At(float x, float y) const { return start + across * x + down * y; }
};

// Solves for the two steps that lead from the first corner's value to the other two. With corners
// (0, 0), (4, 0), (0, 2) and values 0, 8, 6 the area term is 8, `across` is 8 * 2 / 8 = 2 and
// `down` is 6 * 4 / 8 = 3. The corners must not lie on one line, or it divides by zero; callers
// check that first.
template <class T>
Slope<T> SlopeOf(const Vertex& a, const Vertex& b, const Vertex& c, const auto& valueOf) {
    float area = (b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y);
    T start = valueOf(a);
    T toB = valueOf(b) - start;
    T toC = valueOf(c) - start;
    return {start, (toB * (c.y - a.y) - toC * (b.y - a.y)) / area, (toC * (b.x - a.x) - toB * (c.x - a.x)) / area};
}

// Paints one band. `Draw` sets the clip for each batch, and the scans read it from there.
class BandPainter {
public:
    BandPainter(const DrawList& list, const Atlas& atlas, const PixelBuffer& target)
        : list(list), texels(atlas.Texels()), atlasHeight(atlas.Height()), target(target) {}

    void Draw(const PixelRect& area, const std::vector<Bands::Shape>& shapes) {
        // What an opaque box is about to cover need not be cleared first.
        if (shapes.empty() || !CoversAll(area, shapes.front())) {
            for (int y = area.top; y < area.bottom; ++y) std::fill_n(Row(y), area.right, 0);
        }
        auto batch = list.batches.begin();
        std::uint32_t batchEnd = 0;
        for (const Bands::Shape& shape : shapes) {
            // Steps on to the batch that holds the shape, past those with no shape in this band.
            // With batches of 6 and 12 indices the ends are 6 and 18, so a shape at index 6 moves
            // on to the second. It never steps back: shapes must come with rising first indices,
            // and each must lie in a batch.
            for (; shape.first >= batchEnd; ++batch) {
                batchEnd = batch->firstIndex + batch->indexCount;
                // The scans narrow themselves to this, which keeps their writes inside the band.
                // When nothing is left, their loops don't run.
                clip = {std::max(batch->clip.left, 0), std::max(batch->clip.top, area.top),
                        std::min(batch->clip.right, area.right), std::min(batch->clip.bottom, area.bottom)};
            }
            Draw(shape);
        }
    }

private:
    bool CoversAll(const PixelRect& area, const Bands::Shape& shape) const {
        return shape.isQuad && Bands::IsOpaqueBox(list, shape.first) && Corner(shape, 0).x <= 0 &&
               Corner(shape, 2).x >= area.right && Corner(shape, 0).y <= area.top && Corner(shape, 2).y >= area.bottom;
    }

    const Vertex& Corner(const Bands::Shape& shape, std::uint32_t number) const {
        return list.vertices[list.indices[shape.first + number]];
    }

    // A quad is six indices, the triangles a, b, c and a, c, d, so its fourth corner is at number
    // 5. What is neither box nor rim is painted as these two triangles, which share the edge from
    // a to c.
    void Draw(const Bands::Shape& shape) {
        const Vertex& a = Corner(shape, 0);
        const Vertex& b = Corner(shape, 1);
        const Vertex& c = Corner(shape, 2);
        if (!shape.isQuad) return DrawTriangle(&a, &b, &c);
        const Vertex& d = Corner(shape, 5);
        if (IsBox(a, b, c, d)) return DrawBox(a, c);
        if (IsRim(a, b, c, d)) return DrawRim(a, b, c, d);
        DrawTriangle(&a, &b, &c);
        DrawTriangle(&a, &c, &d);
    }

    /// Whether a quad is the antialiased edge of a shape: a thin, untextured strip that fades from (a, d) to (b, c).
    static bool IsRim(const Vertex& a, const Vertex& b, const Vertex& c, const Vertex& d) {
        constexpr float widest = 4; // pixels
        return b.color == PackedColor() && c.color == PackedColor() && a.u == c.u && a.v == c.v && a.u == d.u &&
               a.v == d.v && std::abs(a.x - b.x) + std::abs(a.y - b.y) < widest;
    }

    /// Most quads of a frame are rims. They cover a pixel or two a row, so each is scanned as one shape.
    void DrawRim(Vertex a, const Vertex& b, const Vertex& c, const Vertex& d) {
        int top = std::max(FirstPixel(std::min({a.y, b.y, c.y, d.y})), clip.top);
        int bottom = std::min(FirstPixel(std::max({a.y, b.y, c.y, d.y})), clip.bottom);
        glm::vec2 along(d.x - a.x, d.y - a.y);
        // The two ends may lean differently, so the way outwards is the mean of both.
        glm::vec2 out((b.x - a.x + c.x - d.x) / 2, (b.y - a.y + c.y - d.y) / 2);
        float area = Cross(along, out);
        // An area other than zero also means that `along` has a length, so neither division below
        // is by zero.
        if (top >= bottom || area == 0) return;
        // Grows from 0 on the inner edge to 1 on the outer one, whatever the place along the
        // strip. With `along` (10, 0) and `out` (0, 2) the area is 20 and `fade` is (0, 0.5), so a
        // centre half a pixel out has coverage 1 - 0.25 = 0.75.
        glm::vec2 fade = glm::vec2(-along.y, along.x) / area;
        // Likewise 0 at a and 1 at d, to blend the two colours.
        glm::vec2 advance = along / glm::dot(along, along);
        Channels first = Unpack(a.color);
        Channels change = Unpack(d.color) - first;

        // The four edges side by side, each followed from its upper end as triangles do.
        using Four = Channels;
        // Lane by lane, a corner and the next one round the quad (`yzwx`) make an edge: ab, bc,
        // cd, da.
        Four xs{a.x, b.x, c.x, d.x};
        Four ys{a.y, b.y, c.y, d.y};
        Four upperX = ys < ys.yzwx ? xs : xs.yzwx;
        Four upperY = __builtin_elementwise_min(ys, ys.yzwx);
        Four lowerY = __builtin_elementwise_max(ys, ys.yzwx);
        // A level edge gets the divisor 1 merely to avoid zero; the test for crossings below never
        // picks it.
        Four slope = (xs.yzwx - xs) / (ys == ys.yzwx ? Four(1) : ys.yzwx - ys);
        for (int y = top; y < bottom; ++y) {
            float middle = static_cast<float>(y) + 0.5f;
            Four crossing = upperX + (middle - upperY) * slope;
            // The upper end counts and the lower one does not, so a corner right on the middle of
            // a row is not counted for both of its edges when one follows the other downwards.
            auto crosses = (upperY <= middle) & (lowerY > middle);
            int left = std::max(FirstPixel(Least(crosses ? crossing : Four(farAway))), clip.left);
            // Negated twice to get the greatest crossing. If no edge is crossed, the left end
            // lands far to the right and the right end far to the left, and the row stays empty.
            int right = std::min(FirstPixel(-Least(crosses ? -crossing : Four(farAway))), clip.right);
            std::uint32_t* row = Row(y);
            for (int x = left; x < right; ++x) {
                glm::vec2 place(static_cast<float>(x) + 0.5f - a.x, middle - a.y);
                // Limited because the mean direction is not exact near ends that lean, where a
                // centre may come out beyond 0 or 1.
                float coverage = std::clamp(1 - glm::dot(place, fade), 0.0f, 1.0f);
                row[x] = spans::CoverOne(row[x], Pack((first + change * glm::dot(place, advance)) * coverage));
            }
        }
    }

    // Expects a as the upper left corner and c as the lower right one. Colour is taken to change
    // only from top to bottom.
    void DrawBox(const Vertex& a, const Vertex& c) {
        int left = std::max(FirstPixel(a.x), clip.left);
        int right = std::min(FirstPixel(c.x), clip.right);
        int top = std::max(FirstPixel(a.y), clip.top);
        int bottom = std::min(FirstPixel(c.y), clip.bottom);
        if (left >= right || top >= bottom) return;

        // Texture places are counted in texels from here on. A box that got this far holds a pixel
        // centre, so its width and height are not zero.
        float u = a.u * Atlas::width;
        float v = a.v * static_cast<float>(atlasHeight);
        float uStep = (c.u * Atlas::width - u) / (c.x - a.x);
        float vStep = (c.v * static_cast<float>(atlasHeight) - v) / (c.y - a.y);
        bool isExact = FallsOnTexels(a.x, u, uStep) && FallsOnTexels(a.y, v, vStep);

        bool isFlat = a.color == c.color;
        Channels upper = Unpack(a.color);
        Channels change = (Unpack(c.color) - upper) / (c.y - a.y);
        std::uint32_t color = Pack(a.color);
        // Moves to the centre of the first visible pixel, so clipping does not shift the texture:
        // with a.x at -3 and `left` at 0, u goes on by 3.5 steps.
        u += (static_cast<float>(left) + 0.5f - a.x) * uStep;
        v += (static_cast<float>(top) + 0.5f - a.y) * vStep;
        // With one colour for the whole box, a single tint serves all rows.
        if (isExact && isFlat && uStep != 0) {
            const spans::Tint tint(color);
            for (int y = top; y < bottom; ++y, v += vStep)
                spans::FillTexels(Row(y) + left, right - left, TexelAt(u, v), static_cast<int>(uStep), tint);
            return;
        }
        for (int y = top; y < bottom; ++y, v += vStep) {
            if (!isFlat) color = Pack(upper + change * (static_cast<float>(y) + 0.5f - a.y));
            std::uint32_t* row = Row(y) + left;
            spans::Tint tint(color);
            // From the dearest to the cheapest: blend between texels, use one texel for the whole
            // row, or copy texel by texel.
            if (!isExact) {
                FillSmooth(row, right - left, {u, v}, {uStep, 0}, tint);
            } else if (uStep == 0) {
                spans::Fill(row, right - left, tint(*TexelAt(u, v)));
            } else {
                spans::FillTexels(row, right - left, TexelAt(u, v), static_cast<int>(uStep), tint);
            }
        }
    }

    /// Whether pixel centres meet texel centres, one by one or all the same one.
    static bool FallsOnTexels(float edge, float texel, float step) {
        // With the edge at 10, the texel at 32 and a step of 1, the centre 10.5 meets 32.5, the
        // centre of texel 32. A step of -1 meets 31.5, so mirrored pictures are exact too.
        return step == 0 || (std::abs(step) == 1 && IsWhole(edge) && IsWhole(texel));
    }

    // Cuts off the fraction and checks no bounds, so the place must lie within the atlas.
    const std::uint32_t* TexelAt(float u, float v) const {
        return texels + static_cast<std::ptrdiff_t>(v) * Atlas::width + static_cast<std::ptrdiff_t>(u);
    }

    void DrawTriangle(const Vertex* a, const Vertex* b, const Vertex* c) {
        // Three swaps put the corners in order from top to bottom, as `ScanTriangle` needs them.
        if (b->y < a->y) std::swap(a, b);
        if (c->y < b->y) std::swap(b, c);
        if (b->y < a->y) std::swap(a, b);
        int top = std::max(FirstPixel(a->y), clip.top);
        int bottom = std::min(FirstPixel(c->y), clip.bottom);
        float area = (b->x - a->x) * (c->y - a->y) - (c->x - a->x) * (b->y - a->y);
        // Corners on one line cover nothing, and the slopes below would divide by zero.
        if (top >= bottom || area == 0) return;

        bool isFlat = a->color == b->color && a->color == c->color;
        std::uint32_t flatColor = Pack(a->color);
        if (isFlat && flatColor == 0) return;
        // All corners at one point of the atlas mean no texture: the atlas is not read and the
        // colours are used as they are.
        bool isPlain = a->u == b->u && a->u == c->u && a->v == b->v && a->v == c->v;
        if (isFlat && isPlain) {
            return ScanTriangle(*a, *b, *c, top, bottom, [flatColor](std::uint32_t* row, int left, int right, float) {
                spans::Fill(row, right - left, flatColor);
            });
        }
        Slope<Channels> color;
        if (!isFlat) color = SlopeOf<Channels>(*a, *b, *c, [](const Vertex& v) { return Unpack(v.color); });
        // Paints shade from top to bottom: along a row their colour changes only by rounding.
        Channels drift = color.across * (std::max({a->x, b->x, c->x}) - std::min({a->x, b->x, c->x}));
        // True when no channel changes by 2.5 or more over the full width. The row then gets one
        // colour, taken near its middle, so a drift of 2 is off by about 1 at either end.
        bool isEven = Least(-__builtin_elementwise_abs(drift)) > -unseenDrift;
        if (isPlain && isEven) {
            return ScanTriangle(*a, *b, *c, top, bottom, [&](std::uint32_t* row, int left, int right, float y) {
                float x = (static_cast<float>(left) + 0.5f - a->x + static_cast<float>(right) - a->x) / 2;
                spans::Fill(row, right - left, Pack(color.At(x, y)));
            });
        }
        Slope<glm::vec2> texel;
        if (!isPlain) texel = SlopeOf<glm::vec2>(*a, *b, *c, [this](const Vertex& v) { return TexelOf(v); });
        // What is left is shaded, textured or both. Values are worked out anew for the first pixel
        // of each row, so rounding errors don't add up from row to row.
        ScanTriangle(*a, *b, *c, top, bottom, [&](std::uint32_t* row, int left, int right, float y) {
            float x = static_cast<float>(left) + 0.5f - a->x;
            if (isPlain) {
                spans::FillShaded(row, right - left, color.At(x, y), color.across);
            } else if (isFlat) {
                FillSmooth(row, right - left, texel.At(x, y), texel.across, spans::Tint(flatColor));
            } else {
                FillSmoothShaded(row, right - left, texel.At(x, y), texel.across, color.At(x, y), color.across);
            }
        });
    }

    /// Calls `fill(first pixel, left, right, height below a)` for each row of a triangle whose corners go downwards.
    /// The corners and the clip are copies, which the compiler need not read again after every write of pixels.
    void ScanTriangle(Vertex a, Vertex b, Vertex c, int top, int bottom, auto fill) const {
        // Always followed from its upper end, an edge is the same line for both triangles that share it.
        float longEdge = (c.x - a.x) / (c.y - a.y);
        // A level edge has no slope to work out, and 0 does no harm: no row's middle falls between
        // its ends, so it is not used.
        float upperEdge = b.y > a.y ? (b.x - a.x) / (b.y - a.y) : 0;
        float lowerEdge = c.y > b.y ? (c.x - b.x) / (c.y - b.y) : 0;
        const PixelRect within = clip;
        const int stride = target.stride;
        std::uint32_t* row = Row(top);
        for (int y = top; y < bottom; ++y, row += stride) {
            float middle = static_cast<float>(y) + 0.5f;
            float from = a.x + (middle - a.y) * longEdge;
            // The long edge runs from a to c, and the other side changes from edge ab to edge bc
            // at the height of b. As b may lie on either side, the two crossings are put in order
            // below.
            float to = middle < b.y ? a.x + (middle - a.y) * upperEdge : b.x + (middle - b.y) * lowerEdge;
            int left = std::max(FirstPixel(std::min(from, to)), within.left);
            int right = std::min(FirstPixel(std::max(from, to)), within.right);
            if (left < right) fill(row + left, left, right, middle - a.y);
        }
    }

    glm::vec2 TexelOf(const Vertex& vertex) const {
        return {vertex.u * Atlas::width, vertex.v * static_cast<float>(atlasHeight)};
    }

    void FillSmooth(std::uint32_t* to, int count, glm::vec2 texel, glm::vec2 step, const spans::Tint& tint) const {
        for (int i = 0; i < count; ++i, texel += step) {
            // A texel of zero adds nothing, so the pixel is left alone.
            std::uint32_t found = SmoothTexel(texel);
            if (found != 0) to[i] = spans::CoverOne(to[i], tint(found));
        }
    }

    void FillSmoothShaded(std::uint32_t* to, int count, glm::vec2 texel, glm::vec2 step, Channels color,
                          Channels colorStep) const {
        for (int i = 0; i < count; ++i, texel += step, color += colorStep) {
            to[i] = spans::CoverOne(to[i], spans::Tint(Pack(color))(SmoothTexel(texel)));
        }
    }

    std::uint32_t SmoothTexel(glm::vec2 texel) const {
        // Texel centres lie at halves: place 10.75 becomes 10.25, which is column 10 with a weight
        // of 64 of 256 towards column 11. The upper limit keeps the column at most at `width` - 2,
        // so that the neighbour to the right still lies in the atlas; rows below do the same.
        float u = std::clamp(texel.x - 0.5f, 0.0f, Atlas::width - 1.001f);
        float v = std::clamp(texel.y - 0.5f, 0.0f, static_cast<float>(atlasHeight) - 1.001f);
        int column = static_cast<int>(u);
        int row = static_cast<int>(v);
        const std::uint32_t* above = texels + static_cast<std::ptrdiff_t>(row) * Atlas::width + column;
        return spans::Between(above, above + Atlas::width, static_cast<int>((u - static_cast<float>(column)) * 256),
                              static_cast<int>((v - static_cast<float>(row)) * 256));
    }

    std::uint32_t* Row(int y) const { return target.pixels + static_cast<std::ptrdiff_t>(y) * target.stride; }

    const DrawList& list;
    // Taken once when the painter is made, so the atlas must keep its memory and height until the
    // band is done.
    const std::uint32_t* texels;
    int atlasHeight;
    PixelBuffer target;
    PixelRect clip; // of the current batch within the band
};

} // namespace

// Each call makes its own painter, so threads don't share a clip.
void DrawBand(const Bands& bands, int band, const DrawList& list, const Atlas& atlas, const PixelBuffer& target) {
    BandPainter(list, atlas, target).Draw(bands.AreaOf(band), bands.ShapesOf(band));
}

} // namespace engine
