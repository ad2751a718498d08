/*
 * Paints a level's floor from a material's named colours and numbers. Ground::Draw makes a painter
 * for the frame and hands it the area in world x and z and the object's height. The painter fills
 * the area, then lays patches, trail, squares, joints and small features over it, so the order of
 * its calls decides what covers what. Scattered features take place and shape from dice made of
 * the cell's coordinates and a running number, so nothing about them is stored between frames.
 */
#include "engine/view/Ground.h"

#include "engine/core/Rotation.h"
#include "engine/core/SceneObject.h"
#include "engine/draw/Outlines.h"
#include "engine/view/CellDice.h"
#include "engine/view/WorldCanvas.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

constexpr Color highlight = Rgb(0xFFFFFF);
constexpr Color black = Rgb(0x0F1530);
// Zero alpha tells DrawPath, DrawSquares and DrawJoints to draw nothing.
constexpr Color unpainted{0, 0, 0, 0};
constexpr int patchSpacing = 3; // metres

/// Paints one ground in one frame, from the largest features to the smallest.
class GroundPainter {
public:
    GroundPainter(WorldCanvas& canvas, const Material& material, const Rect& area, float height)
        : canvas(canvas), material(material), area(area), height(height) {}

    void Draw() {
        const Color far = Tone("_Color", Rgb(0x5D6EA6));
        const Color near = material.ColorOf("_NearColor", Mix(far, highlight, 0.14f));
        canvas.Fill(
            {At(area.x, area.y), At(area.Right(), area.y), At(area.Right(), area.Bottom()), At(area.x, area.Bottom())},
            Paint(far, canvas.Lit(near)));

        // Scatter numbers its calls, from 1 for patches to 6 for flowers. A call put in between
        // gives the later features other places.
        Scatter(patchSpacing, material.Number("_Patches"), Tone("_PatchColor"), &GroundPainter::Patch);
        DrawPath(Tone("_PathColor"));
        // A material that holds no colours at all still gets squares; one that holds some must
        // name this colour to have them.
        DrawSquares(Tone("_TileColor", material.colors.empty() ? Rgb(0x3E4C82, 70) : unpainted));
        DrawJoints(Tone("_JointColor"));
        Scatter(1, material.Number("_Cracks"), Tone("_CrackColor", black.Faded(0.3f)), &GroundPainter::Crack);
        Scatter(1, material.Number("_Ripples"), Tone("_RippleColor", highlight.Faded(0.2f)), &GroundPainter::Ripple);
        Scatter(1, material.Number("_Stones"), Tone("_StoneColor", Mix(near, highlight, 0.2f)), &GroundPainter::Stone);
        Scatter(1, material.Number("_Grass"), Tone("_GrassColor", Mix(near, highlight, 0.2f)), &GroundPainter::Tuft);
        Scatter(1, material.Number("_Flowers"), Tone("_FlowerColor", highlight), &GroundPainter::Flowers);
    }

private:
    using Feature = void (GroundPainter::*)(const glm::vec3& place, CellDice& dice, const Color& color);

    // Keeps points inside the area, so tiles, patches and trail stop at the edge. Cells begin at
    // whole metres and may stick out: if the area starts at x = 0.5, the cell at 0 is drawn from
    // 0.5 on.
    glm::vec3 At(float x, float z) const {
        return {std::clamp(x, area.x, area.Right()), height, std::clamp(z, area.y, area.Bottom())};
    }
    Color Tone(std::string_view name, const Color& fallback = unpainted) const {
        return canvas.Lit(material.ColorOf(name, fallback));
    }
    float Width(const glm::vec3& place, float metres) const { return canvas.At(place).scale * metres; }

    /// Visits the near left corners of the cells that the camera can see.
    template <class Visit>
    void ForEachCell(int size, Visit visit) const {
        const auto reach = static_cast<float>(size);
        // Starts at a whole metre, since callers turn x and z to integers for their dice and their
        // odd and even test.
        for (float z = std::floor(area.y); z < area.Bottom(); z += reach) {
            for (float x = std::floor(area.x); x < area.Right(); x += reach) {
                // The reach is the cell's whole size, more than the 0.71 of it that lies between
                // middle and corner.
                if (canvas.Shows(At(x + reach / 2, z + reach / 2), reach)) visit(x, z);
            }
        }
    }

