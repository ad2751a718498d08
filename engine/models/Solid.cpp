/*
 * Draws a model where its object stands, as a shadow in one pass and as a body or an inlay in
 * another. `Passes` picks these from the model's stance; `Draw` builds the model's frame, then
 * either leaves for `DrawShadow` or goes on to fade, tile and paint. How far the solid has faded
 * is kept from frame to frame in `clearness`. The places of the figures it may hide are gathered
 * once a frame and shared by the solids of an app.
 */
#include "engine/models/Solid.h"

#include "engine/core/App.h"
#include "engine/core/Rotation.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Scenes.h"
#include "engine/core/Time.h"
#include "engine/models/Figure.h"
#include "engine/models/ModelPainter.h"
#include "engine/view/WorldCanvas.h"

#include <algorithm>

namespace engine {
namespace {

constexpr Color wallShadow = Rgb(0x1A2350, 90);
constexpr glm::vec3 shadowFall(0.22f, 0, -0.28f); // the sun stands behind the left shoulder
constexpr float clearAlpha = 0.3f;                // of what hides somebody
constexpr float clearingTime = 0.15f;             // seconds
constexpr float figureKnees = 0.25f;              // metres above the feet
constexpr float figureHalfWidth = 0.45f;          // of the head, which is widest
constexpr float crownShare = 0.35f;               // of a prop's height, to either side

/// Where all figures stand in this frame. Those that are switched off, as in a bush, don't count: nothing may give them
/// away.
const std::vector<glm::vec3>& FigurePlaces() {
    struct Known {
        std::uint64_t frame = ~0ull;
        std::vector<glm::vec3> places;
    };
    static const PerApp<Known> known; // every tall prop asks for them
    // The first call of a frame gathers the places and later ones reuse them, even if a figure has
    // moved since. The start value `~0ull` makes the very first call gather too.
    if (known->frame != Time::FrameCount()) {
        known->frame = Time::FrameCount();
        known->places.clear();
        ForEach<Figure>([&](const Figure& figure) { known->places.push_back(figure.GetTransform().Position()); });
    }
    return known->places;
}

} // namespace

std::uint32_t Solid::Passes() const {
    if (!model) return 0;
    return model->GetRig().stance == Stance::Inlay ? In(ViewPass::Inlays)
                                                   : In(ViewPass::Shadows) | In(ViewPass::Bodies);
}

float Solid::Reach() const {
    glm::vec3 extent = size * GetTransform().Scale();
    return model ? model->GetRig().reach * model->GetRig().scale * std::max({extent.x, extent.y, extent.z}) : 0;
}

// Compares on the canvas, where y grows downwards: a figure is hidden if it stands beyond the foot
// and its knees lie between top and foot, near enough to the middle. `model` must be set.
bool Solid::HidesSomebody(const Projection& view) const {
    const Rig& rig = model->GetRig();
    const float height = rig.height * rig.scale * size.y * GetTransform().Scale().y;
    if (isTiled || rig.stance != Stance::Leaning || height < 1) return false;
    const glm::vec3& place = GetTransform().Position();
    const glm::vec3 standing = view.Standing();
    const Projection::Spot foot = view.At(place);
    const glm::vec2 top = view.At(place + standing * height).at;
    // A height of 2 metres and a scale of 50 make (0.7 + 0.45) * 50 = 57.5 to either side.
    const float halfWidth = (crownShare * height + figureHalfWidth) * foot.scale;
    return std::ranges::any_of(FigurePlaces(), [&](const glm::vec3& figure) {
        if (glm::dot(figure - place, view.forward) <= 0) return false;
        const glm::vec2 knees = view.At(figure + standing * figureKnees).at;
        return knees.y > top.y && knees.y < foot.at.y && std::abs(knees.x - foot.at.x) < halfWidth;
    });
}

void Solid::DrawShadow(WorldCanvas& canvas, const Frame& place, float alpha) const {
    const Rig& rig = model->GetRig();
    float half = rig.shadow * rig.scale;
    if (rig.stance == Stance::Leaning)
        return DrawRoundShadow(canvas, place.origin, half * glm::length(place.axes[0]), alpha);
    if (half == 0) return;
    auto corner = [&](float x, float z) { return place({x * half, 0, z * half}); };
    // The shifts are added after `place` has been applied, so the shadow falls the same way
    // however the solid is turned.
    canvas.Fill({corner(-1, -1) + glm::vec3(0, 0, shadowFall.z), corner(1, -1) + shadowFall,
                 corner(1, 1) + glm::vec3(shadowFall.x, 0, -0.1f), corner(-1, 1)},
                wallShadow.Faded(alpha));
}

void Solid::Draw(WorldCanvas& canvas, ViewPass pass) {
    const Rig& rig = model->GetRig();
    const Transform& own = GetTransform();
    Frame place{glm::mat3_cast(own.Rotation()), own.Position()};
    if (rig.stance == Stance::Leaning) {
        place = Frame::Standing(own.Position(), Rotation::YawOf(own.Forward()), canvas.GetProjection().Standing());
    }
    place = place.Scaled(size * own.Scale());
    Tinge tinge = Tinge::Of(GetMaterial());
    // Leaving here keeps the shadow at the material's own alpha, and `clearness` moves only when
    // the body is drawn.
    if (pass == ViewPass::Shadows) return DrawShadow(canvas, place, tinge.alpha);

    const float clearing = Time::Delta() / clearingTime;
    clearness = std::clamp(clearness + (HidesSomebody(canvas.GetProjection()) ? clearing : -clearing), 0.0f, 1.0f);
    // Halfway, at a `clearness` of 0.5, alpha is at most 0.65; a material that is fainter already
    // stays so.
    tinge.alpha = std::min(tinge.alpha, std::lerp(1.0f, clearAlpha, clearness));

    // A width of 2.6 gives 3 tiles, each scaled to 2.6 / 3 of its own width, so that they fill it
    // exactly.
    glm::vec3 tiles = isTiled ? glm::max(glm::round(glm::vec3(size.x, 1, size.z)), 1.0f) : glm::vec3(1);
    const Pose pose = animator ? animator->CurrentPose() : Pose();
    ModelPainter painter(canvas, place.origin, rig.stance);
    for (float z = 0; z < tiles.z; ++z) {
        for (float x = 0; x < tiles.x; ++x) {
            Frame tile = place.Scaled(1.0f / tiles) * Frame{.origin = glm::vec3(x, 0, z) - (tiles - 1.0f) / 2.0f};
            if (isTiled && !canvas.Shows(tile.origin, 2 * rig.reach * rig.scale)) continue;
            // Neighbours sway out of step.
            const float time = IdleTime() + tile.origin.x + 0.7f * tile.origin.z;
            painter.Add(rig, {.place = tile, .tinge = tinge, .pose = pose, .time = time});
        }
    }
    painter.Draw();
}

} // namespace engine
