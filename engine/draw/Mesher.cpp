/*
 * Turns boxes, masks, letters and outlines into coloured, textured triangles in pixels. `Begin`
 * empties the list and sets placement, alpha and clip, so it comes before a frame's shapes.
 * Aligned shapes end in `AddBox`, which takes pixels; turned ones pass their corners through the
 * placement. Outlines take two steps: `SetOutline` or `AddToOutline` gathers corners, already in
 * pixels, in `outline`, then a fill or a stroke reads them. Each fill lays a soft rim first and
 * builds its body on the rim's inner corners, so the order of the vertices ties the two together.
 */
#include "engine/draw/Mesher.h"

#include "engine/draw/Outlines.h"
#include "engine/draw/Spans.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <numeric>

namespace engine {
namespace {

constexpr float softness = 0.5f;      // pixels by which an edge fades to either side
constexpr float shortestEdge = 1e-6f; // pixels; a shorter one has no normal
// Miter limits, as the squared length of the sum of two edges' normals.
constexpr float sharpestRim = 0.3f;
// The longest miter is 2 / sqrt(limit): about 3.65 for 0.3 and 2.24 for 0.8.
constexpr float sharpestGrown = 0.8f;

PackedColor ToBytes(spans::Channels values) {
    return std::bit_cast<PackedColor>(spans::Rounded(values));
}

spans::Channels ValuesOf(PackedColor color) {
    return __builtin_convertvector(std::bit_cast<spans::OnePixel>(color), spans::Channels);
}

glm::vec2 PlaceOf(const Vertex& vertex) {
    return {vertex.x, vertex.y};
}

std::uint32_t* WriteTriangle(std::uint32_t* index, std::uint32_t a, std::uint32_t b, std::uint32_t c) {
    index[0] = a;
    index[1] = b;
    index[2] = c;
    return index + 3;
}

std::uint32_t* WriteQuad(std::uint32_t* index, std::uint32_t a, std::uint32_t b, std::uint32_t c, std::uint32_t d) {
    return WriteTriangle(WriteTriangle(index, a, b, c), a, c, d);
}

/// Corners closer than this have no direction between them.
bool AreSame(glm::vec2 a, glm::vec2 b) {
    return std::abs(a.x - b.x) < 0.01f && std::abs(a.y - b.y) < 0.01f;
}

// Points to the left of the way: an edge from (0, 0) to (1, 0) gives (0, -1), which is up and so
// outwards for a clockwise outline. Too short an edge gives a zero normal instead of a division by
// zero.
glm::vec2 NormalOf(glm::vec2 from, glm::vec2 to) {
    glm::vec2 along = to - from;
    float length = std::sqrt(along.x * along.x + along.y * along.y);
    if (length < shortestEdge) return {};
    return glm::vec2(along.y, -along.x) * (1 / length);
}

/// Where two edges of these normals meet, for an offset of one. Very sharp tips are cut rather than drawn out.
glm::vec2 Miter(glm::vec2 before, glm::vec2 after) {
    // Normals (0, -1) and (1, 0) add up to (1, -1), whose squared length is 2; the factor is 1 and
    // a square corner moves one pixel along both axes.
    glm::vec2 sum = before + after;
    return sum * (2 / std::max(sum.x * sum.x + sum.y * sum.y, sharpestRim));
}

} // namespace

PackedColor ShapeFill::At(float share) const {
    if (top == bottom) return top;
    return ToBytes(ValuesOf(top) + (ValuesOf(bottom) - ValuesOf(top)) * std::clamp(share, 0.0f, 1.0f));
}

void Mesher::Begin(const Viewport& newViewport) {
    viewport = newViewport;
    list.Clear();
    saved.clear();
    state = {
        .placement = {.xx = viewport.scale, .yy = viewport.scale, .dx = viewport.offset.x, .dy = viewport.offset.y},
        .clip = {0, 0, viewport.size.width, viewport.size.height}};
    list.UseClip(state.clip);
}

glm::vec2 Mesher::ToPixels(glm::vec2 point) const {
    return state.placement(point);
}

Box Mesher::BoundsOf(const Rect& area) const {
    glm::vec2 a = ToPixels({area.x, area.y});
    glm::vec2 b = ToPixels({area.Right(), area.Bottom()});
    if (state.placement.xy == 0 && state.placement.yx == 0) {
        return {std::min(a.x, b.x), std::min(a.y, b.y), std::max(a.x, b.x), std::max(a.y, b.y)};
    }
    glm::vec2 c = ToPixels({area.Right(), area.y});
    glm::vec2 d = ToPixels({area.x, area.Bottom()});
    return {std::min({a.x, b.x, c.x, d.x}), std::min({a.y, b.y, c.y, d.y}), std::max({a.x, b.x, c.x, d.x}),
            std::max({a.y, b.y, c.y, d.y})};
}

Box Mesher::Snap(const Rect& area) const {
    Box box = BoundsOf(area);
    return {std::round(box.left), std::round(box.top), std::round(box.right), std::round(box.bottom)};
}

bool Mesher::IsAligned() const {
    const Placement& p = state.placement;
    return p.xy == 0 && p.yx == 0 && p.yy > 0;
}

bool Mesher::IsUpright() const {
    const Placement& p = state.placement;
    return IsAligned() && p.xx > 0 && std::abs(p.xx - p.yy) < 1e-3f * p.xx;
}

float Mesher::PixelsPerUnit() const {
    const Placement& p = state.placement;
    return std::sqrt(std::abs(p.xx * p.yy - p.xy * p.yx));
}

PackedColor Mesher::Pack(const Color& color, float glow) const {
    float alpha = std::clamp(color.a * state.alpha, 0.0f, 1.0f);
    // Colour is multiplied by alpha here. Glow lowers only the fourth channel: at 1 that becomes 0
    // while the colour stays, at 0 it is plain alpha.
    return ToBytes(spans::Channels{color.r, color.g, color.b, 1 - glow} * alpha * 255);
}

int Mesher::StepsFor(float radius, float degrees) const {
    // Steps grow with the root of the radius, which keeps the gap between arc and chord at about a
    // quarter of a pixel between the limits. A radius of 25 pixels gives 5 * 4.4 = 22 steps for a
    // circle and, for 90 degrees, 5.5, rounded up to 6.
    float fullCircle = std::clamp(std::sqrt(radius * PixelsPerUnit()) * 4.4f, 8.0f, 96.0f);
    // At least one, because arcs divide by their number of steps.
    return std::max(1, static_cast<int>(std::ceil(fullCircle * std::abs(degrees) / 360)));
}

std::uint32_t Mesher::Add(float x, float y, PackedColor color, glm::vec2 texel) {
    return list.AddVertex({x, y, color, texel.x / Atlas::width, texel.y / static_cast<float>(atlas.Height())});
}

void Mesher::AddBox(const Box& box, const ShapeFill& shade, const Box& texels) {
    // Empty boxes vanish here, so callers may pass parts that have shrunk to nothing. Edges in the
    // wrong order vanish too and have to be sorted before.
    if (box.left >= box.right || box.top >= box.bottom) return;
    auto height = static_cast<float>(atlas.Height());
    Box share{texels.left / Atlas::width, texels.top / height, texels.right / Atlas::width, texels.bottom / height};
    auto first = static_cast<std::uint32_t>(list.vertices.size());
    list.vertices.insert(list.vertices.end(), {{box.left, box.top, shade.top, share.left, share.top},
                                               {box.right, box.top, shade.top, share.right, share.top},
                                               {box.right, box.bottom, shade.bottom, share.right, share.bottom},
                                               {box.left, box.bottom, shade.bottom, share.left, share.bottom}});
    list.AddQuad(first, first + 1, first + 2, first + 3);
}

void Mesher::AddCorners(const Box& box, const ShapeFill& shade, const AtlasCell& corner) {
    // Corners that would overlap share the box: the later one loses its inner columns or rows.
    float leftWidth = std::min<float>(corner.width, std::ceil(box.Width() / 2));
    // A box 11 wide with a mask 8 wide gives the left corner ceil(5.5) = 6 columns and the right
    // one min(8, 5) = 5: together the whole width, still in whole pixels.
    float rightWidth = std::min<float>(corner.width, box.Width() - leftWidth);
    float topHeight = std::min<float>(corner.height, std::ceil(box.Height() / 2));
    float bottomHeight = std::min<float>(corner.height, box.Height() - topHeight);

    auto add = [&](const Box& place, const Box& texels) {
        float height = box.Height();
        AddBox(place, {shade.At((place.top - box.top) / height), shade.At((place.bottom - box.top) / height)}, texels);
    };
    float u = static_cast<float>(corner.x);
    float v = static_cast<float>(corner.y);
    Box top{0, box.top, 0, box.top + topHeight};
    Box bottom{0, box.bottom - bottomHeight, 0, box.bottom};
    add({box.left, top.top, box.left + leftWidth, top.bottom}, {u, v, u + leftWidth, v + topHeight});
    // Left and right texels are swapped to mirror the mask. It starts at `u + rightWidth`, so a
    // narrowed corner loses its inner columns and keeps the outer ones.
    add({box.right - rightWidth, top.top, box.right, top.bottom}, {u + rightWidth, v, u, v + topHeight});
    add({box.left, bottom.top, box.left + leftWidth, bottom.bottom}, {u, v + bottomHeight, u + leftWidth, v});
    add({box.right - rightWidth, bottom.top, box.right, bottom.bottom}, {u + rightWidth, v + bottomHeight, u, v});
}

void Mesher::AddCross(const Box& box, const ShapeFill& shade, int corner) {
    float inset = static_cast<float>(corner);
    auto at = [&](float y) { return shade.At((y - box.top) / box.Height()); };
    // Stops at half the height, rounded up as in `AddCorners`, so that the two fit together. With
    // a height of 10 and corners of 8, `upper` and `lower` both lie 5 below the top, and the
    // middle box is empty.
    float upper = std::min(box.top + inset, box.top + std::ceil(box.Height() / 2));
    float lower = std::max(box.bottom - inset, upper);
    AddBox({box.left + inset, box.top, box.right - inset, upper}, {shade.top, at(upper)});
    AddBox({box.left, upper, box.right, lower}, {at(upper), at(lower)});
    AddBox({box.left + inset, lower, box.right - inset, box.bottom}, {at(lower), shade.bottom});
}

void Mesher::AddBorder(const Box& box, PackedColor color, int corner, float width) {
    // The strips leave out the corner squares, which a mask has to fill. While `width` is no more
    // than `corner` they do not overlap, so a translucent colour is not laid twice.
    float inset = static_cast<float>(corner);
    AddBox({box.left + inset, box.top, box.right - inset, box.top + width}, color);
    AddBox({box.left + inset, box.bottom - width, box.right - inset, box.bottom}, color);
    AddBox({box.left, box.top + inset, box.left + width, box.bottom - inset}, color);
    AddBox({box.right - width, box.top + inset, box.right, box.bottom - inset}, color);
}

void Mesher::AddSoftEdges(const Box& box, const ShapeFill& shade, const AtlasCell& corner) {
    // Used for rows as well as columns: the mask has to be square.
    float inset = static_cast<float>(corner.width);
    Box inner{box.left + inset, box.top + inset, box.right - inset, box.bottom - inset};
    auto at = [&](float y) { return shade.At((y - box.top) / box.Height()); };
    ShapeFill upper{shade.top, at(inner.top)};
    ShapeFill middle{at(inner.top), at(inner.bottom)};
    ShapeFill lower{at(inner.bottom), shade.bottom};

    float u = static_cast<float>(corner.x);
    float v = static_cast<float>(corner.y);
    // The middle of the mask's last column: with `u` 10 and 8 columns that is 17.5. Both ends of a
    // strip use the same value, so the fade does not change along the edge.
    float lastColumn = u + inset - 0.5f;
    float lastRow = v + inset - 0.5f;
    AddBox({inner.left, box.top, inner.right, inner.top}, upper, {lastColumn, v, lastColumn, v + inset});
    AddBox({inner.left, inner.bottom, inner.right, box.bottom}, lower, {lastColumn, v + inset, lastColumn, v});
    AddBox({box.left, inner.top, inner.left, inner.bottom}, middle, {u, lastRow, u + inset, lastRow});
    AddBox({inner.right, inner.top, box.right, inner.bottom}, middle, {u + inset, lastRow, u, lastRow});
    AddBox(inner, middle, {lastColumn, lastRow, lastColumn, lastRow});
}

void Mesher::AddDot(glm::vec2 center, PackedColor color, const AtlasCell& mask) {
    glm::vec2 middle = ToPixels(center);
    // The corner is rounded, not the centre, so texels fall on whole pixels: 10.3 with a mask 5
    // wide gives 7.8, and the dot covers 8 to 13.
    Box place{std::round(middle.x - mask.width / 2.0f), std::round(middle.y - mask.height / 2.0f)};
    place.right = place.left + mask.width;
    place.bottom = place.top + mask.height;
    AddBox(place, color, BoxOf(mask));
}

Box Mesher::Mirrored(const Box& texels) const {
    return state.placement.xx > 0 ? texels : Box{texels.right, texels.top, texels.left, texels.bottom};
}

void Mesher::AddTurned(glm::vec2 from, glm::vec2 to, PackedColor color, const Box& texels) {
    auto add = [&](glm::vec2 corner, float u, float v) {
        glm::vec2 place = ToPixels(corner);
        return Add(place.x, place.y, color, {u, v});
    };
    std::uint32_t first = add(from, texels.left, texels.top);
    add({to.x, from.y}, texels.right, texels.top);
    add(to, texels.right, texels.bottom);
    add({from.x, to.y}, texels.left, texels.bottom);
    list.AddQuad(first, first + 1, first + 2, first + 3);
}

void Mesher::AddTile(glm::vec2 from, glm::vec2 to, PackedColor color, const Box& texels) {
    if (!IsAligned()) return AddTurned(from, to, color, texels);
    glm::vec2 a = ToPixels(from);
    glm::vec2 c = ToPixels(to);
    // Each edge is rounded by itself, so tiles that share an edge get the same pixel for it. A
    // mirrored placement swaps left and right, and `AddBox` would drop the box unsorted.
    auto [left, right] = std::minmax({std::round(a.x), std::round(c.x)});
    AddBox({left, std::round(a.y), right, std::round(c.y)}, color, Mirrored(texels));
}

void Mesher::AddExact(glm::vec2 pixel, PackedColor color, const AtlasCell& letter) {
    Box place{pixel.x + letter.left, pixel.y + letter.top};
    place.right = place.left + letter.width;
    place.bottom = place.top + letter.height;
    AddBox(place, color, BoxOf(letter));
}

void Mesher::AddStretched(glm::vec2 origin, float unitsPerTexel, PackedColor color, const AtlasCell& letter) {
    if (letter.width == 0) return;
    glm::vec2 from = origin + glm::vec2(letter.left, letter.top) * unitsPerTexel;
    AddTurned(from, from + glm::vec2(letter.width, letter.height) * unitsPerTexel, color, BoxOf(letter));
}

std::uint32_t Mesher::AddVertex(glm::vec2 point, PackedColor color) {
    glm::vec2 place = ToPixels(point);
    return Add(place.x, place.y, color);
}

void Mesher::AddToOutline(glm::vec2 point, PackedColor color, glm::vec2 texel) {
    // Placed first, so that `AreSame` compares pixels, not reference units. Only the corner before
    // is looked at; an end that repeats the start is left to `DropRepeatedEnd`.
    glm::vec2 place = ToPixels(point);
    if (!outline.empty() && AreSame(PlaceOf(outline.back()), place)) return;
    outline.push_back({place.x, place.y, color, texel.x, texel.y});
}

void Mesher::SetOutline(std::span<const glm::vec2> points, const ShapeFill& shade, float top, float bottom) {
    outline.resize(points.size());
    const Placement placement = state.placement;
    const ShapeFill fill = shade;
    Vertex* corners = outline.data();
    // The lower bound keeps a shape without height from dividing by zero.
    float perUnit = 1 / std::max(bottom - top, 1e-3f);
    bool isFlat = fill.top == fill.bottom;
    std::size_t count = 0;
    glm::vec2 before(std::numeric_limits<float>::max());
    for (glm::vec2 point : points) {
        glm::vec2 place = placement(point);
        if (AreSame(place, before)) continue;
        before = place;
        // The shade comes from `point`, before placement, so a gradient turns with its shape.
        corners[count++] = {place.x, place.y, isFlat ? fill.top : fill.At((point.y - top) * perUnit), Atlas::whiteTexel,
                            Atlas::whiteTexel};
    }
    outline.resize(count);
}

// Adds up the cross products of neighbouring corners, starting with the edge that closes the
// outline. The square (0, 0), (1, 0), (1, 1), (0, 1) gives 0 + 0 + 1 + 1 = 2. Needs at least one
// corner.
float Mesher::SignedArea() const {
    float area = 0;
    glm::vec2 before = PlaceOf(outline.back());
    for (const Vertex& corner : outline) {
        area += Cross(before, PlaceOf(corner));
        before = PlaceOf(corner);
    }
    return area;
}

/// `NormalOf` and `Miter` for four corners at a time: their roots and divisions are most of what an outline costs.
void Mesher::FindMiters(float sharpest) {
    using Four = spans::Channels;
    const std::span<const Vertex> corners = outline;
    // Miters are written four at a time, so 5 corners write 8; the last 3 are spare and are not
    // read.
    if (miters.size() < corners.size() + 3) miters.resize(corners.size() + 3);
    glm::vec2* miter = miters.data();
    // Past the end it wraps to the first corner. The closing edge needs that; the lanes after it
    // become edges without length.
    auto at = [corners](std::size_t i) { return PlaceOf(corners[i < corners.size() ? i : 0]); };
    glm::vec2 before = NormalOf(PlaceOf(corners.back()), at(0));
    for (std::size_t i = 0; i < corners.size(); i += 4) {
        glm::vec2 a = at(i), b = at(i + 1), c = at(i + 2), d = at(i + 3), e = at(i + 4);
        Four alongX = Four{b.x, c.x, d.x, e.x} - Four{a.x, b.x, c.x, d.x};
        Four alongY = Four{b.y, c.y, d.y, e.y} - Four{a.y, b.y, c.y, d.y};
        Four length = __builtin_elementwise_sqrt(alongX * alongX + alongY * alongY);
        Four perLength = length < shortestEdge ? Four(0) : 1 / length;
        Four normalX = alongY * perLength;
        Four normalY = -alongX * perLength;
        // Each lane needs the normal of the edge before its own, so the normals are shifted by one
        // and the first lane takes `before`, carried over from the last group.
        Four sumX = Four{before.x, normalX[0], normalX[1], normalX[2]} + normalX;
        Four sumY = Four{before.y, normalY[0], normalY[1], normalY[2]} + normalY;
        Four scale = 2 / __builtin_elementwise_max(sumX * sumX + sumY * sumY, Four(sharpest));
        for (int lane = 0; lane < 4; ++lane) *miter++ = {(sumX * scale)[lane], (sumY * scale)[lane]};
        before = {normalX[3], normalY[3]};
    }
}

std::uint32_t Mesher::AddSoftRim(float grow) {
    // Miters are multiplied by `grow`, and so are sharp tips: at a growth of 10 pixels they reach
    // about 22 with the stricter limit instead of 36.
    FindMiters(grow > 0 ? sharpestGrown : sharpestRim);
    auto count = static_cast<std::uint32_t>(outline.size());
    auto first = static_cast<std::uint32_t>(list.vertices.size());
    list.vertices.resize(first + 2 * count);
    // Taken after the resize and good only until the vertices grow again, so the loop must not add
    // any.
    Vertex* vertex = &list.vertices[first];
    std::uint32_t* index = list.AddTriangles(2 * count);
    glm::vec2 perTexel(1.0f / Atlas::width, 1 / static_cast<float>(atlas.Height()));
    // Normals point outwards only when the outline runs clockwise; the sign turns them for the
    // other direction.
    float outwards = SignedArea() > 0 ? 1.0f : -1.0f;

    // Every corner becomes two: one a little inside in full colour, one a little outside without any.
    const std::span<const Vertex> corners = outline;
    const std::span<const glm::vec2> offsets = miters;
    for (std::uint32_t i = 0; i < count; ++i) {
        std::uint32_t next = i + 1 < count ? i + 1 : 0;
        const Vertex corner = corners[i];
        glm::vec2 miter = offsets[i] * outwards;
        glm::vec2 inside = PlaceOf(corner) + miter * (grow - softness);
        glm::vec2 outside = PlaceOf(corner) + miter * (grow + softness);
        *vertex++ = {inside.x, inside.y, corner.color, corner.u * perTexel.x, corner.v * perTexel.y};
        *vertex++ = {outside.x, outside.y, {}, corner.u * perTexel.x, corner.v * perTexel.y};
        // Even vertices, counted from `first`, are inner ones and odd ones outer; the fills rely
        // on that for `first + 2 * i`.
        std::uint32_t from = first + 2 * i;
        std::uint32_t to = first + 2 * next;
        index = WriteQuad(index, from, from + 1, to + 1, to);
    }
    return first;
}

void Mesher::DropRepeatedEnd() {
    while (outline.size() > 1 && AreSame(PlaceOf(outline.front()), PlaceOf(outline.back()))) outline.pop_back();
}

void Mesher::FillOutline(float grow) {
    DropRepeatedEnd();
    auto count = static_cast<std::uint32_t>(outline.size());
    if (count < 3) return;
    std::uint32_t first = AddSoftRim(grow);
    auto after = [&](std::uint32_t i) { return i + 1 < count ? i + 1 : 0; };
    auto before = [&](std::uint32_t i) { return (i > 0 ? i : count) - 1; };

    // From the top downwards along both sides: low triangles fill much quicker than a fan of long ones.
    auto left = static_cast<std::uint32_t>(std::ranges::min_element(outline, {}, &Vertex::y) - outline.begin());
    std::uint32_t right = after(left);
    std::uint32_t* index = list.AddTriangles(count - 2);
    for (std::uint32_t i = 2; i < count; ++i) {
        // Takes the higher of the two next corners. Each step uses up one, so `count - 2`
        // triangles fill the reserved room exactly. For the square (0, 0), (1, 0), (1, 1), (0, 1)
        // these are corners 0, 1, 3 and then 3, 1, 2.
        bool takeRight = outline[after(right)].y < outline[before(left)].y;
        std::uint32_t next = takeRight ? after(right) : before(left);
        index = WriteTriangle(index, first + 2 * left, first + 2 * right, first + 2 * next);
        right = takeRight ? next : right;
        left = takeRight ? left : next;
    }
}

/// By ear clipping.
void Mesher::FillConcave(float grow) {
    DropRepeatedEnd();
    if (outline.size() < 3) return;
    float winding = SignedArea() > 0 ? 1.0f : -1.0f;
    auto bend = [&](std::uint32_t a, std::uint32_t b, std::uint32_t c) {
        // Positive where the outline turns outwards, whichever way it runs, and 0 for corners in a
        // straight line.
        return winding * Cross(PlaceOf(outline[b]) - PlaceOf(outline[a]), PlaceOf(outline[c]) - PlaceOf(outline[a]));
    };
    // Only a corner that points inwards can spoil an ear.
    dents.clear();
    auto corners = static_cast<std::uint32_t>(outline.size());
    for (std::uint32_t a = corners - 2, b = corners - 1, c = 0; c < corners; a = b, b = c++) {
        if (bend(a, b, c) < 0) dents.push_back(b);
    }
    if (dents.empty()) return FillOutline(grow);

    std::uint32_t first = AddSoftRim(grow);
    unclipped.resize(corners);
    std::iota(unclipped.begin(), unclipped.end(), 0u);

    std::size_t at = 0;
    std::size_t refused = 0;
    while (unclipped.size() >= 3) {
        std::size_t count = unclipped.size();
        if (at >= count) at = 0;
        std::uint32_t a = unclipped[(at > 0 ? at : count) - 1];
        std::uint32_t b = unclipped[at];
        std::uint32_t c = unclipped[at + 1 < count ? at + 1 : 0];
        // A dent spoils an ear only strictly inside it. The ear's own corners give 0 on some side
        // and so need no exception.
        bool isEar = bend(a, b, c) >= 0 && std::ranges::none_of(dents, [&](std::uint32_t other) {
                         return bend(c, a, other) > 0 && bend(a, b, other) > 0 && bend(b, c, other) > 0;
                     });
        // An outline that crosses itself runs out of ears; it loses corners until it has one again.
        if (isEar || ++refused > count) {
            if (isEar) list.AddTriangle(first + 2 * a, first + 2 * b, first + 2 * c);
            unclipped.erase(unclipped.begin() + static_cast<std::ptrdiff_t>(at));
            // Counting starts again with each corner removed, so at most `count + 1` tries remove
            // the next one and the loop ends.
            refused = 0;
        }
        // Moves past the neighbour that slid into the gap, so ears are cut around the outline
        // instead of all at one corner.
        ++at;
    }
}

void Mesher::FillFan() {
    if (outline.size() < 3) return;
    std::uint32_t first = AddSoftRim();
    for (std::uint32_t i = 1; i + 1 < outline.size(); ++i) list.AddTriangle(first, first + 2 * i, first + 2 * i + 2);
}

void Mesher::StrokeOutline(float width, PackedColor color, bool closed) {
    if (closed) DropRepeatedEnd();
    std::size_t count = outline.size();
    if (count < 2) return;
    // A width of 0.25 is drawn 1 wide with a quarter of each channel. At 1 the two inner lanes
    // meet on the line itself and only the fades are left.
    if (width < 1) {
        // Thinner than a pixel means paler.
        color = ShapeFill({}, color).At(width);
        width = 1;
    }
    auto normal = [&](std::size_t from) {
        return NormalOf(PlaceOf(outline[from]), PlaceOf(outline[(from + 1) % count]));
    };

    std::uint32_t first = static_cast<std::uint32_t>(list.vertices.size());
    for (std::size_t i = 0; i < count; ++i) {
        bool isStart = !closed && i == 0;
        bool isEnd = !closed && i + 1 == count;
        // An open end has one edge, used twice: equal unit normals pass through `Miter` unchanged,
        // so the line is cut straight across there.
        glm::vec2 before = normal(isStart ? i : (i + count - 1) % count);
        glm::vec2 after = normal(isEnd ? i - 1 : i);
        glm::vec2 across = Miter(before, after);
        // Four lanes across the line: a width of 3 gives 2, 1, -1 and -2, of which the outer two
        // have no colour.
        for (float offset : {width / 2 + softness, width / 2 - softness, softness - width / 2, -softness - width / 2}) {
            bool isRim = std::abs(offset) > width / 2;
            Add(outline[i].x + across.x * offset, outline[i].y + across.y * offset, isRim ? PackedColor() : color);
        }
    }
    std::size_t pieces = closed ? count : count - 1;
    for (std::size_t i = 0; i < pieces; ++i) {
        std::uint32_t from = first + 4 * static_cast<std::uint32_t>(i);
        std::uint32_t to = first + 4 * static_cast<std::uint32_t>((i + 1) % count);
        for (std::uint32_t lane = 0; lane < 3; ++lane)
            list.AddQuad(from + lane, from + lane + 1, to + lane + 1, to + lane);
    }
}

} // namespace engine
