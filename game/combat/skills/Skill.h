#pragma once
#include "game/combat/core/spells/Spell.h"
#include "game/combat/core/stats/StatusVotes.h"
#include "game/content/LabelledValues.h"
#include "game/content/Scripts.h"
#include "game/core/events/APIEventManager.h"

namespace engine {
class SceneObject;
}

namespace game {

/// Base of the scripts of heroes and monsters: the steps that many of them share. See `docs/skills.md`.
///
///     void Stomp::StartCast() {
///         Skill::StartCast();
///         votes.Add(*Owner, {&CharacterStatus::IgnoreStun, &CharacterStatus::IgnoreKnockBack});
///     }
///     void Stomp::FinishCast() {
///         Skill::FinishCast();
///         TakeBack();
///     }
class Skill : public Spell {
public:
    void Active() override;
    void Disable() override;

    // Both call `TakeBack`.
    void Interrupt() override;
    void SetOwner(AttackableUnit* owner) override;

protected:
    // ---- Events

    /// A script calls `Listen` here. It hears those events from `Active` until `Disable`.
    virtual void AddListeners() {}
    template <class Script, class Handler>
    void Listen(EventID event, Handler Script::* handler) {
        auto* script = static_cast<Script*>(this);
        APIEventManager::Dispatcher().RegisterListener(event, script, handler);
        listenerRemovals.push_back([=] { APIEventManager::Dispatcher().RemoveListener(event, script, handler); });
    }

    // ---- What a cast holds

    /// Releases `votes` and ends `SetUntouchable`. A script that holds more adds it here. May be called at any time,
    /// also twice, and also without an owner.
    virtual void TakeBack();
    /// Like the owner's `IgnoreAll`, but its end leaves the immunities of buffs and other skills alone.
    void SetUntouchable(bool isOn);

    StatusVotes votes;

    // ---- The cycle

    /// `CastingUpdate` for a cast that the script ends itself: it passes the cast point, but never finishes.
    void AdvanceCast(float deltaTime);
    /// `FinishCast` into the state `Unknown`, for a skill that stays busy and starts its cooldown itself.
    void FinishCastAndStayBusy();
    /// The row's effects and sound of the cast point, for a script that replaces `OnSpellCast`.
    void PlayCastEffects();
    /// Lets the skill's button count down the buff of that row of `SpellBuffAddDatas`, if there is one.
    void ShowBuffDuration(int buffAddId);
    /// Starts or ends the ring that empties on the skill's button.
    void ShowCountdown(bool isActive, float seconds);
    /// Grants the owner the buff of that row and shows its duration; nothing for an unknown id.
    void GrantOwnBuff(int buffAddId);
    void EndOwnBuff(int buffAddId);
    /// The owner's other skills and its normal attack.
    void LockOtherSpells(bool shouldLock);
    /// The aimed point of the latest cast, or the nearest place before it where the owner can stand.
    glm::vec3 FindLandingPlace() const;
    /// The latest cast's damage alone: without buffs, effects, a sound or the rules of normal attacks.
    void DealPlainDamage(AttackableUnit& target);

    // ---- Projectiles. `SpawnProjectile` makes one; a `Ref` that is not empty is still the spell's own.

    /// A copy of the row; none for an unknown id.
    static std::optional<ProjectileData> FindProjectileRow(int id);
    /// Whether it is of the spell's own projectile row.
    bool IsOwnRow(const SpellProjectile& projectile) const;
    /// Whether the projectile may hit that unit now: it is alive, the unit is a target and not yet hit.
    bool CanHit(const AttackableUnit& unit, const SpellProjectile& projectile) const;
    /// Lets it die and removes it. Null and dead projectiles are fine.
    static void Dismiss(SpellProjectile* projectile);
    /// Launches a projectile of that row as usual and puts it there. None for an unknown id or a dead owner.
    ProjectileTask LaunchAt(int projectileId, glm::vec3 place);
    /// A projectile that starts at a unit and, with `AttachTargetProjectile` as its script, stays with it.
    ProjectileTask AttachProjectile(ProjectileData row, engine::Ref<AttackableUnit> carrier, bool playsLaunchEffects);
    /// For `OnSpellProjectileTriggerHitStay`: hits the unit behind the detector. For `interval` seconds after that, no
    /// contact of this spell hits anybody.
    void HitOnContact(CollisionDetector& detector, SpellProjectile& projectile, float interval);

    // ---- Summons

    /// Lets a monster jump from `origin` to `goal`, or to a place near it where the hero can reach it.
    static void Summon(int monsterId, glm::vec3 goal, const glm::vec3& origin, int level, bool usesFloorLevel = false);

    // ---- The owner's model. What it lacks is skipped.

    engine::SceneObject* FindPart(std::string_view name) const;
    void ShowPart(std::string_view name, bool isShown) const;
    /// Starts or ends an animation that repeats while its flag is set.
    void SetAnimationFlag(std::string_view name, bool isOn) const;
    /// Plays the part's particles from their beginning, or stops them.
    void PlayPartParticles(std::string_view name, bool isOn = true) const;
    /// The owner's position when the model has no such bone.
    glm::vec3 BonePosition(std::string_view name) const;
    /// Lifts the model along a jump's arc while the unit stays on the ground, which it touches at `progress` 0 and 1.
    void LiftAlongArc(float peakHeight, float progress) const;
    /// Turns the owner to the local hero, if there is one.
    void FacePlayer() const;
    /// For `CastingUpdate`: points the cast at the local hero. False without one, or after an interrupt.
    bool AimAtPlayer();

private:
    std::vector<std::function<void()>> listenerRemovals;
    StatusVotes untouchableVotes;
    bool isUntouchable = false;
    bool isContactResting = false;
};

/// Turns the unit at once, whatever locks it has.
void FaceLocalPlayer(AttackableUnit& unit);

/// For a script's `CheckRow`: throws `std::invalid_argument` with the complaint unless the condition holds.
void RequireOfRow(bool condition, std::string_view complaint);

} // namespace game
