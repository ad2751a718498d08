/*
 * Paints the land, models and motes around a level, whose area comes from the scene's `Ground`.
 * The floor pass fills the land with rings that fade into fog and sets models on it; the light
 * pass draws the motes. Nothing is stored between frames: models and motes are scattered by dice
 * made from the coordinates of their grid cell. Their distance from the level then decides what is
 * left out and how strongly the rest fades.
 */
#include "engine/models/Surroundings.h"

#include "engine/core/Scenes.h"
#include "engine/models/ModelPainter.h"
#include "engine/view/CellDice.h"
#include "engine/view/Ground.h"
#include "engine/view/WorldCanvas.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

constexpr float moteSpacing = 3;       // metres
constexpr float nearestHaze = 0.22f;   // share of fog on the nearest models, which keeps the eye on the level
constexpr float motesOverLevel = 0.4f; // share of their strength, so that nobody takes them for shots
constexpr int fogSteps = 24;

// Zero inside the level. Beside it one axis counts, off a corner both do: 3 metres past one side
// and 4 past the other make 5.
float DistanceFrom(const Rect& level, const glm::vec3& place) {
    const glm::vec2 beyond =
        glm::abs(glm::vec2(place.x, place.z) - level.Center()) - glm::vec2(level.width, level.height) / 2.0f;
    return glm::length(glm::max(beyond, 0.0f));
}

/// Visits the cells of a grid over an area, the farthest row first, with a place somewhere within each.
template <class Visit>
void ForEachScattered(const Rect& area, float spacing, Visit visit) {
    // Rounds down rather than towards zero, so that cells on both sides of the origin are equally
    // wide: -0.5 metres lies in cell -1.
    auto cellOf = [&](float metres) { return static_cast<int>(std::floor(metres / spacing)); };
    for (int z = cellOf(area.Bottom()); z >= cellOf(area.y); --z) {
        for (int x = cellOf(area.x); x <= cellOf(area.Right()); ++x) {
            CellDice dice(x, z);
            // The visitor goes on with the same dice, so a roll added or moved here changes what
            // is rolled after it.
            const float aside = dice.Between(0.15f, 0.85f);
            visit((glm::vec3(x, 0, z) + glm::vec3(aside, 0, dice.Between(0.2f, 0.8f))) * spacing, dice);
        }
    }
}

/// Frames around the level, each deeper in the fog, and fog beyond them. No pixel is filled twice.
void DrawLand(WorldCanvas& canvas, const Scenery& scenery, const Rect& level) {
    auto frame = [&](const Rect& inner, const Rect& outer, const Color& color) {
        auto strip = [&](float left, float right, float near, float far) {
            canvas.FillTile({{left, 0, near}, {right, 0, near}, {right, 0, far}, {left, 0, far}}, color);
        };
        // The first two strips take the corners, so the other two only run between them.
        strip(outer.x, outer.Right(), outer.y, inner.y);
        strip(outer.x, outer.Right(), inner.Bottom(), outer.Bottom());
        strip(outer.x, inner.x, inner.y, inner.Bottom());
        strip(inner.Right(), outer.Right(), inner.y, inner.Bottom());
    };
    constexpr float horizon = 45; // metres; what lies nearer than that is behind a battle's camera
    Rect inner = level.Inset(0.2f);
    for (float step = 0; step <= fogSteps; ++step) {
        const Rect outer = level.Inset(step < fogSteps ? -scenery.sight * (step + 1) / fogSteps : -horizon);
        // `exchange` hands over the old outer edge and keeps the new one for the next step. With a
        // sight of 9 each ring is 0.375 metres wide, up to the last, which is pure fog.
        frame(std::exchange(inner, outer), outer, Mix(scenery.land, scenery.fog, step / fogSteps));
    }
}

void DrawModels(WorldCanvas& canvas, const Scenery& scenery, const Rect& level) {
    if (scenery.models.empty()) return;
    ForEachScattered(level.Inset(-scenery.sight), scenery.spacing, [&](const glm::vec3& place, CellDice& dice) {
        // With three models a roll of 0.7 gives 2.1 and so the last one; the roll has to stay
        // below 1.
        const auto choice = static_cast<std::size_t>(dice.Share() * static_cast<float>(scenery.models.size()));
        const Rig& rig = scenery.models[choice]->GetRig();
        const float size = dice.Between(0.8f, 1.2f);
        const float height = rig.height * rig.scale * size;
        const float distance = DistanceFrom(level, place);
        // It leans away from the camera, and its top must stay clear of the level too.
        const bool isInTheWay = distance < 0.6f || DistanceFrom(level, place + glm::vec3(0, 0, height)) < 0.1f;
        if (isInTheWay || distance > scenery.sight || !canvas.Shows(place, height + 1)) return;

        const Frame standing = Frame::Standing(place, dice.Between(-25, 25), canvas.GetProjection().Standing());
        const float haze = glm::mix(nearestHaze, 1.0f, distance / scenery.sight);
        ModelPainter::Draw(canvas, rig,
                           {.place = standing.Scaled(glm::vec3(size)),
                            .tinge = {.color = scenery.fog, .share = haze},
                            .time = IdleTime() + dice.Between(0, 9)});
    });
}

void DrawMotes(WorldCanvas& canvas, const Scenery& scenery, const Rect& level) {
    const Scenery::Motes& motes = scenery.motes;
    if (motes.color.a == 0) return;
    const float time = IdleTime();
    const glm::vec3 blown = glm::vec3(motes.wind.x, 0, motes.wind.y) * time;
    // The grid drifts with the wind: the area searched moves upwind by as much as the motes are
    // blown downwind below, so they keep to their cells and still fill the air.
    Rect air = level.Inset(-scenery.sight);
    air.x -= blown.x;
    air.y -= blown.z;
    ForEachScattered(air, moteSpacing, [&](glm::vec3 place, CellDice& dice) {
        if (dice.Share() >= motes.share) return;
        const float phase = time * dice.Between(0.5f, 1) + dice.Between(0, 9);
        place += blown + glm::vec3(0.6f * std::sin(phase), 1.5f, 0.5f * std::cos(0.7f * phase));
        if (!canvas.Shows(place, 1)) return;
        const float distance = DistanceFrom(level, place);
        // With a sight of 9 this is 0.4 over the level, 1 from 0.6 metres beside it, and 0.5 at
        // 7.5 metres, on the way to nothing.
        float strength = std::clamp(std::min(motesOverLevel + distance, (scenery.sight - distance) / 3), 0.0f, 1.0f);
        if (motes.shine) {
            strength *= 0.6f + 0.4f * std::sin(3 * phase);
            canvas.Glow(place, 6 * motes.size, motes.color.Faded(0.5f * strength));
        }
        canvas.Ball(place, motes.size, motes.color.Faded(strength));
    });
}

} // namespace

void Surroundings::Draw(WorldCanvas& canvas, ViewPass pass) {
    const auto* scenery = dynamic_cast<const Scenery*>(sharedMaterial.Get());
    const Ground* ground = FindFirst<Ground>();
    if (!scenery || !ground) return;
    const Rect level = ground->Area();
    if (pass == ViewPass::Lights) return DrawMotes(canvas, *scenery, level);
    // The land has to come first, as it would cover the models.
    DrawLand(canvas, *scenery, level);
    DrawModels(canvas, *scenery, level);
}

} // namespace engine
