#include "engine/draw/Canvas.h"
#include "engine/draw/Masks.h"
#include "engine/draw/Mesher.h"
#include "engine/draw/Outlines.h"
#include "engine/draw/Picture.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

constexpr int largestAtlasSide = Atlas::width - 2;
constexpr int mostRepeats = 64; // of a repeating image, across and down

std::uint32_t Average(const Picture& picture, int left, int top, int side) {
    PixelSize size = picture.Size();
    int right = std::min(left + side, size.width);
    int bottom = std::min(top + side, size.height);
    std::uint32_t sums[4] = {};
    for (int y = top; y < bottom; ++y) {
        for (int x = left; x < right; ++x) {
            std::uint32_t pixel = picture.At(x, y);
            for (int channel = 0; channel < 4; ++channel) sums[channel] += pixel >> (8 * channel) & 255;
        }
    }
    auto count = static_cast<std::uint32_t>((right - left) * (bottom - top));
    std::uint32_t average = 0;
    for (int channel = 0; channel < 4; ++channel) average |= (sums[channel] + count / 2) / count << (8 * channel);
    return average;
}

std::uint32_t Recolored(std::uint32_t pixel, ImageStyle::Look look) {
    std::uint32_t alpha = pixel >> 24;
    if (look == ImageStyle::Look::Plain) return pixel;
    if (look == ImageStyle::Look::Silhouette) return alpha * 0x01010101u;
    std::uint32_t grey = ((pixel >> 16 & 255) * 77 + (pixel >> 8 & 255) * 150 + (pixel & 255) * 29) >> 8;
    return alpha << 24 | grey * 0x010101u;
}

/// Copies a picture into its cell, `shrink` by `shrink` pixels to a texel, and repeats its edge around it: smoothed
/// samples at the edge must not take in the neighbours.
void Copy(const Picture& picture, ImageStyle::Look look, int shrink, Atlas& atlas, AtlasCell& cell) {
    int width = cell.width - 2;
    int height = cell.height - 2;
    for (int y = 0; y < cell.height; ++y) {
        std::uint32_t* row = atlas.Row(cell.x, cell.y + y);
        int top = std::clamp(y - 1, 0, height - 1) * shrink;
        for (int x = 0; x < width; ++x) {
            std::uint32_t pixel = shrink == 1 ? picture.At(x, top) : Average(picture, x * shrink, top, shrink);
            row[x + 1] = Recolored(pixel, look);
        }
        if (width > 0) {
            row[0] = row[1];
            row[width + 1] = row[width];
        }
    }
    cell.revision = picture.Revision();
    atlas.NoteChange(cell);
}

/// The texels of a picture that is drawn `pixels` large. Large pictures shown small are kept small.
Box FindTexels(Mesher& mesher, const Picture& picture, ImageStyle::Look look, glm::vec2 pixels) {
    PixelSize size = picture.Size();
    if (size.width <= 0 || size.height <= 0) return {};
    std::uint64_t level = 0;
    auto isTooLarge = [&](int side, float shown) {
        return (side >> level) > largestAtlasSide || (side >> level) >= shown * 2;
    };
    while (level < 12 && (isTooLarge(size.width, pixels.x) && isTooLarge(size.height, pixels.y))) ++level;
    while ((size.width >> level) > largestAtlasSide || (size.height >> level) > largestAtlasSide) ++level;

    Atlas& atlas = mesher.atlas;
    std::uint64_t key = AtlasKey(AtlasKind::Picture, picture.Id() << 8 | level << 4 | static_cast<std::uint64_t>(look));
    AtlasCell* cell = atlas.Find(key);
    if (!cell || cell->revision != picture.Revision()) {
        auto shrunk = [&](int side) { return std::max(side >> level, 1); };
        if (!cell) cell = &atlas.Add(key, shrunk(size.width) + 2, shrunk(size.height) + 2);
        if (cell->width == 0) return {};
        Copy(picture, look, 1 << level, atlas, *cell);
    }
    Box texels = BoxOf(*cell);
    return {texels.left + 1, texels.top + 1, texels.right - 1, texels.bottom - 1};
}

Box PartOf(const Box& whole, const Rect& share) {
    return {whole.left + whole.Width() * share.x, whole.top + whole.Height() * share.y,
            whole.left + whole.Width() * share.Right(), whole.top + whole.Height() * share.Bottom()};
}

/// An edited picture leaves the triangles as they were; the rows that show it must be drawn anew all the same.
void NoteEdits(Mesher& mesher, const Rect& area, const Picture& picture) {
    if (picture.Revision() == 0) return;
    Box bounds = mesher.BoundsOf(area);
    mesher.list.imageChanges.push_back(
        {.top = bounds.top, .bottom = bounds.bottom, .stamp = picture.Id() << 32 | picture.Revision()});
}

