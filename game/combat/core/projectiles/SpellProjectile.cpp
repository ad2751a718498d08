#include "game/combat/core/projectiles/SpellProjectile.h"

#include "engine/physics/Layers.h"
#include "game/combat/core/projectiles/ProjectileScript.h"
#include "game/combat/core/records/ProjectileRecords.h"
#include "game/combat/core/spells/Spell.h"
#include "game/content/helpers/ArrayDataHelper.h"
#include "game/core/GameHelper.h"

#include <algorithm>

namespace game {

void SpellProjectile::LoadData(const ProjectileData& row) {
    Data = row;
    SetObjectLayer(engine::Layers::Find("Projectile"));
    CreateProjectileCollider(GetProjectileColliderData(row), !row.CanBounce || row.CanPierceWall);
}

void SpellProjectile::CreateProjectileCollider(const ProjectileColliderData& shape, bool useTrigger) {
    SwitchColliders(shape.ColliderType);
    if (shape.ColliderType == ProjectileColliderType::None) return;

    engine::Collider* collider = nullptr;
    if (shape.ColliderType == ProjectileColliderType::Box) {
        boxCollider->SetSize(ArrayDataHelper::GetVector3(shape.BoxSize));
        collider = &*boxCollider;
    } else {
        sphereCollider->SetRadius(shape.SphereRadius);
        collider = &*sphereCollider;
    }
    collider->SetCenter(ArrayDataHelper::GetVector3(shape.CenterOffset));
    collider->SetTrigger(useTrigger);
}

void SpellProjectile::SwitchColliders(ProjectileColliderType type) {
    if (sphereCollider) sphereCollider->SetEnabled(type == ProjectileColliderType::Sphere);
    if (boxCollider) boxCollider->SetEnabled(type == ProjectileColliderType::Box);
}

void SpellProjectile::LoadProjectileScript(std::string_view scriptName, SpellProjectileFlyType flyType) {
    const bool hasName = scriptName.find_first_not_of(" \t\r\n") != std::string_view::npos;
    auto made = hasName ? ProjectileCreator::CreateProjectileScript(scriptName, *this)
                        : ProjectileCreator::CreateDefaultScript(flyType, *this);
    if (made) script = std::move(made);
}

void SpellProjectile::SetModel(const engine::SceneObject* model) {
    InGameObject::SetModel(model);
    if (CurrentModel())
        CurrentModel()->GetTransform().SetLocalPosition(ArrayDataHelper::GetVector3(Data.PositionOffset));
}

bool SpellProjectile::HasCollidedWith(const InGameObject& object) const {
    return std::ranges::any_of(CollidedObjects, [&](const auto& hit) { return hit == &object; });
}

// ---- Moving

void SpellProjectile::MoveDirection(const glm::vec3& direction, bool force) {
    InGameObject::MoveDirection(direction, Speed, force);
}

void SpellProjectile::RotateTo(const glm::vec3& angles, bool force) {
    InGameObject::RotateTo(angles, TurnRate, force);
}

void SpellProjectile::TeleportTo(const glm::vec3& position) {
    InGameObject::TeleportTo(position);
    rigBody->FlyFromHere();
}

// ---- Life. A report may send the projectile back to its pool, so whoever is called is kept for the call.

void SpellProjectile::Init(const glm::vec3& position, const glm::quat& rotation) {
    InGameObject::Init(position, rotation);
    died = isLeaving = false;
    rigBody->FlyFromHere();
}

void SpellProjectile::OnUpdate(float deltaTime) {
    if (died) return;
    if (const auto steering = script) steering->OnUpdate(deltaTime);
    if (died || LivesForever()) return; // it must not arrive a second time

    const engine::Ref<SpellProjectile> thisFlight = this;
    const auto spell = OriginSpell;
    currentLifeTime -= deltaTime;
    if (spell) spell->OnSpellProjectileMove(*this);
    if (!thisFlight || currentLifeTime >= 0) return;

    if (spell) spell->OnSpellProjectileReachedDestination(false, *this);
    if (thisFlight) SetDie();
}

void SpellProjectile::OnFixedUpdate(float stepTime) {
    if (const auto steering = script) steering->OnFixedUpdate(stepTime);
}

void SpellProjectile::SetDie() {
    died = true;
    if (const auto steering = script) steering->OnProjectileSetDie();
}

void SpellProjectile::OnRemoved(bool atOnce) {
    if (atOnce) return InGameObject::OnRemoved(true);
    if (Released || std::exchange(isLeaving, true)) return;
    GameHelper::DelayAction(*this, Data.DelayDeadTime, [this] { PoolRelease(); }, true);
}

void SpellProjectile::Release(bool shouldDestroy) {
    InGameObject::Release(shouldDestroy);
    if (shouldDestroy) return;

    static const ProjectileData noRow;
    Data = noRow; // a copy leaves the memory of its lists for the next launch
    OriginSpell = nullptr;
    CastInfo = nullptr;
    Target = nullptr;
    script = nullptr;
    TargetPosition = StartPosition = StartDirection = {};
    AllowHitSameTarget = false;
    CollidedObjects.clear();
    UnitHitCount = WallThroughTime = BounceTime = 0;
    lifeTime = ProjectileData::livesForever;
    currentLifeTime = 0;
    died = true;
    ManualPoolRelease = false;
    SwitchColliders(ProjectileColliderType::None);
}

// ---- Reports

void SpellProjectile::TriggerEnterWith(CollisionDetector& other) {
    if (const auto spell = OriginSpell) spell->OnSpellProjectileTriggerHit(other, *this);
}

void SpellProjectile::TriggerStayWith(CollisionDetector& other) {
    if (const auto spell = OriginSpell) spell->OnSpellProjectileTriggerHitStay(other, *this);
}

void SpellProjectile::TriggerExitWith(CollisionDetector& other) {
    if (const auto spell = OriginSpell) spell->OnSpellProjectileTriggerHitExit(other, *this);
}

void SpellProjectile::CollisionEnterWith(CollisionDetector& other, const engine::Contact& contact) {
    if (const auto spell = OriginSpell) spell->OnSpellProjectileCollideHit(other, contact, *this);
}

void SpellProjectile::CollisionStayWith(CollisionDetector& other, const engine::Contact& contact) {
    if (const auto spell = OriginSpell) spell->OnSpellProjectileCollideHitStay(other, contact, *this);
}

void SpellProjectile::CollisionExitWith(CollisionDetector& other, const engine::Contact& contact) {
    if (const auto spell = OriginSpell) spell->OnSpellProjectileCollideHitExit(other, contact, *this);
}

} // namespace game
