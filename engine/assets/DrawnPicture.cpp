/*
 * Paints icons from their descriptions. A picture is made at the pixel size that follows from its
 * size in units, and a callback then draws on a canvas that is given that size in units. Paint
 * puts down the box first, then the layers back to front, then the plain icon, all centred on the
 * face the box leaves. Glow, burst and disc layers are single shapes; other layers are glyphs with
 * an outline of shifted copies and a gradient of clipped strips.
 */
#include "engine/assets/DrawnPicture.h"

#include "engine/draw/Canvas.h"
#include "engine/draw/Picture.h"
#include "engine/draw/PicturePainter.h"
#include "engine/ui/Theme.h"

#include <cmath>
#include <numbers>

namespace engine {
namespace {

constexpr int maxPixels = 4096;     // a side
constexpr float shareOnBox = 0.62f; // of the picture that an icon takes
constexpr float shareAlone = 0.9f;
constexpr float layerOutline = 0.028f; // share of the picture

// Zero turns point straight up, as y runs down, and they go clockwise: 0.25 gives (1, 0).
glm::vec2 OnUnitCircle(float turns) {
    float angle = turns * 2 * std::numbers::pi_v<float>;
    return {std::sin(angle), -std::cos(angle)};
}

void DrawBurst(Canvas& canvas, float radius, const Color& color) {
    constexpr int corners = 20;
    std::vector<glm::vec2> outline;
    for (int corner = 0; corner < corners; ++corner) {
        // Odd corners are pulled in to 0.62 of the radius, so 20 corners make a star of ten
        // points.
        outline.push_back(OnUnitCircle(static_cast<float>(corner) / corners) * radius * (corner % 2 ? 0.62f : 1));
    }
    canvas.FillPolygon(outline, color, {});
}

/// `side` is that of the whole picture.
void DrawIconLayer(Canvas& canvas, const IconLayer& layer, glm::vec2 center, float side) {
    center += layer.at * side;
    float size = layer.size * side;
    auto draw = [&](glm::vec2 shift, const Color& color) {
        auto saved = canvas.Save();
        // Moving before turning makes the layer turn about its own middle, as both shapes and
        // glyphs are drawn at the origin.
        canvas.Move(center + shift);
        canvas.Turn(layer.turn);
        layer.icon == "burst" ? DrawBurst(canvas, size / 2, color) : canvas.Icon({0, 0}, layer.icon, size, color);
    };
    if (layer.icon == "glow") return canvas.Haze(center, glm::vec2(size / 2), 0.15f, layer.color);
    if (layer.icon == "disc") return canvas.FillCircle(center, size / 2, layer.color);
    if (layer.icon == "burst") return draw({0, 0}, layer.color);

    float outline = layerOutline * side;
    // An outline of 4.48 units at 1.125 pixels per unit gives 20 copies; thinner ones stay at 16.
    const int outlineCopies = std::max(16, static_cast<int>(outline * canvas.PixelsPerUnit() * 4)); // else corners fray
    Color ink = Mix(theme->ColorOf("ink"), layer.color, 0.12f);
    for (int copy = 0; copy < outlineCopies; ++copy) {
        glm::vec2 shift = OnUnitCircle(static_cast<float>(copy) / static_cast<float>(outlineCopies)) * outline;
        // Only shifts that point down grow: the lowest copy lies 1.6 outlines below, the highest
        // one outline above.
        draw(shift + glm::vec2(0, std::max(shift.y, 0.0f) * 0.6f), ink); // heavier below, as a shadow
    }
    // Glyphs take one colour, so the gradient is made of strips, each over the darker ones below it.
    constexpr int strips = 12;
    for (int strip = strips; strip > 0; --strip) {
        float depth = static_cast<float>(strip) / strips;
        auto saved = canvas.Save();
        // The strip ends at center.y + size * (depth - 0.5), so strip 6 ends in the middle. The
        // lowest strip is not clipped, so no part of the glyph is lost.
        if (strip < strips) canvas.Clip({center.x - size, center.y - size, 2 * size, size * (0.5f + depth)});
        draw({0, 0},
             depth < 0.55f ? Mix(layer.color, Color{}, 0.55f - depth) : Mix(layer.color, ink, (depth - 0.55f) / 2));
    }
}

} // namespace

std::shared_ptr<Picture> DrawnPicture::Draw(const std::function<void(Canvas&, const Rect&)>& draw) const {
    auto pixels = [](float units) {
        // 160 units give 180 pixels. At least one pixel remains even for a size of zero.
        return std::clamp(static_cast<int>(std::lround(units * pixelsPerUnit)), 1, maxPixels);
    };
    auto picture = std::make_shared<Picture>(PixelSize{pixels(size.x), pixels(size.y)});
    picturePainter->Draw(*picture, [&](Canvas& canvas) { draw(canvas, {0, 0, size.x, size.y}); }, size);
    return picture;
}

Rect DrawnPicture::DrawFrame(Canvas& canvas, const Rect& area, std::string_view box) {
    BoxStyle style = theme->Box(box);
    style.shadow = 0;
    DrawBox(canvas, area, style);
    // The lip at the bottom is no part of the face, so what is centred on the face sits a little
    // higher than the middle of the area.
    return {area.x, area.y, area.width, area.height - style.lip};
}

std::shared_ptr<Picture> IconPicture::Paint() const {
    return Draw([this](Canvas& canvas, const Rect& area) {
        Rect face = box.empty() ? area : DrawFrame(canvas, area, box);
        for (const IconLayer& layer : layers) {
            DrawIconLayer(canvas, layer, face.Center(), std::min(face.width, face.height));
        }
        if (icon.empty()) return;
        // On a face of 100 by 80 the icon is 49.6 units large: the shorter side counts, so it fits
        // both ways.
        float share = box.empty() ? shareAlone : shareOnBox;
        float shadow = box.empty() ? 0 : 4;
        canvas.Icon(face.Center(), icon, std::min(face.width, face.height) * share, color, shadow);
    });
}

} // namespace engine
