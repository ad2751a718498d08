/*
 * Describes an entity's shape as data: a sphere, a capsule or a box. Code that holds only the base
 * class asks GetColliderType which shape it has. The capsule extends the sphere, so it is also a
 * SphereColliderSize and a cast to that class accepts both.
 */
#pragma once
#include "engine/assets/DataAsset.h"
#include "engine/data/Vectors.h"

namespace arena {

enum class ColliderType : std::int32_t { Undefined, Sphere, Box, Capsule };

/// The shape of an entity, written inside its record: `{"class": "SphereColliderSize", "radius": 0.2}`.
class AColliderSizeData : public engine::DataAsset {
public:
    virtual ColliderType GetColliderType() const = 0;
};

class SphereColliderSize : public AColliderSizeData {
public:
    glm::vec3 center{0};
    float radius = 0;
    REFLECT(SphereColliderSize, center, radius)

    ColliderType GetColliderType() const override { return ColliderType::Sphere; }
};

class CapsuleColliderSize : public SphereColliderSize {
public:
    float height = 0;
    REFLECT_DERIVED(CapsuleColliderSize, SphereColliderSize, height)

    ColliderType GetColliderType() const override { return ColliderType::Capsule; }
};

/// The only kind that a hero accepts.
class HeroColliderSize : public CapsuleColliderSize {
public:
    // Adds no field and still reports Capsule, so only its class tells it from a plain capsule;
    // the character check finds it with dynamic_cast.
    REFLECT_DERIVED(HeroColliderSize, CapsuleColliderSize)
};

class BoxColliderSize : public AColliderSizeData {
public:
    glm::vec3 center{0};
    glm::vec3 size{0};
    REFLECT(BoxColliderSize, center, size)

    ColliderType GetColliderType() const override { return ColliderType::Box; }
};

} // namespace arena
