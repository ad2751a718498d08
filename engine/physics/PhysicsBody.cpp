#include "engine/physics/PhysicsBody.h"

#include "engine/core/SceneObject.h"
#include "engine/physics/Collider.h"
#include "engine/physics/PhysicsScene.h"

namespace engine {

void PhysicsBody::SetContinuous(bool continuous) {
    if (continuous == isContinuous) return;
    isContinuous = continuous;
    TellCollidersBelow(GetObject());
}

void PhysicsBody::FlyFromHere() {
    GetObject().ForEachBelow([](SceneObject& object) {
        for (Component* component : object.Components()) {
            if (auto* collider = ComponentCast<Collider>(*component)) collider->ForgetWay();
        }
    });
}

void PhysicsBody::PutBack(const glm::vec3& shift) {
    Transform& flying = flyingObject ? flyingObject->GetTransform() : GetTransform();
    flying.SetPosition(flying.Position() + shift);
}

} // namespace engine
