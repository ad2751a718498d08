// Circles, cones and rectangles, and the units in them.
#include "game/combat/core/spells/Spell.h"
#include "engine/core/Maths.h"
#include "engine/core/Rotation.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "game/combat/core/records/CastInfo.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/combat/core/units/CollisionDetector.h"
#include "game/content/AttackType.h"
#include "game/core/GameHelper.h"

#include <algorithm>
#include <fmt/format.h>
#include <glm/geometric.hpp>
#include <stdexcept>

namespace game {
namespace {

using AreaHits = std::vector<engine::PhysicsHit>;

constexpr glm::vec3 areaUp{0, 1, 0};
constexpr float areaSweep = 50;        // metres that a shape is swept up or down to find who stands in its footprint
constexpr float coneEdgeSlack = 1e-3f; // degrees; rounding must not drop a unit that stands on the edge

std::uint32_t DetectorLayer() {
    return 1u << engine::Layers::Find(GameHelper::COLLIDER_DETECTOR_MASK_NAME);
}

const glm::vec3& PositionOf(const engine::PhysicsHit& hit) {
    return hit.collider->GetTransform().Position();
}

AreaHits GetAoeCircleHit(const glm::vec3& center, float radius) {
    return engine::Physics::SphereCast(center, radius, -areaUp, areaSweep, DetectorLayer());
}

AreaHits GetAoeConeHit(const glm::vec3& center, float radius, float halfAngle, const glm::vec3& direction) {
    AreaHits hits = GetAoeCircleHit(center, radius);
    std::erase_if(hits, [&](const engine::PhysicsHit& hit) {
        return engine::Rotation::Between(PositionOf(hit) - center, direction) > halfAngle + coneEdgeSlack;
    });
    return hits;
}

AreaHits GetAoeRectHit(const glm::vec3& center, const glm::vec3& halfSize, const glm::quat& rotation) {
    return engine::Physics::BoxCast(center, halfSize, rotation, areaUp, areaSweep, DetectorLayer());
}

AreaHits GetAoeHit(const SpellData& row, const glm::vec3& center, const glm::vec3& direction, float radius) {
    switch (row.AoeType) {
    case SpellAoeType::AoeCircle: return GetAoeCircleHit(center, radius);
    case SpellAoeType::AoeCone: return GetAoeConeHit(center, radius, row.AoeConeAngle / 2, direction);
    case SpellAoeType::AoeRect:
        return GetAoeRectHit(center, row.AoeRectSizes / 2.0f, engine::Rotation::Towards(direction));
    case SpellAoeType::None: break;
    }
    throw std::invalid_argument(fmt::format("Aoe type {} not implemented", engine::EnumName(row.AoeType)));
}

} // namespace

Spell::Units Spell::GetAttackableUnits(std::span<const engine::PhysicsHit> hits) {
    Units units;
    for (const engine::PhysicsHit& hit : hits) {
        const auto* detector = hit.collider->GetComponent<CollisionDetector>();
        if (AttackableUnit* unit = detector ? UnitBehind(*detector) : nullptr) units.emplace_back(unit);
    }
    return units;
}

AttackableUnit* Spell::UnitBehind(const CollisionDetector& detector) {
    return dynamic_cast<AttackableUnit*>(detector.ColliderCallback());
}

void Spell::ApplyAoe(const glm::vec3& position, const glm::vec3& direction,
                     const std::function<void(const Units&)>& apply) {
    const glm::vec3 center = position + OffsetAlong(direction, SpellData.AoeOffset);
    AreaHits hits = GetAoeHit(SpellData, center, direction, GetSpellAoeCircleRadius());

    // A melee attack's lightning starts from the first unit that it hits, which should be the nearest.
    const bool isNormalAttack = SpellData.SpellSlotType == SpellSlotType::NormalAttackSlot;
    if (HasElectroEffect && isNormalAttack && OwnerAttacksAs(AttackType::Melee)) {
        std::ranges::stable_sort(hits, {}, [&](const auto& hit) { return glm::distance(PositionOf(hit), position); });
    }
    if (apply) apply(GetAttackableUnits(hits));
}

glm::vec3 Spell::OffsetAlong(const glm::vec3& direction, const glm::vec3& offset) {
    return glm::cross(direction, areaUp) * offset.x + areaUp * offset.y + engine::Normalized(direction) * offset.z;
}

void Spell::ApplyAoeEffect(const std::shared_ptr<CastInfo>& cast, const Units& targets, SpellProjectile* projectile,
                           ApplyEffectType phase) {
    IsAoeMiss = true;
    bool hasHit = false;
    for (const auto& unit : targets) {
        if (!unit || !ValidateTarget(unit.Get())) continue;
        ApplyEffect(cast, *unit, projectile, GetListEffectBuffByPhase(cast->AffectBuffs, *this, phase));
        IsAoeMiss = false;
        hasHit = true;
    }

    if (hasHit) {
        HitStack.Hit(true);
        HitEffect.Hit(targets);
    } else if (HitStack.IsMaxStack()) {
        HitStack.HitMaxStack();
        HitStack.Count = 0;
    }
}

void Spell::HitArea(const glm::vec3& position, const glm::vec3& direction, std::shared_ptr<CastInfo> cast,
                    SpellProjectile* projectile, ApplyEffectType phase) {
    if (!cast || !Has(SpellData.ApplyEffectType, ApplyEffectType::OnAOE)) return;
    ApplyAoe(position, direction,
             [&](const Units& targets) { ApplyAoeEffect(cast, targets, projectile, phase | ApplyEffectType::OnAOE); });
}

void Spell::PlayAoeEffects(const VfxPlace& place, InGameObject* soundOn) {
    PlayVfxs(AoeVfxIds, place);
    PlaySfx(SpellData.AoeSfxID, place.position, soundOn);
}

} // namespace game
