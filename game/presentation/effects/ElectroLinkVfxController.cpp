#include "game/presentation/effects/ElectroLinkVfxController.h"

#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/effects/Lines.h"

#include <algorithm>
#include <random>

using namespace engine;

namespace game {

glm::vec3 ElectroLinkVfxController::Connector::Follow() {
    if (object) position = object->GetTransform().Position();
    return position;
}

void ElectroLinkVfxController::SetConnectors(SceneObject& from, SceneObject& to) {
    start.object = &from;
    end.object = &to;
    isConnected = true;
    OnLateFrame();
}

void ElectroLinkVfxController::OnLateFrame() {
    if (!isConnected) return;
    glm::vec3 from = start.Follow();
    glm::vec3 to = end.Follow();
    int segments = std::max(2, static_cast<int>(glm::distance(from, to) / segmentLength));

    // The bolt has its own source of chance, so that a battle runs the same whether or not it is shown.
    std::mt19937 chance(static_cast<unsigned>(Time::Now() * flickerRate));
    std::uniform_real_distribution stray(-jitter, jitter);
    std::vector<glm::vec3> points{from};
    for (int i = 1; i < segments; ++i) {
        glm::vec3 onLine = glm::mix(from, to, static_cast<float>(i) / static_cast<float>(segments));
        points.push_back(onLine + glm::vec3{stray(chance), stray(chance), stray(chance)});
    }
    points.push_back(to);
    for (LineRenderer* line : GetObject().GetAllInChildren<LineRenderer>()) line->points = points;
}

} // namespace game