    /// Draws a feature in that share of the cells. Floors of another size get another pattern.
    void Scatter(int spacing, float share, const Color& color, Feature feature) {
        // Counts up even when the share is zero, so that switching one feature off leaves the
        // others where they are. A floor 10 metres along z gives patches the salt 161 and cracks
        // 162.
        const int salt = ++scattered + static_cast<int>(16 * area.height);
        if (share <= 0) return;
        ForEachCell(spacing, [&](float x, float z) {
            CellDice dice(static_cast<int>(x), static_cast<int>(z), salt);
            // The first draw decides whether the cell has the feature, later ones place and shape
            // it. Changing the share thus adds or removes features without moving those that stay.
            if (dice.Share() >= share) return;
            x += static_cast<float>(spacing) * dice.Between(0.15f, 0.85f);
            z += static_cast<float>(spacing) * dice.Between(0.15f, 0.85f);
            // Drops what would stand close to the edge, because apart from Patch the features add
            // offsets that At does not clamp.
            if (area.Inset(0.5f).Contains({x, z})) (this->*feature)(At(x, z), dice, color);
        });
    }

    void FillOutline(const Corners& corners, const Color& color) { canvas.Flat().FillPolygon(corners, color, {}); }

    void Patch(const glm::vec3& place, CellDice& dice, const Color& color) {
        constexpr int steps = 24;
        const float radius = dice.Between(0.7f, 1.4f);
        // The waves go round two and three whole times, so the outline closes without a step.
        // Together they keep it between 0.73 and 1.27 of the radius.
        const float lobes = dice.Between(0, 6);
        const float dents = dice.Between(0, 6);
        Corners corners;
        for (int step = 0; step < steps; ++step) {
            const float angle = glm::radians(360.0f / steps * static_cast<float>(step));
            const float out = radius * (1 + 0.16f * std::sin(2 * angle + lobes) + 0.11f * std::sin(3 * angle + dents));
            corners.Add(canvas.At(At(place.x + 1.2f * out * std::sin(angle), place.z + out * std::cos(angle))).at);
        }
        FillOutline(corners, color);
    }

    void DrawPath(const Color& color) {
        constexpr int steps = 32;
        if (color.a == 0) return;
        Corners corners;
        for (float side : {-1.0f, 1.0f}) {
            for (int step = 0; step <= steps; ++step) {
                // Goes along the left edge from near to far and comes back along the right one, so
                // that the points form one outline.
                const float share = static_cast<float>(side < 0 ? step : steps - step) / steps;
                const float z = area.y + area.height * share;
                // Zero at both ends and halfway. A quarter of the way along, the trail swings 0.64
                // metres to one side, at three quarters as far to the other.
                const float bend =
                    0.9f * std::sin(share * glm::radians(360.0f)) * std::sin(share * glm::radians(180.0f));
                // Between 0.77 and 1.13 metres; the side shifts the waves, so the two edges are
                // not parallel.
                const float half = 0.95f + 0.12f * std::sin(1.7f * z + side) + 0.06f * std::sin(3.1f * z - side);
                corners.Add(canvas.At(At(area.Center().x + bend + side * half, z)).at);
            }
        }
        FillOutline(corners, color);
    }

    void DrawSquares(const Color& color) {
        if (color.a == 0) return;
        ForEachCell(1, [&](float x, float z) {
            // Follows world coordinates instead of the floor's corner, so floors side by side
            // continue one pattern. The last bit also works below zero: cell (-2, 1) gives -1,
            // which is odd, and is skipped.
            if (static_cast<int>(x + z) & 1) return;
            canvas.FillTile({At(x, z), At(x + 1, z), At(x + 1, z + 1), At(x, z + 1)}, color);
        });
    }

    /// Flagstones of two metres by one, each row shifted against the last.
    void DrawJoints(const Color& color) {
        if (color.a == 0) return;
        auto joint = [&](const glm::vec3& from, const glm::vec3& to) {
            canvas.Flat().Line(canvas.At(from).at, canvas.At(to).at, Width(from, 0.04f), color);
        };
        for (float z = std::ceil(area.y); z < area.Bottom(); ++z) joint(At(area.x, z), At(area.Right(), z));
        ForEachCell(1, [&](float x, float z) {
            // Row z = 0 gets its joints at x = 1, 3, 5 and row z = 1 at 0, 2, 4.
            if (static_cast<int>(x + z) & 1) joint(At(x, z), At(x, z + 1));
        });
    }

