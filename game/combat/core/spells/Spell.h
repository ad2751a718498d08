#pragma once
#include "engine/core/Task.h"
#include "engine/core/Watched.h"
#include "game/combat/core/spells/HitStack.h"
#include "game/combat/core/spells/ISpellScript.h"
#include "game/combat/core/spells/SpellState.h"
#include "game/content/AttackType.h"
#include "game/content/rows/ProjectileData.h"
#include "game/content/rows/SpellData.h"

#include <functional>
#include <glm/gtc/quaternion.hpp>
#include <memory>
#include <optional>
#include <set>
#include <span>
#include <string_view>

namespace engine {
struct PhysicsHit;
}

namespace game {

class AttackableUnit;
class BaseEquipment;
class IObstacle;
class InGameObject;
struct BaseIndicatorConfig;
struct BuffAddData;
struct CastInfo;
struct DashParameter;
struct SpellActionParameter;
struct SpellDamageActionCallbackParameters;

/// Where an effect plays and what it may hang on; the effect's row chooses among the three.
struct VfxPlace {
    glm::vec3 position{0};
    glm::quat rotation{1, 0, 0, 0};
    AttackableUnit* from = nullptr; // none: the spell's owner
    SpellProjectile* projectile = nullptr;
    InGameObject* attachTo = nullptr;
};

/// One projectile for `Spell::SpawnProjectile`. What is left out comes from the row or from the cast.
struct ProjectileLaunch {
    ProjectileData row{};
    glm::vec3 position{0};
    glm::vec3 direction{0};
    float yaw = 0;                        // degrees, of the object as it is created
    std::optional<glm::quat> facing{};    // none: along the cast's direction
    std::shared_ptr<CastInfo> castInfo{}; // none: the spell's latest, once the model has loaded
    std::optional<engine::Ref<AttackableUnit>> target{};
    std::optional<glm::vec3> targetPosition{};
    std::optional<SpellProjectileFlyType> flyType{};
    int ricochets = 0;
    bool playsLaunchEffects = true;
};

/// One ability of one unit, run as its row says. Scripts derive from it and override single steps.
///
///     Ready ─Execute─▶ Channeling ─▶ (WaitForCast) ─▶ Casting ─cast point─▶ (Dashing) ─▶ Cooldown or Reload ─▶ Ready
///
/// A row without a channel begins at `Casting`. At the cast point the spell dashes, launches projectiles and applies
/// its area and effects. All times are seconds of scaled game time.
///
/// Made by `SpellCreator` and shared: its unit, its projectiles and its tasks keep it. `Owner` is empty once the spell
/// was removed or the unit has returned to its pool, while projectiles may still report.
class Spell : public engine::Watched, public std::enable_shared_from_this<Spell> {
public:
    using Units = std::vector<engine::Ref<AttackableUnit>>;
    using Objects = std::span<const engine::Ref<InGameObject>>;
    using Ids = std::span<const int>;
    using DamageResults = std::span<const SpellDamageActionCallbackParameters>;
    using ProjectileTask = engine::Task<engine::Ref<SpellProjectile>>;

    Spell();
    ~Spell() override;

    // ---- What most scripts need. All else stands below, by subject.

protected:
    // Steps to override
    virtual void LoadAdditionalData(const game::SpellData& row) {}   // reads the script's labels
    virtual void StartCast();                                        // plays the animation up to the cast point
    virtual void OnSpellCast();                                      // the cast point: dash, projectiles, area, effects
    virtual void FinishCast();                                       // cools down or reloads
    virtual void OnSpellDamageActionCallback(DamageResults results); // what its hits have done
    virtual void ProjectileHitCharacter(AttackableUnit& unit, SpellProjectile& projectile);

public:
    virtual void OnUpdate(float deltaTime);     // every frame, whatever its state
    virtual void Interrupt();                   // ends whatever runs and restarts the whole cooldown
    virtual engine::Task<> LaunchProjectiles(); // one salvo, which goes on after the cast has ended
    virtual void OnSpellProjectileTriggerHit(CollisionDetector& detector, SpellProjectile& projectile); // anything
    virtual void OnSpellProjectileReachedDestination(bool isInterrupted, SpellProjectile& projectile);

