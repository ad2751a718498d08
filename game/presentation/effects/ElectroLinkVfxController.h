#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"

#include <glm/vec3.hpp>

namespace game {

/// Bends the `LineRenderer`s of its object and its children into a flickering bolt between two objects. An end stays
/// where its object was last seen.
class ElectroLinkVfxController : public engine::Component {
public:
    float segmentLength = 0.4f; // metres
    float jitter = 0.22f;       // metres that a bend strays at most, along each axis
    float flickerRate = 24;     // new shapes a second
    REFLECT(ElectroLinkVfxController, segmentLength, jitter, flickerRate)

    void SetConnectors(engine::SceneObject& from, engine::SceneObject& to);
    void OnLateFrame() override;

private:
    struct Connector {
        engine::Ref<engine::SceneObject> object;
        glm::vec3 position{0};

        glm::vec3 Follow();
    };

    Connector start, end;
    bool isConnected = false;
};

} // namespace game
