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
    for (Collider* collider : GetObject().GetAllInChildren<Collider>()) collider->ForgetWay();
}

void PhysicsBody::PutBack(const glm::vec3& shift) {
    Transform& flying = flyingObject ? flyingObject->GetTransform() : GetTransform();
    flying.SetPosition(flying.Position() + shift);
}

} // namespace engine
