#pragma once
#include "engine/core/App.h"
#include "engine/core/Watched.h"
#include "engine/navigation/Crowd.h"

#include <memory>
#include <vector>

namespace engine {

class NavigationAgent;
class NavigationObstacle;

/// All that walks by itself in one app, and the ground it walks on. Moves the agents in every frame after the frame
/// hooks.
class NavigationScene : public Watched {
public:
    NavigationScene();
    ~NavigationScene();
    NavigationScene(const NavigationScene&) = delete;

    /// None while no surface has been built.
    NavigationGrid* Grid() const { return grid.get(); }
    /// Takes the place of the ground before, with all obstacles that stand about.
    void SetGrid(std::shared_ptr<NavigationGrid> newGrid);

private:
    friend class NavigationAgent;
    friend class NavigationObstacle;

    void Step();

    std::shared_ptr<NavigationGrid> grid; // also the surface's, which may go first
    std::vector<NavigationAgent*> agents;
    std::vector<NavigationObstacle*> obstacles;
    Crowd crowd;
};

inline const PerApp<NavigationScene> navigationScene;

} // namespace engine
