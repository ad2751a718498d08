/*
 * Keeps a box cut out of the scene's grid while its object rests. A move only sets a flag through
 * `OnMoved`; the scene's step then calls `Follow`, which takes the box out and puts it back after
 * a rest.
 */
#include "engine/navigation/NavigationObstacle.h"

#include "engine/core/SceneObject.h"
#include "engine/navigation/Footprint.h"
#include "engine/navigation/NavigationScene.h"

namespace engine {

void NavigationObstacle::OnEnabled() {
    GetTransform().AddWatcher(*this);
    navigationScene->obstacles.push_back(this);
    Carve();
}

void NavigationObstacle::OnDisabled() {
    GetTransform().RemoveWatcher(*this);
    std::erase(navigationScene->obstacles, this);
    Uncarve();
}

void NavigationObstacle::SetBox(const glm::vec3& newCenter, const glm::vec3& newSize) {
    center = newCenter;
    size = newSize;
    if (!IsActive()) return;
    Uncarve();
    Carve();
}

/// While it moves nothing is carved; agents would only look for new paths all the time.
void NavigationObstacle::Follow(float time) {
    constexpr float restTime = 0.25f; // seconds
    stillFor += time;
    if (hasMoved) {
        Uncarve();
        stillFor = 0;
        hasMoved = false;
        GetTransform().Position(); // asks to be told of the next move
    }
    // With frames of 0.1 s it is carved in the third frame after the one that saw the last move:
    // 0.1, 0.2, 0.3.
    if (!carved && stillFor >= restTime) Carve();
}

// Must not run while `carved` is set, or the old id would be lost and its footprint stay in the
// grid.
void NavigationObstacle::Carve() {
    NavigationGrid* grid = navigationScene->Grid();
    if (!grid) return;
    const Transform& transform = GetTransform();
    PlacedShape box(CollisionShape::Box(glm::abs(size * transform.Scale())), transform.ToWorld(center),
                    transform.Rotation());
    carved = grid->Add(FootprintOf(box));
    hasMoved = false;
}

void NavigationObstacle::Uncarve() {
    // The id belongs to the grid that gave it, so this has to happen before the scene changes
    // grids.
    if (carved) navigationScene->Grid()->Remove(*carved);
    carved.reset();
}

} // namespace engine
