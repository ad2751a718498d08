#include "engine/view/Ground.h"

#include "engine/core/SceneObject.h"
#include "engine/draw/Canvas.h"
#include "engine/view/WorldCanvas.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

constexpr float border = 0.35f;    // metres of the slab around the floor
constexpr float thickness = 0.25f; // of the slab
constexpr Color highlight = Rgb(0xFFFFFF);
constexpr Color black = Rgb(0x0F1530);

/// The same number for the same tile in every frame, from 0 to 1.
float Chance(int x, int z, int salt) {
    std::uint32_t mixed = static_cast<std::uint32_t>(x) * 73856093u ^ static_cast<std::uint32_t>(z) * 19349663u ^
                          static_cast<std::uint32_t>(salt) * 83492791u;
    mixed = (mixed ^ mixed >> 13) * 0x5bd1e995u;
    return static_cast<float>((mixed ^ mixed >> 15) & 0xFFFF) / 65536;
}

/// Whole metres of the floor, seen or not.
struct Slab {
    explicit Slab(const Transform& place) {
        glm::vec3 a = place.ToWorld({-0.5f, -0.5f, 0});
        glm::vec3 b = place.ToWorld({0.5f, 0.5f, 0});
        low = glm::min(a, b);
        high = glm::max(a, b);
        height = a.y;
    }
    /// Visits the tiles that the camera can see.
    template <class Visit>
    void ForEachTile(const WorldCanvas& canvas, Visit visit) const {
        for (int z = static_cast<int>(std::floor(low.z + 0.01f)); static_cast<float>(z) < high.z - 0.01f; ++z) {
            for (int x = static_cast<int>(std::floor(low.x + 0.01f)); static_cast<float>(x) < high.x - 0.01f; ++x) {
                glm::vec3 corner(x, height, z);
                if (canvas.Shows(corner + glm::vec3(0.5f, 0, 0.5f), 1)) visit(x, z, corner);
            }
        }
    }
    glm::vec3 low{};
    glm::vec3 high{};
    float height = 0;
};

void FillSlab(WorldCanvas& canvas, const Slab& slab, float margin, float lower, const Paint& paint) {
    float y = slab.height - lower;
    canvas.Fill({{slab.low.x - margin, y, slab.low.z - margin},
                 {slab.high.x + margin, y, slab.low.z - margin},
                 {slab.high.x + margin, y, slab.high.z + margin},
                 {slab.low.x - margin, y, slab.high.z + margin}},
                paint);
}

} // namespace

float Ground::Reach() const {
    const glm::vec3& size = GetTransform().Scale();
    return std::max(std::abs(size.x), std::abs(size.y));
}

void Ground::Draw(WorldCanvas& canvas, ViewPass pass) {
    const Material& material = GetMaterial();
    Color far = canvas.Lit(material.ColorOf("_Color", Rgb(0x5D6EA6)));
    Color near = canvas.Lit(material.ColorOf("_NearColor", Mix(far, highlight, 0.14f)));
    Slab slab(GetTransform());
    FillSlab(canvas, slab, border, thickness, canvas.Lit(material.ColorOf("_EdgeColor", black)));
    FillSlab(canvas, slab, border, 0, Mix(far, highlight, 0.12f));
    FillSlab(canvas, slab, 0, 0, Paint(far, near));
    DrawTiles(canvas, canvas.Lit(material.ColorOf("_TileColor", Rgb(0x3E4C82, 70))));
    DrawDetails(canvas, material.Number("_Grass"), material.Number("_Stones", 0.12f), near);
}

void Ground::DrawTiles(WorldCanvas& canvas, const Color& color) const {
    Slab(GetTransform()).ForEachTile(canvas, [&](int x, int z, const glm::vec3& corner) {
        if ((x + z) & 1) return;
        canvas.FillTile({corner, corner + glm::vec3(1, 0, 0), corner + glm::vec3(1, 0, 1), corner + glm::vec3(0, 0, 1)},
                        color);
    });
}

void Ground::DrawDetails(WorldCanvas& canvas, float grass, float stones, const Color& color) const {
    glm::vec3 standing = canvas.GetProjection().Standing();
    Slab(GetTransform()).ForEachTile(canvas, [&](int x, int z, const glm::vec3& corner) {
        glm::vec3 place = corner + glm::vec3(0.2f + 0.6f * Chance(x, z, 1), 0, 0.2f + 0.6f * Chance(x, z, 2));
        if (Chance(x, z, 3) < grass) {
            for (float lean : {-0.09f, 0.0f, 0.09f}) {
                glm::vec3 foot = place + glm::vec3(lean * 0.6f, 0, 0);
                canvas.Fill({foot - glm::vec3(0.025f, 0, 0), foot + standing * 0.2f + glm::vec3(lean, 0, 0),
                             foot + glm::vec3(0.025f, 0, 0)},
                            Paint(Mix(color, highlight, 0.3f), Mix(color, black, 0.2f)));
            }
        }
        if (Chance(x, z, 4) < stones) {
            float size = 0.05f + 0.06f * Chance(x, z, 5);
            canvas.Disc(place + glm::vec3(0.03f, 0, -0.04f), size, Mix(color, black, 0.35f));
            canvas.Disc(place, size, Mix(color, highlight, 0.22f));
        }
    });
}

} // namespace engine
