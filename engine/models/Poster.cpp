/*
 * Draws a poster as a tree of layers at a given moment in seconds. DrawAt goes through the layers
 * back to front; DrawPosterLayer works out a layer's keys for that moment, sets up the canvas for
 * one copy at a time, has DrawPosterShape draw the shape and then calls itself for the inner
 * layers. Those are drawn while the copy's canvas state is still in force, so they move, turn,
 * scale and fade with their group. Nothing is remembered between two calls, and the still picture
 * is simply the moment 0.
 */
#include "engine/models/Poster.h"

#include "engine/animation/AnimatorController.h"
#include "engine/models/FigurePicture.h"
#include "engine/models/Model.h"

#include <algorithm>
#include <glm/common.hpp>

namespace engine {

// Fewer than three points enclose nothing and are skipped. The gradient runs from the highest to
// the lowest point of the polygon, not over the layer's size.
static void DrawPosterPolygon(Canvas& canvas, const std::vector<glm::vec2>& points, const Paint& paint) {
    if (points.size() < 3) return;
    const auto [top, bottom] = std::ranges::minmax(points, {}, [](glm::vec2 point) { return point.y; });
    canvas.FillPolygon(points, paint, {.top = top.y, .bottom = bottom.y});
}

static void DrawPosterSpecks(Canvas& canvas, const PosterLayer& layer) {
    // Counting starts at 1 because speck 0 would land exactly in the corner.
    for (int speck = 1; speck <= layer.count; ++speck) {
        // Squares of irrational steps scatter the specks without a visible pattern.
        const auto own = static_cast<float>(speck);
        // Speck 2 gets (1.509756, 0.227936), of which the fractions (0.509756, 0.227936) remain.
        // The place depends on the number alone, so specks keep still from frame to frame.
        const glm::vec2 share = glm::fract(glm::vec2(0.754878f, 0.056984f * own) * own);
        const Color color = layer.color.Faded(0.4f + 0.3f * static_cast<float>(speck % 3));
        canvas.FillCircle((share - 0.5f) * layer.size, 1.2f + 0.7f * static_cast<float>(speck % 4), color);
    }
}

static void DrawPosterBurst(Canvas& canvas, const PosterLayer& layer) {
    const float radius = layer.size.x / 2;
    for (int spark = 0; spark < layer.count; ++spark) {
        // The turn is meant for one spark, so the state is saved within the loop.
        auto saved = canvas.Save();
        canvas.Turn(360 * static_cast<float>(spark) / static_cast<float>(layer.count));
        const float reach = radius * (spark % 2 ? 0.7f : 1);
        // The trail fades out towards the middle and ends at 35% of the reach, which leaves the
        // centre open.
        canvas.Trail({{0, reach}, radius * 0.05f, layer.color}, {{0, reach * 0.35f}, 1, layer.color.Faded(0)});
        canvas.FillCircle({0, reach}, radius * 0.035f, layer.bottomColor.value_or(Color{}));
    }
}

static std::optional<Pose> PosterPose(const std::vector<PosterAct>& acts, float seconds) {
    // The acts must be sorted by `from`. The search finds the first act that is still to come, so
    // the one before it is playing.
    const auto next = std::ranges::upper_bound(acts, seconds, {}, &PosterAct::from);
    if (next == acts.begin() || !next[-1].clip) return std::nullopt;
    const PosterAct& act = next[-1];
    const float played = (seconds - act.from) / (act.length > 0 ? act.length : act.clip->length);
    // An act from second 2 with length 4 has played 1.25 at second 7: one that stays shows its end
    // at 1, a repeating one is at 0.25 again.
    return act.clip->PoseAt(act.stays ? std::min(played, 1.0f) : glm::fract(played));
}

static void DrawPosterModel(Canvas& canvas, const PosterLayer& layer, float seconds) {
    ModelShot shot{.held = layer.held.Get(), .pose = PosterPose(layer.acts, seconds), .stands = true, .time = seconds};
    if (shot.pose) shot.fittedPose = Pose();
    if (layer.facing) shot.turn = glm::vec3(8, *layer.facing, 0);
    const glm::vec2 size = layer.size;
    canvas.Haze({0, 0}, {size.x / 2, size.x / 8}, 0.5f, Rgb(0x0C1024, 110));
    // The box ends at y 0, which puts the feet on the layer's origin.
    DrawModel(canvas, *layer.model, {-size.x / 2, -size.y, size.x, size.y}, shot);
}

static void DrawPosterShape(Canvas& canvas, const PosterLayer& layer, float seconds) {
    const Paint paint{layer.color, layer.bottomColor.value_or(layer.color)};
    const glm::vec2 half = layer.size / 2.0f;
    const Rect area = Rect::Around({0, 0}, layer.size.x, layer.size.y);
    switch (layer.shape) {
    // The inner layers of a group are drawn by DrawPosterLayer.
    case PosterShape::Group: return;
    case PosterShape::Box: return canvas.FillRect(area, paint);
    case PosterShape::Disc: return canvas.FillEllipse({0, 0}, half, paint);
    case PosterShape::Haze: return canvas.Haze({0, 0}, half, 0.1f, layer.color);
    case PosterShape::Polygon: return DrawPosterPolygon(canvas, layer.points, paint);
    case PosterShape::Icon: return canvas.Icon({0, 0}, layer.icon, layer.size.y, layer.color);
    case PosterShape::Specks: return DrawPosterSpecks(canvas, layer);
    case PosterShape::Burst: return DrawPosterBurst(canvas, layer);
    case PosterShape::Model:
        if (layer.model) DrawPosterModel(canvas, layer, seconds);
        return;
    case PosterShape::Poster:
        if (!layer.poster) return;
        auto saved = canvas.Save();
        // The clip comes before the move because `area` is centred on the origin, while a poster
        // draws from its upper left corner. A poster of 600 by 400 in a layer of 300 by 200 is
        // drawn at scale 0.5.
        canvas.Clip(area);
        canvas.Move(-half);
        canvas.Scale(layer.size / layer.poster->size);
        return layer.poster->DrawAt(canvas, seconds);
    }
}

/// The value between the two keys around a time. A key's x is its time.
template <class Key>
static Key PosterKeyAt(const std::vector<Key>& keys, Ease ease, float seconds, Key usual) {
    if (keys.empty()) return usual;
    // The keys must be sorted by time. Past the two checks below, the earlier key is at or before
    // `seconds` and the next is after it, so the division further down is never by zero, even if
    // two keys share a time.
    const auto next = std::ranges::upper_bound(keys, seconds, {}, [](const Key& key) { return key.x; });
    if (next == keys.begin()) return keys.front();
    if (next == keys.end()) return keys.back();
    // The keys (0, 1) and (2, 3) give y = 2 at second 1 with linear easing. The x is mixed too and
    // means nothing to the callers.
    return glm::mix(next[-1], *next, Eased(ease, (seconds - next[-1].x) / (next->x - next[-1].x)));
}

static void DrawPosterLayer(Canvas& canvas, const PosterLayer& layer, float seconds) {
    // Fades are linear whatever the layer's ease is; the other keys follow it.
    const float alpha = PosterKeyAt(layer.fades, Ease::Linear, seconds, {0, 1}).y;
    const float scale = PosterKeyAt(layer.scales, layer.ease, seconds, {0, 1}).y;
    if (alpha <= 0 || scale <= 0) return;
    const glm::vec3 move = PosterKeyAt(layer.moves, layer.ease, seconds, {0, 0, 0});
    auto drawCopy = [&](const glm::vec3& copy) {
        auto saved = canvas.Save();
        canvas.Fade(alpha);
        // Moving comes before scaling, so the offsets stay in units of the group. The x of a move
        // key is its time, which leaves y and z for right and down.
        canvas.Move(layer.at + glm::vec2(copy) + glm::vec2(move.y, move.z));
        // The sign goes to the width alone: a copy of scale -0.5 is mirrored sideways but stays
        // upright.
        canvas.Scale(glm::vec2(copy.z, std::abs(copy.z)) * scale);
        canvas.Turn(layer.turn + PosterKeyAt(layer.turns, layer.ease, seconds, {0, 0}).y);
        DrawPosterShape(canvas, layer, seconds);
        for (const PosterLayer& inner : layer.layers) DrawPosterLayer(canvas, inner, seconds);
    };
    // Without a list there is one copy, unmoved and at full size. A list replaces it rather than
    // adding to it.
    if (layer.copies.empty()) drawCopy({0, 0, 1});
    for (const glm::vec3& copy : layer.copies) drawCopy(copy);
}

void Poster::DrawAt(Canvas& canvas, float seconds) const {
    for (const PosterLayer& layer : layers) DrawPosterLayer(canvas, layer, seconds);
}

std::shared_ptr<Picture> Poster::Paint() const {
    return Draw([this](Canvas& canvas, const Rect&) { DrawAt(canvas, 0); });
}

} // namespace engine
