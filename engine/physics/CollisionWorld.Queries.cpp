#include "engine/physics/CollisionWorld.Near.h"
#include "engine/physics/Separation.h"
#include "engine/physics/Sweep.h"

#include <algorithm>

namespace engine {
namespace {

constexpr float longestWay = 1e6f; // queries "without limit" must not turn their bounds into infinities

BoundingBox AlongWay(BoundingBox start, glm::vec3 direction, float length) {
    start.Stretch(direction * std::min(length, longestWay));
    return start;
}

void SortByDistance(std::vector<CastHit>& hits) {
    std::sort(hits.begin(), hits.end(), [](const CastHit& a, const CastHit& b) {
        return a.distance != b.distance ? a.distance < b.distance : a.collider.slot < b.collider.slot;
    });
}

} // namespace

std::optional<CastHit> CollisionWorld::CastRay(glm::vec3 origin, glm::vec3 direction, float length,
                                               std::uint32_t mask) const {
    std::optional<CastHit> nearest;
    ForEachNear(AlongWay({origin, origin}, direction, length), mask, [&](std::uint32_t i) {
        auto impact = engine::CastRay(origin, direction, nearest ? nearest->distance : length, slots[i].shape);
        if (!impact || (nearest && impact->distance >= nearest->distance)) return;
        nearest = CastHit{IdOf(i), impact->distance, impact->normal};
    });
    return nearest;
}

std::optional<CastHit> CollisionWorld::CastRayAt(ColliderId id, glm::vec3 origin, glm::vec3 direction,
                                                 float length) const {
    const Slot* slot = Find(id);
    if (!slot) return std::nullopt;
    auto impact = engine::CastRay(origin, direction, length, slot->shape);
    if (!impact) return std::nullopt;
    return CastHit{id, impact->distance, impact->normal};
}

void CollisionWorld::CastRay(glm::vec3 origin, glm::vec3 direction, float length, std::uint32_t mask,
                             std::vector<CastHit>& hits) const {
    hits.clear();
    ForEachNear(AlongWay({origin, origin}, direction, length), mask, [&](std::uint32_t i) {
        auto impact = engine::CastRay(origin, direction, length, slots[i].shape);
        if (impact) hits.push_back({IdOf(i), impact->distance, impact->normal});
    });
    SortByDistance(hits);
}

void CollisionWorld::Sweep(const PlacedShape& shape, glm::vec3 direction, float length, std::uint32_t mask,
                           std::vector<CastHit>& hits) const {
    hits.clear();
    ForEachNear(AlongWay(shape.Bounds(), direction, length), mask, [&](std::uint32_t i) {
        auto impact = engine::Sweep(shape, direction, length, slots[i].shape);
        if (impact) hits.push_back({IdOf(i), impact->distance, impact->normal});
    });
    SortByDistance(hits);
}

void CollisionWorld::Overlap(const PlacedShape& shape, std::uint32_t mask, std::vector<ColliderId>& found) const {
    found.clear();
    ForEachNear(shape.Bounds(), mask, [&](std::uint32_t i) {
        if (FindSeparation(shape, slots[i].shape).distance <= 0) found.push_back(IdOf(i));
    });
}

} // namespace engine
