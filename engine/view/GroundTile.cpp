/*
 * Draws one cell of a pit, pool or road as coats laid on each other: the bank, a cliff where there
 * is depth, then the surface, followed by stones and glints. Joins tells whether the neighbour in
 * a direction belongs to it; Fill and Pave use that to run up to or over the border, or to stop
 * short of it. Dice made from the object's position give stones and glints their shapes again in
 * the next frame.
 */
#include "engine/view/GroundTile.h"

#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/draw/Outlines.h"
#include "engine/view/CellDice.h"
#include "engine/view/WorldCanvas.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

constexpr float bankWidth = 0.09f;   // metres
constexpr float bankRounding = 0.3f; // the radius of its outer corners
constexpr float coatOverlap = 0.03f; // each coat reaches this much farther into its neighbours, which hides the seams

} // namespace

/// One of the colours that lie on each other.
struct GroundTile::Coat {
    Color color;
    float inset;
    // Replaces inset on the side of greater z, where the surface leaves the cliff uncovered.
    float farInset;
    float overlap;
};

bool GroundTile::Joins(float x, float z) const {
    // Turns the step back into the object's own frame; rounding removes the hair that a turn
    // leaves.
    const glm::vec3 own = glm::round(glm::inverse(GetTransform().Rotation()) * glm::vec3(x, 0, z));
    // Counts row by row from ahead left and leaves out the middle: right (1, 0) gives 5, which
    // becomes 4, and behind right (1, -1) gives 8, which becomes 7. The step must not be (0, 0),
    // which would be read as the right neighbour.
    const int cell = static_cast<int>(3 * (1 - own.z) + own.x + 1);
    return std::ranges::count(joins, cell > 4 ? cell - 1 : cell) > 0;
}

void GroundTile::Fill(WorldCanvas& canvas, const Coat& coat) const {
    Corners outline;
    for (glm::vec2 corner : {glm::vec2(-1, 1), glm::vec2(1, 1), glm::vec2(1, -1), glm::vec2(-1, -1)}) {
        // Each quarter is described as the far right one, clockwise, and mirrored into its place.
        const glm::vec2 closed = 0.5f - glm::vec2(coat.inset, corner.y > 0 ? coat.farInset : coat.inset);
        const float open = 0.5f + coat.overlap;
        const bool beside = Joins(corner.x, 0);
        const bool beyond = Joins(0, corner.y);
        Corners quarter;
        if (!beside && !beyond) {
            // Less inset means a larger radius around the same centre, 0.2 from the middle with
            // equal insets, so the bank stays equally wide round the corner. The inset must stay
            // below bankRounding.
            const float radius = bankRounding - coat.inset;
            for (float degrees : {0.0f, 22.5f, 45.0f, 67.5f, 90.0f}) {
                quarter.Add(closed - radius + radius * DirectionAt(degrees) * glm::vec2(1, -1));
            }
        } else if (beside && beyond && !Joins(corner.x, corner.y)) {
            // Both sides join but the cell across the corner does not, so its bank shows here as a
            // notch.
            for (glm::vec2 point : {glm::vec2(closed.x, open), closed, glm::vec2(open, closed.y)}) quarter.Add(point);
        } else {
            // One point is enough where a single side joins, or where both sides and the corner
            // do.
            quarter.Add({beside ? open : closed.x, beyond ? open : closed.y});
        }
        for (std::size_t i = 0; i < quarter.Count(); ++i) {
            // Mirroring along one axis reverses the order, so those two quarters are read
            // backwards to keep the outline clockwise.
            const glm::vec2 point = corner * quarter[corner.x == corner.y ? i : quarter.Count() - 1 - i];
            outline.Add(canvas.At(GetTransform().Position() + glm::vec3(point.x, 0, point.y)).at);
        }
    }
    canvas.Flat().FillPolygon(outline, coat.color, {});
}

