#pragma once
#include "engine/physics/Collider.h"
#include "engine/physics/PhysicsBody.h"
#include "game/combat/core/units/InGameObject.h"
#include "game/content/rows/ProjectileData.h"

#include <algorithm>
#include <memory>
#include <string_view>
#include <vector>

namespace game {

class AttackableUnit;
class ProjectileScript;
class Spell;
struct CastInfo;
struct ProjectileColliderData;

/// Anything that a spell launches: a bullet, a bomb, a circling shield, a burning patch. Its script steers it, and it
/// reports what it touches to its spell, which decides what that does.
///
/// The spawner makes it from the template "Bodies/SpellProjectile", then `Spell::SpawnProjectile` hands it the cast.
/// Once dead it no longer moves, but stays in the battle until its spell removes it.
class SpellProjectile : public InGameObject {
public:
    REFLECT_DERIVED(SpellProjectile, InGameObject, rigBody, sphereCollider, boxCollider)

    ProjectileData Data; // its own copy; compare rows by `ProjectileID`
    float Speed = 0;     // units a second
    float TurnRate = 0;  // of `RotateTo`

    std::shared_ptr<Spell> OriginSpell; // none: it flies and expires without reporting
    std::shared_ptr<game::CastInfo> CastInfo;
    engine::Ref<AttackableUnit> Target;
    glm::vec3 TargetPosition{0};
    glm::vec3 StartPosition{0};
    glm::vec3 StartDirection{0}; // turned by bounces

    bool AllowHitSameTarget = false;
    bool AllowBounce = false;
    bool AllowPierceWall = false;
    std::vector<engine::Ref<InGameObject>> CollidedObjects; // the units that it has hit
    int UnitHitCount = 0;
    int WallThroughTime = 0;
    int BounceTime = 0;
    int RicochetTime = 0;

    void LoadData(const ProjectileData& row);
    /// A solid collider reports contacts with their normal, which bounces need; a trigger passes through.
    void CreateProjectileCollider(const ProjectileColliderData& shape, bool useTrigger);
    /// The script of that name; without a name the fly type's own, if it has one. Scripts read the launch values as
    /// they are made, so set those first.
    void LoadProjectileScript(std::string_view scriptName, SpellProjectileFlyType flyType);
    game::ProjectileScript* ProjectileScript() const { return script.get(); }

    /// Seconds, or `ProjectileData::livesForever`.
    float LifeTime() const { return lifeTime; }
    void SetLifeTime(float seconds) { lifeTime = currentLifeTime = seconds; }
    float CurrentLifeTime() const { return currentLifeTime; }
    /// Lets it live for at least so many seconds from now.
    void ProlongLife(float seconds) { currentLifeTime = std::max(currentLifeTime, seconds); }
    bool LivesForever() const { return lifeTime == ProjectileData::livesForever; }
    bool IsAlive() const { return !died && (currentLifeTime > 0 || LivesForever()); }
    void SetDie();
    bool HasCollidedWith(const InGameObject& object) const;

    void SetModel(const engine::SceneObject* model) override;
    using InGameObject::MoveDirection;
    /// One frame's step at its own speed.
    void MoveDirection(const glm::vec3& direction, bool force = false) override;
    using InGameObject::RotateTo;
    void RotateTo(const glm::vec3& angles, bool force = false) override;
    /// Skips what lies between. After `SetPosition` it still hits everything on the way.
    void TeleportTo(const glm::vec3& position) override;

    void Init(const glm::vec3& position, const glm::quat& rotation) override;
    void OnUpdate(float deltaTime) override;
    void OnFixedUpdate(float stepTime) override;
    void OnRemoved(bool atOnce) override;
    void Release(bool shouldDestroy) override;

    void TriggerEnterWith(CollisionDetector& other) override;
    void TriggerStayWith(CollisionDetector& other) override;
    void TriggerExitWith(CollisionDetector& other) override;
    void CollisionEnterWith(CollisionDetector& other, const engine::Contact& contact) override;
    void CollisionStayWith(CollisionDetector& other, const engine::Contact& contact) override;
    void CollisionExitWith(CollisionDetector& other, const engine::Contact& contact) override;

private:
    /// The template carries both colliders, and a launch switches on the one that it needs.
    void SwitchColliders(ProjectileColliderType type);

    engine::Ref<engine::PhysicsBody> rigBody;
    engine::Ref<engine::SphereCollider> sphereCollider;
    engine::Ref<engine::BoxCollider> boxCollider;

    std::shared_ptr<game::ProjectileScript> script;
    float lifeTime = ProjectileData::livesForever;
    float currentLifeTime = 0;
    bool died = false;
    bool isLeaving = false; // its return to the pool is under way
};

} // namespace game
