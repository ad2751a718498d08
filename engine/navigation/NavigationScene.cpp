/*
 * Holds the current grid and steps everything on it from the loop's `onTweens`. Obstacles come
 * first, so that agents and crowd already meet the changed grid.
 */
#include "engine/navigation/NavigationScene.h"

#include "engine/core/App.h"
#include "engine/core/Loop.h"
#include "engine/core/Time.h"
#include "engine/navigation/NavigationAgent.h"
#include "engine/navigation/NavigationObstacle.h"

namespace engine {

NavigationScene::NavigationScene() {
    App::Current().GetLoop().onTweens.Add(this, [this] { Step(); });
}

NavigationScene::~NavigationScene() {
    App::Current().GetLoop().onTweens.RemoveAllOf(this);
}

void NavigationScene::SetGrid(std::shared_ptr<NavigationGrid> newGrid) {
    // The old grid must still be in place here, since `Uncarve` asks the scene for it.
    for (NavigationObstacle* obstacle : obstacles) obstacle->Uncarve();
    grid = std::move(newGrid);
    for (NavigationObstacle* obstacle : obstacles) obstacle->Carve();
}

void NavigationScene::Step() {
    float time = Time::Delta();
    // Walkers divide by the time, so a frame in which none passes must end here.
    if (!grid || time <= 0) return;
    for (NavigationObstacle* obstacle : obstacles) obstacle->Follow(time);
    for (NavigationAgent* agent : agents) agent->BeforeStep();
    crowd.Step(*grid, time);
    for (NavigationAgent* agent : agents) agent->AfterStep(time);
}

} // namespace engine