void GroundTile::Pave(WorldCanvas& canvas, const Color& color) const {
    constexpr int rows = 3;
    constexpr float gap = 0.05f, shoulder = 0.14f; // metres between two stones, and between stones and the bank
    // A joined side leaves half a gap, and a paved neighbour that joins back leaves the other
    // half.
    const auto end = [&](float x, float z) { return 0.5f - (Joins(x, z) ? gap / 2 : shoulder); };
    const float left = -end(-1, 0), right = end(1, 0), near = -end(0, -1);
    // Three rows hold two gaps, hence the one added. Joined ahead and behind, stones run from
    // -0.475 to 0.475; a row takes 0.333 metres, of which the stone fills 0.283.
    const float step = (end(0, 1) - near + gap) / rows;
    const glm::vec3& middle = GetTransform().Position();
    CellDice dice(static_cast<int>(middle.x), static_cast<int>(middle.z));
    for (int row = 0; row < rows; ++row) {
        const float joint = dice.Between(-0.2f, 0.2f);
        for (const glm::vec2 side : {glm::vec2(left, joint - gap), glm::vec2(joint, right)}) {
            const float z = near + step * static_cast<float>(row);
            const float far = z + step - gap;
            const float cut = dice.Between(0.03f, 0.08f); // of the corners
            Corners stone;
            for (glm::vec2 corner :
                 {glm::vec2(side.x + cut, far), glm::vec2(side.y - cut, far), glm::vec2(side.y, far - cut),
                  glm::vec2(side.y, z + cut), glm::vec2(side.y - cut, z), glm::vec2(side.x + cut, z),
                  glm::vec2(side.x, z + cut), glm::vec2(side.x, far - cut)}) {
                stone.Add(canvas.At(middle + glm::vec3(corner.x, 0, corner.y)).at);
            }
            canvas.Flat().FillPolygon(stone, color.Faded(dice.Between(0.45f, 1)), {});
        }
    }
}

void GroundTile::Draw(WorldCanvas& canvas, ViewPass pass) {
    const Material& material = GetMaterial();
    Color surface = material.ColorOf("_Color", Rgb(0x080A1A));
    if (material.Number("_Luminous") == 0) surface = canvas.Lit(surface);
    const float depth = material.Number("_Depth");
    Fill(canvas, {canvas.Lit(material.ColorOf("_BankColor", surface)), 0, 0, coatOverlap});
    if (depth > 0) {
        Fill(canvas, {canvas.Lit(material.ColorOf("_CliffColor", surface)), bankWidth, bankWidth, 2 * coatOverlap});
    }
    // With a depth of 0.2 the far edge lies 0.29 metres in, and 0.2 metres of cliff stay visible
    // beyond it.
    Fill(canvas, {surface, bankWidth, bankWidth + depth, 3 * coatOverlap});

    const Color stone = material.ColorOf("_StoneColor", {0, 0, 0, 0});
    if (stone.a > 0) Pave(canvas, canvas.Lit(stone));

    const Color glint = material.ColorOf("_GlintColor", {0, 0, 0, 0});
    if (glint.a == 0) return;
    const glm::vec3& middle = GetTransform().Position();
    CellDice dice(static_cast<int>(middle.x), static_cast<int>(middle.z));
    // The phase comes from the dice, so that tiles need not sway together; the two streaks below
    // move in opposite directions.
    const float drift = material.Number("_Drift") * std::sin(static_cast<float>(Time::Now()) + dice.Between(0, 6));
    for (float z : {-0.2f, 0.12f}) {
        const glm::vec3 place = middle + glm::vec3(dice.Between(-0.15f, 0.15f) + (z < 0 ? drift : -drift), 0, z);
        const Projection::Spot spot = canvas.At(place);
        const glm::vec2 half = glm::vec2(dice.Between(0.07f, 0.15f), 0.025f) * spot.scale;
        canvas.Flat().FillEllipse(spot.at, half, glint);
    }
}

} // namespace engine