    // Things to do
    virtual float GetSpellTotalDamage() const { return GetSpellPhysicDamage() + GetSpellMagicDamage(); }
    virtual void ApplyBuffs(Ids buffAddIds, AttackableUnit* owner, AttackableUnit* target);
    /// Hands the units in the row's shape, friend or foe, to `apply`. Throws when the row has no shape.
    virtual void ApplyAoe(const glm::vec3& position, const glm::vec3& direction,
                          const std::function<void(const Units&)>& apply);
    virtual void PlayVfx(int id, const VfxPlace& place);
    virtual void PlaySfx(int playId, const glm::vec3& position, InGameObject* attachTo = nullptr); // or `noSfx`

protected:
    ProjectileTask SpawnProjectile(ProjectileLaunch launch);           // with the owner's bonuses, and sets it flying
    void PlayOwnerAnimation(const std::string& name, float speed = 1); // in place of a flinch that is still due
    void CoolDownOrReload();                                           // ends a cast without `FinishCast`

public:
    // ---- Values

    engine::Ref<AttackableUnit> Owner;
    engine::Ref<BaseEquipment> Equipment;        // that grants it, if any
    game::SpellData SpellData;                   // its own copy
    SpellState State = SpellState::Ready;        // changed by `SwitchState`
    SpellStatus Status = SpellStatus::Activated; // changed by `SetStatus`
    game::HitStack HitStack{*this};
    game::HitEffect HitEffect{*this};
    std::vector<std::shared_ptr<ISpellScript>> SpellScripts;

    float CurrentCooldown = 0;   // what is left
    float CurrentActiveTime = 0; // since the channel or cast began, while telegraphs are due
    float CurrentCastTime = 0;
    float CurrentChannelTime = 0;
    float CurrentReloadTime = 0; // of the next batch of rounds
    int CurrentAmmo = 0;

    // As last calculated from the row and the owner's stats.
    float CalculatedCastTime = 0;
    float CalculatedCastCancelPoint = 0;
    float CalculatedReloadTime = 0;
    int CalculatedMaxAmmo = 0; // below 1: it needs no ammunition

    // Tell a monster's tree whether the latest cast hit anybody.
    bool IsAoeMiss = false;
    bool IsProjectileMiss = false;

    // What buffs change. The lists begin as the row's; buffs are ids of `SpellBuffAddDatas`.
    bool UseNormalAttackDamageLogic = false;
    float PhysicDamageBonusFlat = 0;
    float PhysicBonusDamagePercent = 0;
    std::vector<int> NormalAttackModifiers, CastBuffIds, ChannelBuffIds, HitBuffIds;
    std::vector<int> ChannelingVfxIds, CastingVfxIds, HitVfxIds, AoeVfxIds, DashVfxIds;
    std::vector<int> LaunchProjectileVfxIds, ProjectileVfxIds, ProjectileHitVfxIds;
    int ElectroAttackModifier = -1;
    int MeleeFuryAttackModifier = -1;
    bool HasElectroEffect = false, HasBurnEffect = false, HasIceEffect = false, HasToxicEffect = false;
    bool ProjectileCanBounce = false;
    bool ProjectileCanPierceWall = false;
    std::optional<int> MaxProjectileBounceTime; // in place of the projectile row's limits
    std::optional<int> MaxWallProjectilePierceTime;

    // ---- Life and status (Spell.cpp)

    /// Stands in for the constructor, in which overrides aren't reached and tasks can't begin. Leaves it disabled.
    /// The spells of equipment have no owner until it is worn.
    virtual void Construct(AttackableUnit* owner, const game::SpellData& row, BaseEquipment* equipment);
    virtual void SetOwner(AttackableUnit* owner);
    void SetEquipment(BaseEquipment* equipment);
    virtual void AddScript(std::shared_ptr<ISpellScript> script);
    virtual void RemoveScript(const ISpellScript& script);
    virtual void TakeUpgrade(std::span<const float> values) {}

    virtual void Active();
    virtual void Disable();
    /// Locked until everybody who has locked it has let go. The state of the run does both without naming a holder.
    void Lock(const void* holder = nullptr);
    void Unlock(const void* holder = nullptr);
    virtual void SetStatus(SpellStatus status);
    void LockActiveOtherOwnerSpell(bool shouldLock);

