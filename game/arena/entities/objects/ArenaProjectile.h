#pragma once
#include "game/arena/entities/ArenaEntity.h"

namespace arena {

class ScriptableBaseProjectileData;

struct ProjectileSyncData : BaseArenaEntitySyncData {
    std::string projectileDataId;
    engine::Ref<ArenaEntity> source;
    REFLECT_DERIVED(ProjectileSyncData, BaseArenaEntitySyncData, projectileDataId, source)
};

struct LaunchOptions {
    int lifeTime = -1; // milliseconds; -1 for the kinds that don't age
    int speed = 0;     // thousandths of a unit a second
};

/// Whatever an ability throws, shoots or plants. It ages and shows its model; what a hit does is up to the ability.
/// This plain kind stands still and ends without `onDie`.
///
///     auto* knife = SpawnProjectile(data.knifeId, position, rotation); // in a spell
///     if (!knife) return;
///     knife->onHit.Add(this, &BuckSkill3::OnKnifeHit);
///     knife->Launch({.lifeTime = data.knifeLifetime, .speed = data.knifeSpeed});
class ArenaProjectile : public ArenaEntity {
public:
    using HitEvent = engine::Event<ArenaEntity&, ArenaProjectile&>;

    REFLECT_DERIVED(ArenaProjectile, ArenaEntity)

    engine::Event<ArenaProjectile&> onDie; // at most once
    // Contacts with any entity, on the server. Once the projectile is flagged for removal it hits nobody.
    HitEvent onHit;
    HitEvent onHitStay; // needs a `ColliderDetectorWithStay`
    HitEvent onHitExit;

    /// Null on a client until the server's record has come.
    const ScriptableBaseProjectileData* ProjectileData() const { return projectileData; }
    ArenaEntity* Source() const { return source.Get(); }
    int CurrentSpeed() const { return currentSpeed; }
    int CurrentLifeTime() const { return currentLifeTime; }

    virtual void LoadProjectileData(const ScriptableBaseProjectileData& data);
    void Initialize(const glm::vec3& position, const glm::quat& rotation) override;
    void SetCurrentLifeTime(int lifeTime) { currentLifeTime = lifeTime; }
    void SetCurrentSpeed(int speed) { currentSpeed = speed; }
    void SetSource(ArenaEntity* entity);
    /// Initialises it where it was created, hands it to the match and activates it.
    void Launch(LaunchOptions options);

    void Refresh(float delta) override;

protected:
    virtual void LoadAdditionalData(AdditionalData entries) {}
    virtual void InitializeGraphic();
    engine::Task<> DoLoadGraphic(std::string modelPath, std::string animatorPath, int skinId,
                                 glm::vec3 graphicPositionOffset, glm::quat graphicRotationOffset) override;
    engine::Task<engine::Ref<engine::SceneObject>> GetGraphicObject(std::string modelPath, int skinId) override;

    void ServerSyncData(engine::ConnectionId connection) override;
    ProjectileSyncData CreateProjectileSyncData() const;
    /// A receiver calls `ApplySyncEntityData` first.
    virtual void ApplySyncProjectileData(const ProjectileSyncData& data);

    /// Counts the lifetime down, and tells whether any is left.
    bool Age(float delta);
    /// One frame's step along its facing.
    void FlyAhead();
    void RaiseDie();

    void OnDetectTriggerEnter(engine::Collider& other, ColliderDetector& detector) override;
    void OnDetectTriggerStay(engine::Collider& other, ColliderDetector& detector) override;
    void OnDetectTriggerExit(engine::Collider& other, ColliderDetector& detector) override;

    const ScriptableBaseProjectileData* projectileData = nullptr;

private:
    void ReportHit(const HitEvent& event, const engine::Collider& other);
    void ReceiveProjectileData(std::optional<ProjectileSyncData> data);
    void DoSetSource(engine::Ref<ArenaEntity> entity) { source = entity; }

    int currentSpeed = 0;
    int currentLifeTime = 0;
    engine::Ref<ArenaEntity> source;
    bool hasDied = false;
    std::optional<std::string> requestedModel;

    engine::ToOne<&ArenaProjectile::ReceiveProjectileData> TargetRpcSyncProjectileData{this};
    engine::ToObservers<&ArenaProjectile::DoSetSource> ClientRpcSetSource{this};
};

/// Flies straight ahead, and raises `onDie` when its time is up or its ability removes it.
class BaseWeaponBullet : public ArenaProjectile {
public:
    REFLECT_DERIVED(BaseWeaponBullet, ArenaProjectile)

    bool CanMove() const override { return true; }
    bool CanRotate() const override { return true; }
    void Refresh(float delta) override;
    void SetRemoved() override;
};

/// Stays until its ability removes it. It sees into bushes, and in a bush shows only to those who can see it.
class ArthurTrap : public ArenaProjectile {
public:
    REFLECT_DERIVED(ArthurTrap, ArenaProjectile)

    float SightRange() const { return sightRange; }
    /// In units.
    void SetBushVision(float range);

    void Refresh(float delta) override {}
    void ShowBushGraphic(bool canSeeThrough) override;
    void HideBushGraphic() override;

protected:
    void ServerSyncData(engine::ConnectionId connection) override;
    void InitGraphic(engine::SceneObject& newModel) override;

private:
    void ShowModel(bool isShown);

    float sightRange = 0;
    bool isModelShown = true;

    engine::ToOne<&ArthurTrap::SetBushVision> TargetRpcSyncSightRange{this};
};

/// Neither ages nor moves by itself: Jack's first skill steers it.
class JackSkill1Head : public ArenaProjectile {
public:
    REFLECT_DERIVED(JackSkill1Head, ArenaProjectile)

    void Refresh(float delta) override {}
};

} // namespace arena
