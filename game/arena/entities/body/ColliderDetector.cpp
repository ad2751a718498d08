/*
 * Turns size data into colliders, and keeps the single trigger of a detector. AddVolume makes the
 * shape that the size names; CreateCollider retires the former trigger and marks the new one as
 * such.
 */
#include "game/arena/entities/body/ColliderDetector.h"

#include "game/arena/entities/content/ColliderSize.h"

using namespace engine;

namespace arena {

Collider* AddVolume(SceneObject& object, const AColliderSizeData& size) {
    // The static casts below check nothing, so a size class has to report the type that matches
    // its own class.
    switch (size.GetColliderType()) {
    case ColliderType::Sphere: {
        const auto& wanted = static_cast<const SphereColliderSize&>(size);
        auto& sphere = object.AddComponent<SphereCollider>();
        sphere.SetCenter(wanted.center);
        sphere.SetRadius(wanted.radius);
        return &sphere;
    }
    case ColliderType::Box: {
        const auto& wanted = static_cast<const BoxColliderSize&>(size);
        auto& box = object.AddComponent<BoxCollider>();
        box.SetCenter(wanted.center);
        box.SetSize(wanted.size);
        return &box;
    }
    case ColliderType::Capsule: {
        const auto& wanted = static_cast<const CapsuleColliderSize&>(size);
        auto& capsule = object.AddComponent<CapsuleCollider>();
        capsule.SetCenter(wanted.center);
        capsule.SetRadius(wanted.radius);
        capsule.SetHeight(wanted.height);
        return &capsule;
    }
    case ColliderType::Undefined: break;
    }
    // Reached for an undefined type: no component has been added.
    return nullptr;
}

void ColliderDetector::CreateCollider(const AColliderSizeData& size) {
    if (createdCollider) {
        createdCollider->SetEnabled(false); // it would be found beside the new one until the frame ends
        Destroy(createdCollider);
    }
    // For an undefined type this becomes null, and the detector is left without a trigger, since
    // the old one is already on its way out.
    createdCollider = AddVolume(GetObject(), size);
    if (createdCollider) createdCollider->SetTrigger(true);
}

} // namespace arena
