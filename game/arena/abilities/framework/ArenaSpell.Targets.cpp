// Whom a spell finds and may affect, and where it may put its owner.
#include "game/arena/abilities/framework/ArenaSpell.h"

#include "engine/core/Rotation.h"
#include "engine/physics/Physics.h"
#include "game/arena/entities/body/ColliderDetector.h"
#include "game/arena/entities/components/BushVisionHandler.h"
#include "game/arena/session/core/GameController.h"
#include "game/arena/world/props/IStaticMapProp.h"

using engine::Collider;
using engine::Physics;

namespace arena {
namespace {

// Keeps the order of the colliders and drops those that belong to no entity. An entity is listed
// once for each found collider that leads to it.
std::vector<ArenaEntity*> EntitiesOf(const std::vector<Collider*>& colliders) {
    std::vector<ArenaEntity*> entities;
    for (const Collider* collider : colliders) {
        if (ArenaEntity* entity = ColliderDetector::EntityOf(*collider)) entities.push_back(entity);
    }
    return entities;
}

// Saves the square root; whoever compares it with a range must square that too.
float SquaredDistance(const ArenaEntity& a, const ArenaEntity& b) {
    const glm::vec3 way = a.Position() - b.Position();
    return glm::dot(way, way);
}

/// The blocker on which nobody can stand at this point, if there is one.
const Collider* BlockerUnder(const glm::vec3& point) {
    constexpr float aboveAll = 30, rayLength = 40; // units
    const std::uint32_t blockers = engine::Layers::Mask({Const::HARD_BLOCK_LAYER, Const::SOFT_BLOCK_LAYER});
    // The ray runs from height 30 down to -10, so the point's own height plays no part. Only the
    // first blocker met is judged: a walkable prop on top hides what lies below it, and a blocker
    // that is no prop can't be stood on.
    const auto hit = Physics::Raycast({point.x, aboveAll, point.z}, {0, -1, 0}, rayLength, blockers);
    if (!hit) return nullptr;
    const auto* prop = hit->collider->GetComponent<IStaticMapProp>();
    return prop && prop->Walkable() ? nullptr : hit->collider;
}

} // namespace

glm::vec3 GetProjectileOffsetPosition(const glm::vec3& direction, const glm::vec3& offset) {
    constexpr glm::vec3 up{0, 1, 0};
    // For direction (0, 0, 1) and offset (1, 2, 3) this gives (-1, 2, 3). At half that direction's
    // length it gives (-0.5, 2, 3), as only the part ahead is normalised.
    return offset.x * glm::cross(direction, up) + offset.y * up + offset.z * Normalized(direction);
}

float FanAngle(float opening, int index, int count) {
    // The index runs from 0 to count - 1, and count must not be 0. A single ray over 30 degrees
    // lies at -15, not in the middle.
    return opening * static_cast<float>(index) / static_cast<float>(count) - opening * 0.5f;
}

bool HasDied(ArenaEntity& entity) {
    const IArenaAttackableEntity* attackable = entity.AsAttackable();
    return attackable && attackable->IsDead();
}

bool IsStaticMapProp(const ArenaEntity& entity) {
    return dynamic_cast<const IStaticMapProp*>(&entity) != nullptr;
}

bool LetsBulletsThrough(const ArenaEntity& entity) {
    const auto* prop = dynamic_cast<const IStaticMapProp*>(&entity);
    return prop && !prop->PreventBulletGoThrough();
}

// Areas

AArenaSpell::Entities AArenaSpell::OverlapsSphere(const glm::vec3& position, float radius) {
    return EntitiesOf(Physics::OverlapSphere(position, radius));
}

AArenaSpell::Entities AArenaSpell::OverlapsRect(const glm::vec3& position, const glm::vec3& direction,
                                                const glm::vec3& aoeSize) {
    // The query takes half sizes: an area of (4, 2, 10) reaches 2, 1 and 5 units each way from the
    // centre.
    return EntitiesOf(Physics::OverlapBox(position, aoeSize / 2.0f, engine::Rotation::Towards(direction)));
}

AArenaSpell::Entities AArenaSpell::OverlapsCone(const glm::vec3& position, float radius, const glm::vec3& direction,
                                                float angle) {
    std::vector<Collider*> colliders = Physics::OverlapSphere(position, radius);
    std::erase_if(colliders, [&](const Collider* collider) {
        // Measured to the collider's position, not to its edge. A wide body whose position lies
        // outside the angle is dropped even if it reaches into the cone.
        return engine::Rotation::Between(collider->GetTransform().Position() - position, direction) > angle;
    });
    return EntitiesOf(colliders);
}

AArenaSpell::Entities AArenaSpell::ValidTargets(Entities found) const {
    // The call is virtual, so a spell's own ValidateTarget also filters its areas.
    std::erase_if(found, [&](ArenaEntity* entity) { return !ValidateTarget(entity); });
    return found;
}

// Targets

ArenaEntity* AArenaSpell::FindNearestEntity() const {
    const Entities seen =
        AGameController::Instance()->FilterEntity([&](ArenaEntity& entity) { return CheckFindTarget(entity); });
    // Units are tried first, whatever the distances: a unit 6 units away wins over a soft prop at
    // 2. Between equals the one listed first stays.
    for (EntityTag wanted : {EntityTag::Unit, EntityTag::SoftProp}) {
        ArenaEntity* nearest = nullptr;
        for (ArenaEntity* entity : seen) {
            if (entity->Tag() != wanted) continue;
            if (!nearest || SquaredDistance(*entity, *spellOwner) < SquaredDistance(*nearest, *spellOwner))
                nearest = entity;
        }
        if (nearest) return nearest;
    }
    return nullptr;
}

bool AArenaSpell::CheckFindTarget(ArenaEntity& entity) const {
    const float sight = spellOwner->GetSightRange();
    if (entity.IsRemoved() || SquaredDistance(entity, *spellOwner) > sight * sight) return false;
    // An entity without a bush handler counts as visible.
    if (entity.BushVision() && !entity.BushVision()->CanBeSeen(*spellOwner)) return false;
    return FindTargetValidate(&entity);
}

bool AArenaSpell::ValidateTarget(ArenaEntity* entity) const {
    // The qualified name bypasses overrides of FindTargetValidate. A spell that narrows what it
    // aims at does not thereby narrow what it may affect.
    return entity && (IsStaticMapProp(*entity) || AArenaSpell::FindTargetValidate(entity));
}

bool AArenaSpell::FindTargetValidate(ArenaEntity* entity) const {
    if (!entity || entity->IsRemoved() || !entity->CanBeTargeted() || HasDied(*entity)) return false;
    // The team is tested apart because ValidateTeam would take an entity without one for an enemy
    // of an owner that has one.
    return entity->Team() != ArenaTeam::Undefined && ValidateTeam(*entity);
}

bool AArenaSpell::ValidateTeam(const ArenaEntity& unit) const {
    const auto accepts = [&](ArenaTargetFilter flag) {
        return (static_cast<int>(spellData->targetFilter) & static_cast<int>(flag)) != 0;
    };
    const bool isOwner = &unit == spellOwner.Get();
    // Members of Free are no allies, so they count as enemies of each other. In another team the
    // owner is also its own ally and passes the Ally flag without Self; in Free only Self accepts
    // it.
    const bool isAlly = unit.Team() == spellOwner->Team() && unit.Team() != ArenaTeam::Free;
    return (accepts(ArenaTargetFilter::Enemy) && !isAlly && !isOwner) ||
           (accepts(ArenaTargetFilter::Self) && isOwner) || (accepts(ArenaTargetFilter::Ally) && isAlly);
}

// Places

glm::vec3 AArenaSpell::ValidatePosition(const glm::vec3& from, glm::vec3 to, float characterRadius) {
    const glm::vec3 way = Normalized(to - from);
    float lengthLeft = glm::distance(from, to);
    // Each round pulls the point back in front of the blocker under it. Going from 0 to 10 with
    // radius 1 and a blocker from 4 to 12, the point moves to 3 and 3 units are left; if that spot
    // is free, it is the answer. A blocker that starts at 0.5 would put the point at -0.5, behind
    // the start, so the length runs out and the start is returned.
    while (lengthLeft > 0) {
        const Collider* blocker = BlockerUnder(to);
        if (!blocker) return to;
        const auto entry = Physics::RaycastAt(*blocker, from, way, glm::distance(from, to));
        // BlockerUnder looks from above, while this ray runs along the way itself. It can pass
        // over or under the blocker, and then the point is kept.
        if (!entry) return to;
        const glm::vec3 before = entry->point - way * characterRadius;
        if (Normalized(before - to) == glm::vec3(0))
            return to; // without a radius the point stays on the blocker's face
        lengthLeft -= glm::distance(to, before);
        to = before;
    }
    return from;
}

} // namespace arena
