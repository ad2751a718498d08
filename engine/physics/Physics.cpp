#include "engine/physics/Physics.h"

#include "engine/core/Maths.h"
#include "engine/physics/Collider.h"
#include "engine/physics/PhysicsScene.h"

namespace engine {
namespace {

constexpr glm::quat unturned{1, 0, 0, 0};

PhysicsHit Describe(const CastHit& hit, const glm::vec3& origin, const glm::vec3& direction) {
    return {physicsScene->Find(hit.collider), hit.distance, hit.normal, origin + direction * hit.distance};
}

void Describe(const std::vector<CastHit>& hits, const glm::vec3& origin, const glm::vec3& direction,
              std::vector<PhysicsHit>& described) {
    described.reserve(hits.size());
    for (const CastHit& hit : hits) described.push_back(Describe(hit, origin, direction));
}

void Cast(const PlacedShape& shape, const glm::vec3& direction, float length, std::uint32_t mask,
          std::vector<PhysicsHit>& hits) {
    hits.clear();
    glm::vec3 unit = Normalized(direction);
    if (unit == glm::vec3(0)) return;
    static thread_local std::vector<CastHit> scratch;
    physicsScene->World().Sweep(shape, unit, length, mask, scratch);
    Describe(scratch, shape.center, unit, hits);
}

/// The result is valid until the next call.
const std::vector<ColliderId>& OverlappingIds(const PlacedShape& shape, std::uint32_t mask) {
    static thread_local std::vector<ColliderId> scratch;
    physicsScene->World().Overlap(shape, mask, scratch);
    return scratch;
}

void Overlap(const PlacedShape& shape, std::uint32_t mask, std::vector<Collider*>& found) {
    const std::vector<ColliderId>& ids = OverlappingIds(shape, mask);
    found.clear();
    found.reserve(ids.size());
    for (ColliderId id : ids) found.push_back(physicsScene->Find(id));
}

} // namespace

std::optional<PhysicsHit> Physics::Raycast(const glm::vec3& origin, const glm::vec3& direction, float length,
                                           std::uint32_t mask) {
    glm::vec3 unit = Normalized(direction);
    if (unit == glm::vec3(0)) return std::nullopt;
    auto hit = physicsScene->World().CastRay(origin, unit, length, mask);
    if (!hit) return std::nullopt;
    return Describe(*hit, origin, unit);
}

std::vector<PhysicsHit> Physics::RaycastAll(const glm::vec3& origin, const glm::vec3& direction, float length,
                                            std::uint32_t mask) {
    glm::vec3 unit = Normalized(direction);
    if (unit == glm::vec3(0)) return {};
    std::vector<CastHit> hits;
    physicsScene->World().CastRay(origin, unit, length, mask, hits);
    std::vector<PhysicsHit> described;
    Describe(hits, origin, unit, described);
    return described;
}

std::optional<PhysicsHit> Physics::RaycastAt(const Collider& collider, const glm::vec3& origin,
                                             const glm::vec3& direction, float length) {
    glm::vec3 unit = Normalized(direction);
    if (unit == glm::vec3(0)) return std::nullopt;
    auto hit = physicsScene->World().CastRayAt(collider.Id(), origin, unit, length);
    if (!hit) return std::nullopt;
    return Describe(*hit, origin, unit);
}

std::vector<PhysicsHit> Physics::SphereCast(const glm::vec3& origin, float radius, const glm::vec3& direction,
                                            float length, std::uint32_t mask) {
    std::vector<PhysicsHit> hits;
    SphereCast(origin, radius, direction, length, mask, hits);
    return hits;
}

void Physics::SphereCast(const glm::vec3& origin, float radius, const glm::vec3& direction, float length,
                         std::uint32_t mask, std::vector<PhysicsHit>& hits) {
    Cast({CollisionShape::Sphere(radius), origin, unturned}, direction, length, mask, hits);
}

std::vector<PhysicsHit> Physics::BoxCast(const glm::vec3& center, const glm::vec3& halfSize, const glm::quat& rotation,
                                         const glm::vec3& direction, float length, std::uint32_t mask) {
    std::vector<PhysicsHit> hits;
    Cast({CollisionShape::Box(halfSize * 2.0f), center, rotation}, direction, length, mask, hits);
    return hits;
}

std::vector<Collider*> Physics::OverlapSphere(const glm::vec3& center, float radius, std::uint32_t mask) {
    std::vector<Collider*> found;
    OverlapSphere(center, radius, mask, found);
    return found;
}

void Physics::OverlapSphere(const glm::vec3& center, float radius, std::uint32_t mask, std::vector<Collider*>& found) {
    Overlap({CollisionShape::Sphere(radius), center, unturned}, mask, found);
}

std::vector<Collider*> Physics::OverlapBox(const glm::vec3& center, const glm::vec3& halfSize,
                                           const glm::quat& rotation, std::uint32_t mask) {
    std::vector<Collider*> found;
    Overlap({CollisionShape::Box(halfSize * 2.0f), center, rotation}, mask, found);
    return found;
}

bool Physics::CheckSphere(const glm::vec3& center, float radius, std::uint32_t mask) {
    return !OverlappingIds({CollisionShape::Sphere(radius), center, unturned}, mask).empty();
}

} // namespace engine
