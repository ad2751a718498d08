/*
 * Draws a line of text at a projected place in the world and keeps its layout between frames. Draw
 * gives up early when nothing would be visible; otherwise Layout supplies the text, laid out again
 * only when its content or its colour apart from alpha has changed.
 */
#include "game/arena/world/overhead/WorldLabel.h"

#include "engine/core/SceneObject.h"
#include "engine/view/WorldCanvas.h"

using namespace engine;

namespace arena {
namespace {

constexpr float labelOutlineShare = 0.11f; // of the letters' size

} // namespace

void WorldLabel::Draw(WorldCanvas& canvas, ViewPass) {
    const Projection::Spot spot = canvas.At(GetTransform().Position());
    if (text.empty() || color.a <= 0 || spot.scale <= 0) return;
    const TextLayout& laid = Layout();
    Canvas& flat = canvas.Flat();
    const Canvas::Saved saved = flat.Save();
    // The alpha is applied here, since the layout is always made with an opaque colour.
    flat.Fade(color.a);
    flat.Text(spot.at + shift - glm::vec2(0, laid.Size().y / 2), laid);
}

const TextLayout& WorldLabel::Layout() {
    // Fading needs no new layout.
    const Color opaque{color.r, color.g, color.b, 1};
    if (layout && laidText == text && laidColor == opaque) return *layout;
    laidText = text;
    laidColor = opaque;
    // Replaces the old layout in place, so a reference from an earlier call must not be kept.
    return layout.emplace(text, TextStyle{.face = Face::ExtraBold,
                                          .size = size,
                                          .color = opaque,
                                          .align = TextAlign::Center,
                                          .maxWidth = maxWidth,
                                          .maxLines = 1,
                                          .outline = size * labelOutlineShare,
                                          .hasTags = hasTags});
}

} // namespace arena