    virtual bool CanBeInteracted() const;
    virtual bool AbleToCast(const AttackableUnit* actor) const;
    virtual bool AbleToExecuteWhenStunned() const { return SpellData.CanExecuteWhenStunned; }

    // ---- The cycle (Spell.Cast.cpp)

    /// Aims a cast and takes the next step of the cycle. False when it is cooling down or has no target in range.
    /// `direction` lies on the ground and is as long as the stick's deflection; zero leaves the aim to the row.
    virtual bool Execute(AttackableUnit* target, const glm::vec3& direction);
    /// The step alone, with the latest aim.
    virtual void Execute();
    /// Clears the timers and fills the magazine.
    virtual void ResetSpell();
    virtual void SwitchState(SpellState state);
    void SetCurrentCooldown(float seconds);

    virtual float GetCoolDown() const;
    virtual float GetCastTime() const;
    virtual float GetAnimationCastCancelPoint() const;

    // ---- Aim (Spell.Aim.cpp)

    /// The record of the latest `Execute`; none before the first.
    const std::shared_ptr<CastInfo>& LatestCast() const { return castInfo; }
    virtual float GetCastRange() const { return SpellData.CastRange; }
    virtual glm::vec3 GetActorPosition() const;
    virtual glm::vec3 GetCastPosition(const CastInfo& cast) const;
    virtual glm::vec3 GetCastDirection(const CastInfo& cast) const;
    virtual std::shared_ptr<BaseIndicatorConfig> GetSpellIndicatorConfig() const;
    virtual bool ValidateTarget(const AttackableUnit* unit) const;
    virtual AttackableUnit* FindNearestTarget(const glm::vec3& position, float range, bool useRaycast,
                                              TargetFilter filter, Objects exceptions = {}) const;
    virtual AttackableUnit* FindNearestTarget(const glm::vec3& position, TargetFilter filter, float range,
                                              bool useRaycast, const glm::vec3& direction, float angle,
                                              Objects exceptions = {}) const;

    // ---- What it does to a unit (Spell.Effects.cpp)

    /// Damage, healing, buffs and the custom action, as the row's flags say; then the hit's effects and sound.
    virtual void ApplyEffect(const std::shared_ptr<CastInfo>& cast, AttackableUnit& target, SpellProjectile* projectile,
                             Ids buffs);
    virtual void ApplyEffectBunk(const std::shared_ptr<CastInfo>& cast, const Units& targets,
                                 SpellProjectile* projectile, Ids buffs) {}
    virtual void ApplyDamageEffect(SpellActionParameter& hit, Ids buffs = {});
    virtual void ApplyHealEffect(SpellActionParameter& hit, Ids buffs = {});
    virtual void ApplyBuffEffect(SpellActionParameter& hit, Ids buffs);
    virtual void ApplyCustomAction(SpellActionParameter& hit, const std::string& actionName);

    /// Each row says whether the owner, the target or both get its buff. Null rows are skipped.
    virtual void ApplyBuff(std::span<const BuffAddData* const> rows, AttackableUnit* owner, AttackableUnit* target);
    /// Grants it to the target, after the row's delay.
    virtual void ApplyBuff(const BuffAddData& row, AttackableUnit* from, AttackableUnit* target);
    virtual std::vector<int> GetAllBuffs(const game::SpellData& row) const;
    virtual std::vector<int> GetAllBuffs(const Spell& spell) const;
    /// Those of the ids that `spell` grants in the phase; an id comes once for each list that holds it.
    virtual std::vector<int> GetListEffectBuffByPhase(Ids buffs, const Spell& spell, ApplyEffectType phase) const;

    float GetSpellPhysicDamage() const;
    virtual float GetSpellMagicDamage() const { return 0; }
    virtual void AddPhysicDamageBonus(float value) { PhysicDamageBonusFlat += value; }
    virtual void AddPhysicBaseDamagePercent(float percent) { PhysicBonusDamagePercent += percent; }
    /// Switches an element: "toxic", "fire", "ice" or "electro".
    virtual void SetFlag(std::string_view name, bool value);