void SetTexturedOutline(Mesher& mesher, std::span<const glm::vec2> points, PackedColor color, const Rect& area,
                        const Box& texels) {
    mesher.BeginOutline();
    for (glm::vec2 point : points) {
        glm::vec2 share = (point - glm::vec2(area.x, area.y)) / glm::vec2(area.width, area.height);
        mesher.AddToOutline(point, color,
                            {texels.left + texels.Width() * share.x, texels.top + texels.Height() * share.y});
    }
}

/// Calls `draw` for every copy of a repeating image with the share of the area that it covers and its own part.
void ForEachRepeat(const Rect& part, const auto& draw) {
    auto first = [](float from) { return std::floor(from); };
    auto last = [](float from, float to) { return std::min(std::ceil(to), std::floor(from) + mostRepeats); };
    for (float row = first(part.y); row < last(part.y, part.Bottom()); ++row) {
        for (float column = first(part.x); column < last(part.x, part.Right()); ++column) {
            float left = std::max(part.x, column);
            float top = std::max(part.y, row);
            float right = std::min(part.Right(), column + 1);
            float bottom = std::min(part.Bottom(), row + 1);
            Rect covered{(left - part.x) / part.width, (top - part.y) / part.height, (right - left) / part.width,
                         (bottom - top) / part.height};
            draw(covered, Rect{left - column, top - row, right - left, bottom - top});
        }
    }
}

} // namespace

void Canvas::Image(const Rect& area, const Picture& picture, const ImageStyle& style) {
    const Rect& part = style.part;
    if (!Shows(area) || part.width <= 0 || part.height <= 0) return;
    if (part.x < 0 || part.y < 0 || part.Right() > 1 || part.Bottom() > 1) {
        return ForEachRepeat(part, [&](const Rect& covered, const Rect& copied) {
            ImageStyle copy = style;
            copy.part = copied;
            Image({area.x + area.width * covered.x, area.y + area.height * covered.y, area.width * covered.width,
                   area.height * covered.height},
                  picture, copy);
        });
    }
    Box bounds = mesher->BoundsOf(area);
    Box whole = FindTexels(*mesher, picture, style.look, {bounds.Width() / part.width, bounds.Height() / part.height});
    Box texels = PartOf(whole, part);
    PackedColor color = mesher->Pack(style.tint, style.glow);
    NoteEdits(*mesher, area, picture);
    if (style.radius <= 0 && mesher->IsAligned())
        return mesher->AddBox(mesher->Snap(area), color, mesher->Mirrored(texels));

    float radius = std::min({style.radius, area.width / 2, area.height / 2});
    SetTexturedOutline(*mesher, RoundedPoints(area, radius, mesher->StepsFor(radius, 90)), color, area, texels);
    mesher->FillOutline();
}

void Canvas::ImageSweep(const Rect& area, const Picture& picture, float fromDegrees, float toDegrees,
                        const ImageStyle& style) {
    if (toDegrees - fromDegrees >= 360) return Image(area, picture, style);
    if (toDegrees <= fromDegrees || !Shows(area)) return;
    Box bounds = mesher->BoundsOf(area);
    Box texels = PartOf(FindTexels(*mesher, picture, style.look, {bounds.Width(), bounds.Height()}), style.part);
    NoteEdits(*mesher, area, picture);
    SetTexturedOutline(*mesher, SweepPoints(area, fromDegrees, toDegrees), mesher->Pack(style.tint, style.glow), area,
                       texels);
    mesher->FillFan();
}

void Canvas::NineSlice(const Rect& area, const Picture& picture, const Borders& borders, float borderScale,
                       const ImageStyle& style) {
    if (!Shows(area)) return;
    glm::vec2 size{picture.Size().width, picture.Size().height};
    Box whole = FindTexels(*mesher, picture, style.look, size);
    PackedColor color = mesher->Pack(style.tint, style.glow);
    NoteEdits(*mesher, area, picture);

    // A frame smaller than its borders draws them smaller.
    float scale = std::min({borderScale, area.width / std::max(borders.left + borders.right, 1e-3f),
                            area.height / std::max(borders.top + borders.bottom, 1e-3f)});
    const float xs[] = {area.x, area.x + borders.left * scale, area.Right() - borders.right * scale, area.Right()};
    const float ys[] = {area.y, area.y + borders.top * scale, area.Bottom() - borders.bottom * scale, area.Bottom()};
    const float us[] = {whole.left, whole.left + borders.left, whole.right - borders.right, whole.right};
    const float vs[] = {whole.top, whole.top + borders.top, whole.bottom - borders.bottom, whole.bottom};
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) {
            mesher->AddTile({xs[column], ys[row]}, {xs[column + 1], ys[row + 1]}, color,
                            {us[column], vs[row], us[column + 1], vs[row + 1]});
        }
    }
}

} // namespace engine
