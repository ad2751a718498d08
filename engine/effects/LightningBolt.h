#pragma once
#include "engine/core/SceneObject.h"
#include "engine/data/Reflect.h"

#include <random>

namespace engine {

/// Bends the `LineRenderer`s on and below its object into a bolt between two objects, by midpoint displacement.
class LightningBolt : public Component {
public:
    Ref<SceneObject> startObject;
    Ref<SceneObject> endObject;
    int generations = 4;    // how often each segment is halved
    float chaos = 0.15f;    // how far a bend strays at most, as a fraction of its segment's length
    float duration = 0.05f; // seconds that one bolt stands
    bool isManual = false;  // only `Trigger` fires; otherwise one bolt follows the other
    REFLECT(LightningBolt, startObject, endObject, generations, chaos, duration, isManual)

    /// Fires one bolt, if both ends exist.
    void Trigger();

    void OnFrame() override;
    void OnDisabled() override { Show({}); }

private:
    void Show(const std::vector<glm::vec3>& points);

    float timeLeft = 0;
    std::minstd_rand chance; // its own, so that a battle runs the same whether or not it is shown
};

} // namespace engine