    virtual void PlayVfxs(Ids ids, const VfxPlace& place);

    bool HasHitVfx() const { return !HitVfxIds.empty(); }
    bool HasCastingVfx() const { return !CastingVfxIds.empty(); }
    bool HasChannelingVfx() const { return !ChannelingVfxIds.empty(); }
    bool HasAoeVfx() const { return !AoeVfxIds.empty(); }
    bool HasDashVfx() const { return !DashVfxIds.empty(); }
    bool HasProjectileHitVfx() const { return !ProjectileHitVfxIds.empty(); }
    bool HasLaunchVfxIds() const { return !LaunchProjectileVfxIds.empty(); }

    // ---- Areas (Spell.Areas.cpp)

    virtual void ApplyAoeEffect(const std::shared_ptr<CastInfo>& cast, const Units& targets,
                                SpellProjectile* projectile, ApplyEffectType phase);
    virtual float GetSpellAoeCircleRadius() const { return SpellData.AoeCircleRadius; }

    // ---- Projectiles (Spell.Projectiles.cpp)

    /// From the owner along the latest aim, turned by `recoil` degrees; none when the owner is dead.
    virtual ProjectileTask CreateProjectileAsync(ProjectileData row, float recoil, int ricochets);
    /// From any point, along the direction of any cast.
    virtual ProjectileTask CreateProjectileAsync(ProjectileData row, SpellProjectileFlyType flyType, glm::vec3 position,
                                                 std::shared_ptr<CastInfo> cast, int ricochets);
    void ApplyVfxForProjectile(SpellProjectile* projectile, Ids vfxIds);
    virtual bool CanSpellProjectileBounce(const SpellProjectile& projectile) const;
    virtual bool CanSpellProjectilePierceWall(const SpellProjectile& projectile) const;

    /// None when the detector belongs to something else.
    static AttackableUnit* UnitBehind(const CollisionDetector& detector);

    // What its projectiles report.
    virtual void OnSpellProjectileTriggerHitStay(CollisionDetector& detector, SpellProjectile& projectile) {}
    virtual void OnSpellProjectileTriggerHitExit(CollisionDetector& detector, SpellProjectile& projectile) {}
    virtual void OnSpellProjectileCollideHit(CollisionDetector& detector, const engine::Contact& contact,
                                             SpellProjectile& projectile);
    virtual void OnSpellProjectileCollideHitStay(CollisionDetector& detector, const engine::Contact& contact,
                                                 SpellProjectile& projectile) {}
    virtual void OnSpellProjectileCollideHitExit(CollisionDetector& detector, const engine::Contact& contact,
                                                 SpellProjectile& projectile) {}
    /// Every frame of a projectile whose life is limited.
    virtual void OnSpellProjectileMove(SpellProjectile& projectile) {}

    // ---- Ammunition (Spell.Ammo.cpp)

    virtual int GetMaxAmmo() const;
    virtual float GetReloadTime() const;
    /// Takes over a new size of the magazine and puts the automatic reload off.
    void TriggerAutoReload();
    /// Fills the magazine at once.
    virtual void FinishReload();

protected:
    // ---- Life and status

    virtual void InitializeListVfx(const game::SpellData& row);
    virtual void InitializeListBuffs(const game::SpellData& row);

    /// Calls a hook of every attached script. A script may remove itself meanwhile.
    template <class Hook, class... Arguments>
    void TellScripts(Hook hook, Arguments&&... arguments) {
        for (std::size_t i = 0; i < SpellScripts.size();) {
            const std::shared_ptr<ISpellScript> script = SpellScripts[i];
            std::invoke(hook, *script, arguments...);
            if (i < SpellScripts.size() && SpellScripts[i] == script) ++i;
        }
    }

    // ---- The cycle

    virtual void CalculateCache();
    virtual void ResetVariables();
    virtual void ResetTimer();
    virtual void SetCurrentOwnerSpell();

    virtual void StartChannel();
    virtual void OnSpellPreChannel();
    virtual void ChannelingUpdate(float deltaTime);
    /// Every frame of the channel: its area and effects hit each time.
    virtual void OnSpellChanneling();
    virtual void FinishChannel();
    virtual void OnSpellPostChanneling();

