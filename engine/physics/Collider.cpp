#include "engine/physics/Collider.h"

#include "engine/core/SceneObject.h"
#include "engine/physics/PhysicsBody.h"
#include "engine/physics/PhysicsScene.h"

#include <algorithm>

namespace engine {
namespace {

float LargestOf(const glm::vec3& scale) {
    glm::vec3 size = glm::abs(scale);
    return std::max({size.x, size.y, size.z});
}

template <class T>
bool Assign(T& field, const T& value) {
    if (field == value) return false;
    field = value;
    return true;
}

} // namespace

void Collider::OnEnabled() {
    GetTransform().AddWatcher(*this);
    isCarrierKnown = false;
    physicsScene->Enqueue(*this);
}

void Collider::OnDisabled() {
    GetTransform().RemoveWatcher(*this);
    physicsScene->Remove(*this);
}

void Collider::ShapeChanged() {
    if (IsActive()) physicsScene->Enqueue(*this);
}

void Collider::CarrierChanged() {
    isCarrierKnown = false;
    ShapeChanged();
}

void Collider::ForgetWay() {
    physicsScene->World().ForgetWay(id);
}

ColliderSetup Collider::Setup() {
    bool isCarried = IsCarried();
    const Transform& transform = GetTransform();
    return {.shape = ShapeAt(transform.Scale()),
            .position = transform.ToWorld(center),
            .rotation = transform.Rotation(),
            .owner = owner,
            .layer = static_cast<std::uint8_t>(std::clamp(GetObject().Layer(), 0, LayerMatrix::layerCount - 1)),
            .isTrigger = isTrigger,
            .isMobile = isCarried,
            .isContinuous = body && body->IsContinuous(),
            .isPassive = isPassive};
}

void Collider::FindCarrier() {
    isCarrierKnown = true;
    owner = 0;
    body = nullptr;
    for (SceneObject* object = &GetObject(); object && !owner; object = object->Parent()) {
        for (Component* component : object->Components()) {
            auto* carrier = component->IsActive() ? ComponentCast<CollisionCarrier>(*component) : nullptr;
            if (!carrier) continue;
            if (!owner) owner = carrier->OwnerNumber();
            if (!body) body = ComponentCast<PhysicsBody>(*component);
        }
    }
}

PlacedShape Collider::Placed() const {
    const Transform& transform = GetTransform();
    return PlacedShape(ShapeAt(transform.Scale()), transform.ToWorld(center), transform.Rotation());
}

bool Collider::IsCarried() {
    if (!isCarrierKnown) FindCarrier();
    return owner != 0;
}

void Collider::SetTrigger(bool trigger) {
    if (Assign(isTrigger, trigger)) ShapeChanged();
}
void Collider::SetCenter(const glm::vec3& newCenter) {
    if (Assign(center, newCenter)) ShapeChanged();
}

void SphereCollider::SetRadius(float newRadius) {
    if (Assign(radius, newRadius)) ShapeChanged();
}
CollisionShape SphereCollider::ShapeAt(const glm::vec3& scale) const {
    return CollisionShape::Sphere(radius * LargestOf(scale));
}

void BoxCollider::SetSize(const glm::vec3& newSize) {
    if (Assign(size, newSize)) ShapeChanged();
}
CollisionShape BoxCollider::ShapeAt(const glm::vec3& scale) const {
    return CollisionShape::Box(glm::abs(size * scale));
}

void CapsuleCollider::SetRadius(float newRadius) {
    if (Assign(radius, newRadius)) ShapeChanged();
}
void CapsuleCollider::SetHeight(float newHeight) {
    if (Assign(height, newHeight)) ShapeChanged();
}
CollisionShape CapsuleCollider::ShapeAt(const glm::vec3& scale) const {
    glm::vec3 size = glm::abs(scale);
    return CollisionShape::Capsule(radius * std::max(size.x, size.z), height * size.y);
}

} // namespace engine
