/*
 * Turns the level's colliders into a grid with the footprints of what stands in the way. `Build`
 * starts from nothing: it searches the level, fixes the area, adds the blockers and only then
 * hands the grid to the scene. `Update` keeps the grid and exchanges blockers by the ids
 * remembered for them. The grid is flat: x and z span it, and height only helps to decide what
 * blocks.
 */
#include "engine/navigation/NavigationSurface.h"

#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/navigation/Footprint.h"
#include "engine/navigation/NavigationModifier.h"
#include "engine/navigation/NavigationObstacle.h"
#include "engine/navigation/NavigationScene.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

constexpr float wholeLevel = 1000; // half the size of what is searched when the surface names no size
constexpr float stepHeight = 0.2f; // what is lower is ground
constexpr float headroom = 2;      // what hangs higher is in nobody's way

// An obstacle excludes its colliders without a look at whether it is active, unlike a modifier. A
// footprint made by the surface would stay behind when the obstacle is switched off.
bool BelongsToLevel(Collider& collider) {
    if (collider.IsTrigger() || collider.IsCarried()) return false;
    auto* modifier = collider.GetInParents<NavigationModifier>();
    if (modifier && modifier->IsActive() && modifier->isIgnored) return false;
    return !collider.GetInParents<NavigationObstacle>(); // it carves by itself
}

} // namespace

void NavigationSurface::Build() {
    bool hasSize = size.x > 0 && size.z > 0;
    auto level = FindLevel(GetTransform().Position(), hasSize ? size * 0.5f : glm::vec3(wholeLevel));
    navigationScene->SetGrid(nullptr);
    blockers.clear();
    grid.reset();
    // With a size given, an empty level is fine and becomes a grid without blockers. Without one
    // there are no bounds to take, and `AreaOf` would read a first collider that does not exist.
    if (level.empty() && !hasSize) {
        Log::Warning("The navigation surface '{}' finds no level to lie on", Name());
        return;
    }
    grid = std::make_shared<NavigationGrid>(AreaOf(level));
    AddBlockers(level);
    navigationScene->SetGrid(grid);
}

void NavigationSurface::Update(const glm::vec3& center, const glm::vec3& halfSize) {
    if (!grid) return;
    auto present = FindLevel(center, halfSize);
    // The test also removes footprints; `erase_if` asks it once for each blocker, so no id is
    // given back twice. Colliders seen again are dropped here and added afresh below, which avoids
    // doubles and takes in their present shape.
    std::erase_if(blockers, [&](const Blocker& blocker) {
        bool isGone = !blocker.collider || !blocker.collider->IsActive();
        bool isSeenAgain = std::find(present.begin(), present.end(), blocker.collider.Get()) != present.end();
        if (isGone || isSeenAgain) grid->Remove(blocker.id);
        return isGone || isSeenAgain;
    });
    AddBlockers(present);
}

std::optional<glm::vec3> NavigationSurface::FindWalkable(const glm::vec3& point, float radius,
                                                         float maxDistance) const {
    auto found = grid ? grid->FindWalkable({point.x, point.z}, radius, maxDistance) : std::nullopt;
    if (!found) return std::nullopt;
    return glm::vec3(found->x, GetTransform().Position().y, found->y);
}

void NavigationSurface::OnDisabled() {
    NavigationScene& scene = *navigationScene;
    // The scene may by now hold the grid of another surface, which must stay.
    if (grid && scene.Grid() == grid.get()) scene.SetGrid(nullptr);
    grid.reset();
    blockers.clear();
}

std::vector<Collider*> NavigationSurface::FindLevel(const glm::vec3& center, const glm::vec3& halfSize) const {
    std::uint32_t mask = layers.empty() ? Layers::everything : Layers::Mask(layers);
    auto found = Physics::OverlapBox(center, halfSize, {1, 0, 0, 0}, mask);
    std::erase_if(found, [](Collider* collider) { return !BelongsToLevel(*collider); });
    return found;
}

NavigationGrid::Area NavigationSurface::AreaOf(const std::vector<Collider*>& level) const {
    constexpr float mostCells = 512; // in a row
    const glm::vec3& middle = GetTransform().Position();
    BoundingBox bounds{middle - size * 0.5f, middle + size * 0.5f};
    if (size.x <= 0 || size.z <= 0) {
        bounds = level[0]->Placed().Bounds();
        for (Collider* collider : level) {
            BoundingBox one = collider->Placed().Bounds();
            bounds.low = glm::min(bounds.low, one.low);
            bounds.high = glm::max(bounds.high, one.high);
        }
    }
    // The longer side decides: 1024 units need cells of at least 2, while for 100 units the limit
    // is about 0.2 and the default `cellSize` of 0.5 stands.
    float longest = std::max(bounds.high.x - bounds.low.x, bounds.high.z - bounds.low.z);
    return {.low = {bounds.low.x, bounds.low.z},
            .high = {bounds.high.x, bounds.high.z},
            .cellSize = std::max(cellSize, longest / mostCells)};
}

void NavigationSurface::AddBlockers(const std::vector<Collider*>& level) {
    float ground = GetTransform().Position().y;
    for (Collider* collider : level) {
        PlacedShape shape = collider->Placed();
        BoundingBox bounds = shape.Bounds();
        // With the ground at 0, a kerb 0.15 high and a beam that starts at 2.5 are passed over,
        // while a crate from 0 to 0.8 blocks.
        if (bounds.high.y <= ground + stepHeight || bounds.low.y >= ground + headroom) continue;
        blockers.push_back({collider, grid->Add(FootprintOf(shape))});
    }
}

} // namespace engine