    virtual std::string GetCastAnimation() { return SpellData.CastAnimation; }
    virtual void OnSpellPreCast();
    virtual void CastingUpdate(float deltaTime);
    virtual void OnSpellPostCast();
    virtual void PaySpellCost() {}
    /// What every finish does after its change of state: reloads if need be and gives the owner back its locks.
    void LeaveCast();

    /// Does nothing with an empty magazine.
    virtual void StartCooldown();
    void CooldownUpdate(float deltaTime);
    virtual void FinishCooldown();

    /// Starts the row's telegraphs as they fall due, one a frame.
    virtual void UpdateRangeIndicator(float deltaTime);
    void ShowRangeIndicator(const SpellRangeIndicator& telegraph, std::optional<glm::vec3> forcePosition = {});

    // The row's locks on the owner's movement and rotation. A spell takes back only what it holds, so releasing twice
    // is safe.
    void TakeCastLocks();
    void ReleaseCastLocks() { castLocks.Release(); }
    void TakeChannelLocks();
    void ReleaseChannelLocks() { channelLocks.Release(); }

    /// Turns the owner along the latest cast, if the row asks for that.
    void FaceCastDirection();
    /// Times the cast animation that has just been asked for.
    void LandBlowAtCastPoint();

    // ---- Hits and their results

    /// A record with the owner, the spell's damage and its buffs, and no aim yet.
    std::shared_ptr<CastInfo> CreateCastInfo() const;
    /// A hit of this spell on one unit, without a callback.
    SpellActionParameter CreateHit(std::shared_ptr<CastInfo> cast, AttackableUnit* target, SpellProjectile* projectile);
    /// `ApplyEffect` with the phase's buffs, if the row affects single units in that phase and the target is valid.
    void HitTarget(const std::shared_ptr<CastInfo>& cast, AttackableUnit* target, SpellProjectile* projectile,
                   ApplyEffectType phase);

    virtual void OnSpellActionCallback(DamageResults results);
    virtual void NormalAttackDamageActionCallback(DamageResults results);
    virtual void MeleeNormalAttackDamageActionCallback(DamageResults results);
    virtual void RangedNormalAttackDamageActionCallback(DamageResults results);

    // ---- Areas

    static Units GetAttackableUnits(std::span<const engine::PhysicsHit> hits);
    /// The area's effects and sound.
    void PlayAoeEffects(const VfxPlace& place, InGameObject* soundOn);
    /// `ApplyAoe` with `ApplyAoeEffect`, if the row applies effects in areas.
    void HitArea(const glm::vec3& position, const glm::vec3& direction, std::shared_ptr<CastInfo> cast,
                 SpellProjectile* projectile, ApplyEffectType phase);

    // ---- Projectiles

    virtual bool CheckForLaunchProjectile() const { return SpellData.HasSpellProjectile(); }
    virtual int GetProjectilesPerLaunch() const { return SpellData.ProjectilePerLaunch; }
    virtual float GetLaunchProjectileDelayEmission() const { return SpellData.DelayPerEmission; }
    /// `offset` is left, up and ahead, seen along the direction.
    virtual glm::vec3 GetProjectileOffsetPosition(const glm::vec3& direction, const glm::vec3& offset,
                                                  float distanceAlongAim) const;
    /// Where the row lets a projectile of that direction leave the owner.
    glm::vec3 GetMuzzlePosition(const glm::vec3& direction) const;
    /// The row with what the owner's stats say about bouncing and piercing.
    ProjectileData WithOwnerOverrides(ProjectileData row) const;
    /// Takes it out of the battle. It stays readable in this frame, and for its row's `DelayDeadTime`.
    static void RemoveProjectile(SpellProjectile& projectile);

    /// The hit itself, without counting it anywhere. False when the projectile passes that unit.
    bool StrikeWithProjectile(AttackableUnit& unit, SpellProjectile& projectile);
    /// The area and the effect that the row gives the end of a flight.
    void HitAtArrival(SpellProjectile& projectile);
    virtual void ProjectileHitObstacle(IObstacle& obstacle, SpellProjectile& projectile);
    virtual void ProjectileCollideObstacle(IObstacle& obstacle, const engine::Contact& contact,
                                           SpellProjectile& projectile);
    virtual void PlayProjectileHitCharacterVfxs(AttackableUnit& unit, SpellProjectile& projectile);
    virtual void PlayProjectileHitObstacleVfxs(IObstacle& obstacle, SpellProjectile& projectile);

