#include "engine/physics/Physics.h"

#include "engine/physics/Collider.h"
#include "engine/physics/PhysicsScene.h"

namespace engine {
namespace {

constexpr glm::quat unturned{1, 0, 0, 0};

/// A direction without length stays without, and then meets nothing.
glm::vec3 UnitOf(const glm::vec3& direction) {
    float length = glm::length(direction);
    return length > 1e-5f ? direction / length : glm::vec3(0);
}

PhysicsHit Describe(const CastHit& hit, const glm::vec3& origin, const glm::vec3& direction) {
    return {physicsScene->Find(hit.collider), hit.distance, hit.normal, origin + direction * hit.distance};
}

std::vector<PhysicsHit> Describe(const std::vector<CastHit>& hits, const glm::vec3& origin,
                                 const glm::vec3& direction) {
    std::vector<PhysicsHit> described;
    described.reserve(hits.size());
    for (const CastHit& hit : hits) described.push_back(Describe(hit, origin, direction));
    return described;
}

std::vector<PhysicsHit> Cast(const PlacedShape& shape, const glm::vec3& direction, float length, std::uint32_t mask) {
    glm::vec3 unit = UnitOf(direction);
    if (unit == glm::vec3(0)) return {};
    std::vector<CastHit> hits;
    physicsScene->World().Sweep(shape, unit, length, mask, hits);
    return Describe(hits, shape.center, unit);
}

std::vector<Collider*> Overlap(const PlacedShape& shape, std::uint32_t mask) {
    PhysicsScene& scene = *physicsScene;
    std::vector<ColliderId> found;
    scene.World().Overlap(shape, mask, found);
    std::vector<Collider*> colliders;
    colliders.reserve(found.size());
    for (ColliderId id : found) colliders.push_back(scene.Find(id));
    return colliders;
}

} // namespace

std::optional<PhysicsHit> Physics::Raycast(const glm::vec3& origin, const glm::vec3& direction, float length,
                                           std::uint32_t mask) {
    glm::vec3 unit = UnitOf(direction);
    if (unit == glm::vec3(0)) return std::nullopt;
    auto hit = physicsScene->World().CastRay(origin, unit, length, mask);
    if (!hit) return std::nullopt;
    return Describe(*hit, origin, unit);
}

std::vector<PhysicsHit> Physics::RaycastAll(const glm::vec3& origin, const glm::vec3& direction, float length,
                                            std::uint32_t mask) {
    glm::vec3 unit = UnitOf(direction);
    if (unit == glm::vec3(0)) return {};
    std::vector<CastHit> hits;
    physicsScene->World().CastRay(origin, unit, length, mask, hits);
    return Describe(hits, origin, unit);
}

std::optional<PhysicsHit> Physics::RaycastAt(const Collider& collider, const glm::vec3& origin,
                                             const glm::vec3& direction, float length) {
    glm::vec3 unit = UnitOf(direction);
    if (unit == glm::vec3(0)) return std::nullopt;
    auto hit = physicsScene->World().CastRayAt(collider.Id(), origin, unit, length);
    if (!hit) return std::nullopt;
    return Describe(*hit, origin, unit);
}

std::vector<PhysicsHit> Physics::SphereCast(const glm::vec3& origin, float radius, const glm::vec3& direction,
                                            float length, std::uint32_t mask) {
    return Cast({CollisionShape::Sphere(radius), origin, unturned}, direction, length, mask);
}

std::vector<PhysicsHit> Physics::BoxCast(const glm::vec3& center, const glm::vec3& halfSize, const glm::quat& rotation,
                                         const glm::vec3& direction, float length, std::uint32_t mask) {
    return Cast({CollisionShape::Box(halfSize * 2.0f), center, rotation}, direction, length, mask);
}

std::vector<Collider*> Physics::OverlapSphere(const glm::vec3& center, float radius, std::uint32_t mask) {
    return Overlap({CollisionShape::Sphere(radius), center, unturned}, mask);
}

std::vector<Collider*> Physics::OverlapBox(const glm::vec3& center, const glm::vec3& halfSize,
                                           const glm::quat& rotation, std::uint32_t mask) {
    return Overlap({CollisionShape::Box(halfSize * 2.0f), center, rotation}, mask);
}

bool Physics::CheckSphere(const glm::vec3& center, float radius, std::uint32_t mask) {
    return !OverlapSphere(center, radius, mask).empty();
}

} // namespace engine
