#include "engine/view/Billboard.h"

#include "engine/core/SceneObject.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Picture.h"
#include "engine/view/WorldCanvas.h"

namespace engine {
namespace {

constexpr float outlineShare = 0.09f; // of a letter's size

} // namespace

void Billboard::Draw(WorldCanvas& canvas, ViewPass pass) {
    Projection::Spot spot = canvas.At(GetTransform().Position());
    if (spot.scale <= 0) return;
    float shown = size * GetTransform().Scale().y * spot.scale;
    float alpha = GetMaterial().Number("_Alpha", 1);
    Canvas& flat = canvas.Flat();
    if (disc.a > 0) {
        flat.FillCircle(spot.at, shown * 0.72f, Rgb(0x141B40).Faded(alpha * 0.8f));
        flat.FillCircle(spot.at, shown * 0.64f, Paint(Mix(disc, Rgb(0xFFFFFF), 0.3f), disc));
    }
    if (picture) {
        float width = shown * static_cast<float>(picture->Size().width) / static_cast<float>(picture->Size().height);
        flat.Image(Rect::Around(spot.at, width, shown), *picture, {.tint = color.Faded(alpha)});
    } else if (!icon.empty()) {
        flat.Icon(spot.at, icon, shown, color.Faded(alpha));
    } else if (!text.empty()) {
        flat.Text(spot.at - glm::vec2(0, shown * 0.6f), text,
                  {.face = Face::ExtraBold,
                   .size = shown,
                   .color = color.Faded(alpha),
                   .align = TextAlign::Center,
                   .outline = shown * outlineShare,
                   .shadow = shown * 0.05f,
                   .edge = Mix(color, Rgb(0x141030), 0.85f).Faded(alpha)});
    }
}

} // namespace engine