    // ---- Ammunition

    bool IsMagazineEmpty() const { return CalculatedMaxAmmo > 0 && CurrentAmmo == 0; }
    virtual void PayAmmo();
    virtual void ReadyUpdate(float deltaTime);
    virtual void StartReload();
    virtual void ReloadingUpdate(float deltaTime);
    virtual void OnSpellReloading();
    virtual void OnSpellAmmoLoaded();
    virtual void OnSpellReloadDone();

    // ---- Dashes (Spell.Dash.cpp)

    virtual bool CheckForDashing() const { return SpellData.HasDashPhase(); }
    virtual void StartDashing();
    virtual DashParameter CreateDashParameter();
    /// Who dashes; none when the cast has no target to throw.
    virtual AttackableUnit* GetDashTarget() const;
    virtual glm::vec3 GetDashDirection();
    virtual float GetDashSpeed() { return SpellData.DashSpeed; }
    virtual float GetDashEstimateDistance() { return SpellData.DashDistance; }
    /// As far as obstacles let it go.
    virtual float GetCalculateDistance();
    virtual bool UseDashCalculatedDistance() const { return SpellData.UseCalculatedDashDistance; }
    /// Whether it dashes even while stunned or locked.
    virtual bool UseForcedDash() const { return false; }

    virtual void DashingUpdate(float deltaTime) {}
    virtual void OnSpellStartDashing(DashMetaData& dash);
    virtual void OnSpellDashing(DashMetaData& dash);
    virtual void OnSpellStopDashing(DashMetaData& dash);
    virtual void ApplyDashAoeEffect(const std::shared_ptr<CastInfo>& cast, DashMetaData& dash, const Units& targets,
                                    SpellProjectile* projectile, Ids buffs);

    std::shared_ptr<CastInfo> castInfo;           // of the latest `Execute`; none before the first
    std::optional<ProjectileData> projectileData; // its own copy
    engine::Ref<SpellProjectile> spellProjectile; // the last of its salvo so far
    bool casted = false;                          // the running cast has passed its cast point
    bool interrupted = false;
    double nextReloadTime = 0; // on the game's clock
    int activatedSpellIndicator = 0;

private:
    /// A weapon that is kept firing loses no time between its phases, so its rate is the same at every frame rate.
    float TakeOverdue() { return Equipment ? std::exchange(overdue, 0.0f) : 0; }

    float overdue = 0; // seconds since the last phase should have ended; the next one begins with them

    /// The votes that a cast or channel holds on a unit.
    class Locks {
    public:
        void Take(AttackableUnit& unit, bool movement, bool rotation);
        void Release();

    private:
        engine::Ref<AttackableUnit> unit;
        bool holdsMovement = false;
        bool holdsRotation = false;
    };

    bool IsReadyToCast() const;
    float CastSpeed() const;
    static void ResetAnimationTrigger(AttackableUnit* unit, const std::string& name);

    AttackableUnit* FindNearestInRange() const;
    glm::vec3 ChooseDirection(const glm::vec3& input) const;
    glm::vec3 ChooseLocation(const glm::vec3& input, const glm::vec3& direction) const;
    static glm::vec3 OffsetAlong(const glm::vec3& direction, const glm::vec3& offset);

    bool OwnerAttacksAs(AttackType type) const;
    SpellActionParameter CreateFollowUpHit(const SpellDamageActionCallbackParameters& result);

    void SetFlying(SpellProjectile& projectile, const ProjectileLaunch& launch);
    void StopAtObstacle(IObstacle& obstacle, SpellProjectile& projectile);

    void PostAmmoChange(int lastAmmo, bool isReloading);
    void ReloadIfEmpty();

    void HitDashArea(DashMetaData& dash);
    void BreakOffDash();
    void EndDashOfLostUnit();

    Locks castLocks, channelLocks;
    std::set<const void*> lockHolders; // only their identity counts
    engine::Ref<AttackableUnit> dashingUnit;
};

} // namespace game
