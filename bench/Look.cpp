/*
 * Builds the panel, button and badge from rounded fills laid back to front, where each later fill
 * leaves only an edge of the one before it in sight. Those edges are the shadow, lip, rim and
 * outline, so the order of the calls matters.
 */
#include "bench/Look.h"

#include "engine/draw/Canvas.h"

#include <algorithm>

using engine::Canvas;
using engine::Face;
using engine::Rect;
using engine::TextAlign;
using engine::TextStyle;

namespace look {

void Panel(Canvas& canvas, const Rect& area, float radius, const Paint& paint, float shadowFeather) {
    canvas.FillSoft({area.x, area.y + 10, area.width, area.height}, radius, shadowFeather, shadow);
    canvas.FillRounded(area, radius, paint);
}

void Button(Canvas& canvas, const Rect& area, float radius, const Accent& accent, float lip) {
    constexpr float rim = 4;
    canvas.FillSoft({area.x, area.y + 12, area.width, area.height}, radius, 24, shadow);
    canvas.FillRounded(area, radius, accent.lip);
    Rect face{area.x, area.y, area.width, area.height - lip};
    canvas.FillRounded(face, radius, Mix(accent.light, white, 0.38f));
    canvas.FillRounded({face.x, face.y + rim, face.width, face.height - rim}, radius, {accent.light, accent.face});
}

void Badge(Canvas& canvas, glm::vec2 center, std::string_view count) {
    const TextStyle style{.face = Face::ExtraBold, .size = 26, .color = text, .align = TextAlign::Center};
    // Up to 20 units of text keep the minimum of 44, which with a corner radius of 22 gives a
    // circle; longer text stretches it to a pill.
    float width = std::max(44.0f, engine::TextLayout(count, style).Size().x + 24);
    canvas.FillRounded(Rect::Around(center, width + 8, 52), 26, background);
    canvas.FillRounded(Rect::Around(center, width, 44), 22, red.face);
    canvas.Label(center, count, style);
}

} // namespace look