    void Crack(const glm::vec3& place, CellDice& dice, const Color& color) {
        std::array<glm::vec3, 4> points{place};
        const float heading = dice.Between(0, 360);
        for (std::size_t i = 1; i < points.size(); ++i) {
            // Legs turn to either side of the heading by turns, so the crack zigzags but keeps its
            // direction.
            const float zigzag = dice.Between(15, 50) * (i % 2 ? 1.0f : -1.0f);
            points[i] = points[i - 1] + Rotation::DirectionOf(heading + zigzag) * dice.Between(0.15f, 0.32f);
        }
        canvas.Stroke(points, Width(place, 0.04f), color);
    }

    void Ripple(const glm::vec3& place, CellDice& dice, const Color& color) {
        const float step = dice.Between(0.12f, 0.22f);
        std::array<glm::vec3, 6> points;
        for (float i = 0; glm::vec3 & point : points) {
            point = place + glm::vec3((i - 2.5f) * step, 0, 0.06f * std::sin(1.1f * i));
            ++i;
        }
        canvas.Stroke(points, Width(place, 0.045f), color);
    }

    void Stone(const glm::vec3& place, CellDice& dice, const Color& color) {
        const float size = dice.Between(0.05f, 0.1f);
        canvas.Ball(place + glm::vec3(0.02f, 0, -0.04f), size, black.Faded(0.25f));
        canvas.Ball(place, size, color);
    }

    void Tuft(const glm::vec3& place, CellDice& dice, const Color& color) {
        const glm::vec3 tall = canvas.GetProjection().Standing() * dice.Between(0.14f, 0.26f);
        const glm::vec3 half(0.028f, 0, 0);
        // The tips spread wider than the feet: a lean of 0.09 puts the foot 0.054 and the tip
        // 0.144 metres from the middle.
        for (float lean : {-0.09f, 0.0f, 0.09f}) {
            const glm::vec3 foot = place + glm::vec3(lean * 0.6f, 0, 0);
            canvas.Fill({foot - half, foot + tall + glm::vec3(lean, 0, 0), foot + half}, color);
        }
    }

    void Flowers(const glm::vec3& place, CellDice& dice, const Color& color) {
        for (float degrees : {0.0f, 130.0f, 250.0f}) {
            canvas.Ball(place + Rotation::DirectionOf(degrees) * dice.Between(0.08f, 0.24f), 0.04f, color);
        }
    }

    WorldCanvas& canvas;
    const Material& material;
    Rect area;
    float height;
    int scattered = 0; // kinds of feature so far
};

} // namespace

Rect Ground::Area() const {
    const glm::vec3 a = GetTransform().ToWorld({-0.5f, -0.5f, 0});
    const glm::vec3 b = GetTransform().ToWorld({0.5f, 0.5f, 0});
    constexpr float steps = 256; // to a metre; turning leaves an edge a hair beside its whole number
    // Whole edges must be exact, because ForEachCell takes the floor of them and Scatter cuts 16
    // times the height to an integer. An edge at -4.0000005 would start a row of cells at -5;
    // rounded it is -4.
    const glm::vec3 low = glm::round(glm::min(a, b) * steps) / steps;
    const glm::vec3 size = glm::round(glm::abs(b - a) * steps) / steps;
    return {low.x, low.z, size.x, size.z};
}

float Ground::Reach() const {
    // The longer side is enough, since a corner lies at most 0.71 of it from the middle. Absolute
    // values allow for mirrored objects.
    const glm::vec3& size = GetTransform().Scale();
    return std::max(std::abs(size.x), std::abs(size.y));
}

void Ground::Draw(WorldCanvas& canvas, ViewPass pass) {
    // A new painter starts counting at zero, so the salts are the same in the next frame.
    GroundPainter(canvas, GetMaterial(), Area(), GetTransform().Position().y).Draw();
}

} // namespace engine
