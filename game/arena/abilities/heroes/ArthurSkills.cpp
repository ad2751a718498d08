/*
 * Three skills run here on the state machine of their base class: a shot that is charged while
 * aimed, a trap, and a blink. The shot passes from casting through channelling into a state of its
 * own, fixes its damage on entering it, and then launches a bullet whose hit events come back to
 * count victims and shorten cooldowns. The trap is a projectile too, and its owner's death clears
 * those left over. The blink chooses its landing point when the cast begins and moves there only
 * when the cast ends. What a skill puts on its owner has to come off on every way out, so the
 * cancel paths matter as much as the normal ones.
 */
#include "game/arena/abilities/heroes/ArthurSkills.h"

#include "engine/core/Rotation.h"
#include "game/arena/abilities/framework/SpellChecks.h"
#include "game/arena/core/Milliseconds.h"
#include "game/arena/core/PresentationEvents.h"
#include "game/arena/entities/ArthurHero.h"

#include <utility>

namespace arena {

// The shot

void ArthurSkill1Data::Check(RecordCheck& check) const {
    ScriptableBaseSpellData::Check(check);
    check.Template<ArthurSkill1>(templates::spell, spellControllerName);
    CheckProjectile<BaseWeaponBullet>(check, bulletProjectileID);
    check.Record(records::vfx, bulletHitVfxId);
    // ExecuteShotRefresh stops its clock at shootProjectileTime, so a later frame would never come
    // due and no bullet would leave.
    check.Require(shootProjectileFrame <= shootProjectileTime,
                  "shootProjectileFrame must lie within shootProjectileTime");
    // ChangeToExecuteShoot divides by this duration.
    check.Require(damageLimitChannelDuration > 0, "damageLimitChannelDuration must be above 0");
}

void ArthurSkill1::DoSetSpellOwner(engine::Ref<ArenaCharacter> character) {
    HeroActiveSpell::DoSetSpellOwner(character);
    arthurHero = dynamic_cast<ArthurHero*>(character.Get());
}

// Casting and channelling count as castable because Aim keeps calling during both, and Execute
// must get through to release the shot. Once the weapon fires, both are refused.
bool ArthurSkill1::CanCast() const {
    const int state = CurrentState();
    return state == BaseSpellState::Idle || state == BaseSpellState::Casting || state == BaseSpellState::Channeling;
}

// Aim adds this modifier and LowerWeapon removes it by building an equal one, so both have to come
// from the same data.
CharacterStatModifier ArthurSkill1::SlowMovementModifier() const {
    return {.stat = CharacterStatType::MoveSpeed, .percentBonus = Data().moveSpeedAimReducePercent};
}

// May be called again and again while the player aims. The first call slows the owner and starts
// the cast; later ones only turn him and update selectedDirection, until isStopAiming shuts them
// out.
void ArthurSkill1::Aim(const glm::vec3& aimDirection) {
    if (isStopAiming || !CanCast()) return;
    // The exchange lets the slow be added once per shot, however often Aim is called, which
    // matches the single removal in LowerWeapon.
    if (!std::exchange(isAiming, true)) {
        spellOwner->AddStatModifier(SlowMovementModifier());
        arthurHero->ShowSniper(true, Data().castAnimation);
    }
    ProcessExecuteData(aimDirection, nullptr);
    FaceSelectedDirection();
    arthurHero->SetAimingSkill1(true, selectedDirection);
    if (CurrentState() == BaseSpellState::Idle) Execute(selectedDirection, nullptr);
}

// From idle this starts the cast; after that it is the release, and its arguments are ignored in
// favour of the direction already selected. A release during the cast only sets the flag, which
// FinishCast reads; one during the channel fires at once.
void ArthurSkill1::Execute(const glm::vec3& direction, ArenaEntity* target) {
    if (CurrentState() == BaseSpellState::Idle) return HeroActiveSpell::Execute(direction, target);
    if (!CanCast()) return;
    isStopAiming = true;
    if (CurrentState() == BaseSpellState::Channeling) FinishChannel();
}

void ArthurSkill1::ChangeState(int nextState) {
    // Entry work runs before the base class is told of the new state, so CurrentState() still
    // gives the old one inside ChangeToExecuteShoot.
    if (nextState == ArthurSkill1State::ExecuteShoot) ChangeToExecuteShoot();
    HeroActiveSpell::ChangeState(nextState);
}

void ArthurSkill1::Refresh(float delta) {
    if (CurrentState() == ArthurSkill1State::ExecuteShoot) ExecuteShotRefresh(delta);
    HeroActiveSpell::Refresh(delta);
}

void ArthurSkill1::FinishCast() {
    // Released before the cast was over: the channel is skipped, countedChannelTime is still 0,
    // and the shot earns the minimum bonus.
    if (!isStopAiming) return StartChannel();
    ReleaseCastLocks();
    ChangeState(ArthurSkill1State::ExecuteShoot);
}

void ArthurSkill1::ChannelingUpdate(float delta) {
    // Counted before the base update, which can end the channel and so lead straight to the damage
    // calculation. Each tick drops its fraction of a millisecond: 0.0167 s adds 16.
    countedChannelTime += Truncate(delta * 1000);
    HeroActiveSpell::ChannelingUpdate(delta);
}

void ArthurSkill1::FinishChannel() {
    ReleaseChannelLocks();
    ChangeState(ArthurSkill1State::ExecuteShoot);
}

void ArthurSkill1::ChangeToExecuteShoot() {
    const ArthurSkill1Data& data = Data();
    executeShootTriggered = false;
    executeShootTime = 0;
    spellOwner->AddStatusModifier(Const::LOCK_ROTATION_STATUS);

    // The charge runs from 0 to 1 and stays at 1 however long the aim lasts. With the default
    // data, 1500 ms gives 0.5, a bonus of 150 percent and thus 2.5 times the raw damage; no charge
    // gives 1.5 times, a full one 3.5 times.
    const float charge = std::min(static_cast<float>(countedChannelTime) / data.damageLimitChannelDuration, 1.0f);
    const float bonus = std::lerp(data.miniumDamageBonusPercent, data.maximumDamageBonusPercent, charge);
    triggerDamage = RawDamage() * (bonus / 100 + 1);

    arthurHero->ShowSniper(true, data.finishChannelAnimation);
    PlayFinishChannelAnimation();
}

void ArthurSkill1::ExecuteShotRefresh(float delta) {
    const auto length = static_cast<float>(Data().shootProjectileTime);
    // Capping at the full length makes the equality test below exact. With the defaults and ticks
    // of 100 ms, the bullet leaves at 300 and the weapon comes down at 400. A single long tick
    // does both, launch first.
    executeShootTime = std::min(executeShootTime + delta * 1000, length);
    const bool isDue = executeShootTime >= static_cast<float>(Data().shootProjectileFrame);
    if (isDue && !std::exchange(executeShootTriggered, true)) LaunchProjectile();
    if (executeShootTime == length) LowerWeapon();
}

void ArthurSkill1::LaunchProjectile() {
    const ArthurSkill1Data& data = Data();
    const glm::vec3 muzzle =
        spellOwner->Position() + GetProjectileOffsetPosition(selectedDirection, data.bulletPositionOffset);
    ArenaProjectile* shot =
        SpawnProjectile(data.bulletProjectileID, muzzle, engine::Rotation::Facing(selectedDirection));
    if (!shot) return;
    // The entry must exist before the first hit, since GetDamageScale gives 0 for a shot it
    // doesn't find. OnProjectileDie erases it, so a later projectile at the same address starts
    // afresh.
    projectileHits[shot] = 0;
    shot->onDie.Add(this, &ArthurSkill1::OnProjectileDie);
    shot->onHit.Add(this, &ArthurSkill1::ApplyEffect);
    shot->Launch({.lifeTime = data.bulletLifeTime, .speed = data.bulletSpeed});
}

// Shared by the normal end and by Cancel. The rotation lock is added only on entering
// ExecuteShoot, so the state has to be tested before EndExecution changes it.
void ArthurSkill1::LowerWeapon() {
    if (CurrentState() == ArthurSkill1State::ExecuteShoot)
        spellOwner->RemoveStatusModifier(Const::LOCK_ROTATION_STATUS);
    // A bot casts without aiming, and was never slowed.
    if (std::exchange(isAiming, false)) spellOwner->RemoveStatModifier(SlowMovementModifier());
    arthurHero->ShowSniper(false, "");
    arthurHero->SetAimingSkill1(false, glm::vec3(0));
    EndExecution();
}

void ArthurSkill1::Cancel() {
    // Nothing is under way in these states, and ending the execution again would disturb them.
    if (CurrentState() == BaseSpellState::Idle || CurrentState() == BaseSpellState::Cooldown) return;
    isStopAiming = true;
    PlayAnimation("idle"); // the aiming pose lasts until another replaces it
    LowerWeapon();
}

void ArthurSkill1::ChangeToCooldown() {
    onSpellFinished.Post();
    // Pays for a hit that landed before this moment: a cooldown of 12000 with the default cut
    // starts at 7000. Later hits are paid for in CutCooldowns.
    SetCooldown(GetCooldown() - (wasHitTarget ? Data().hitSkillReduceCooldown : 0), true);
}

// The hit and kill flags last through the cooldown, because a bullet still in flight consults them
// then.
void ArthurSkill1::ChangeToIdling() {
    countedChannelTime = 0;
    isStopAiming = wasHitTarget = wasKillTarget = false;
}

void ArthurSkill1::ApplyEffect(ArenaEntity& entity, ArenaProjectile& projectile) {
    if (!ValidateTarget(&entity)) return;
    const ShowVfxData hit{.vfxId = Data().bulletHitVfxId, .position = projectile.Position()};
    const IArenaAttackableEntity* target = entity.AsAttackable();
    if (!target || !target->CanTakeDamage()) {
        if (IsStaticMapProp(entity) && !LetsBulletsThrough(entity)) RaiseShowVfx(hit);
        return;
    }
    // The scale depends on how many were hurt before, so it is read before the count goes up. By
    // default a shot worth 200 deals 200, then 140, then 60 to each further victim. IsDead is
    // asked only after the damage.
    ApplyDamage(triggerDamage * GetDamageScale(projectile) / 100, entity);
    RaiseShowVfx(hit);
    ++projectileHits[&projectile];
    CutCooldowns(target->IsDead());
}

float ArthurSkill1::GetDamageScale(const ArenaProjectile& projectile) const {
    const auto found = projectileHits.find(&projectile);
    if (found == projectileHits.end()) return 0;
    if (found->second == 0) return Data().firstTargetDamagePercent;
    return found->second == 1 ? Data().secondTargetDamagePercent : Data().restTargetDamagePercent;
}

// One shot shortens each cooldown at most once, however many it hits or kills.
void ArthurSkill1::CutCooldowns(bool hasKilled) {
    constexpr int blinkSlot = 2;

    // A hit so close that it lands before the cooldown has begun counts when it begins.
    const bool isFirstHit = !std::exchange(wasHitTarget, true);
    if (isFirstHit && CurrentState() == BaseSpellState::Cooldown)
        SetCooldown(CurrentCoolDown() - Data().hitSkillReduceCooldown, false);
    // The flag is set only when there was a kill, since the exchange isn't reached otherwise.
    if (!hasKilled || std::exchange(wasKillTarget, true)) return;
    if (AArenaSpell* blink = spellOwner->GetActiveSpellByIndex(blinkSlot))
        blink->SetCooldown(blink->CurrentCoolDown() - Data().killSkill3ReduceCooldown, false);
}

// The trap

void ArthurSkill2Data::Check(RecordCheck& check) const {
    ScriptableBaseSpellData::Check(check);
    check.Template<ArthurSkill2>(templates::spell, spellControllerName);
    CheckProjectile<ArthurTrap>(check, trapProjectileId);
    check.Record(records::vfx, trapBlowVfxId);
    check.Record(records::buff, trapStunBuffId);
}

void ArthurSkill2::SetSpellOwner(ArenaCharacter* character) {
    HeroActiveSpell::SetSpellOwner(character);
    if (spellOwner) spellOwner->onUnitDie.Add(this, &ArthurSkill2::ReleaseAllTraps);
}

// Map props are left out so that scenery touching a trap doesn't set it off.
bool ArthurSkill2::ValidateTarget(ArenaEntity* entity) const {
    return FindTargetValidate(entity) && !IsStaticMapProp(*entity);
}

void ArthurSkill2::TriggerCast() {
    PlayFinishCastAnimation();
    PlanTrap(spellOwner->Position());
}

void ArthurSkill2::PlanTrap(const glm::vec3& position) {
    ArenaProjectile* trap = SpawnProjectile(Data().trapProjectileId, position, glm::quat(1, 0, 0, 0));
    if (!trap) return;
    // Traps that have gone off leave empty references behind; they are swept out here, when the
    // next trap is laid.
    std::erase_if(traps, [](const auto& earlier) { return !earlier; });
    traps.emplace_back(trap);
    trap->onHit.Add(this, &ArthurSkill2::OnTrapTouched);
    trap->Launch({});
    if (auto* watching = dynamic_cast<ArthurTrap*>(trap)) watching->SetBushVision(FromThousandths(Data().sightRadius));
}

void ArthurSkill2::OnTrapTouched(ArenaEntity& entity, ArenaProjectile& trap) {
    if (!ValidateTarget(&entity)) return;
    const ArthurSkill2Data& data = Data();
    RaiseShowVfx({.vfxId = data.trapBlowVfxId, .position = trap.Position()});
    for (ArenaEntity* victim : ValidTargets(OverlapsSphere(trap.Position(), FromThousandths(data.aoeRadius))))
        GiveBuff(*victim, data.trapStunBuffId);
    // Removed last, because the effect and the search for victims both need its position.
    trap.SetRemoved();
}

void ArthurSkill2::ReleaseAllTraps() {
    // The list is emptied before the loop starts, so nothing that a removal sets off can change
    // the container being walked.
    for (const auto& trap : std::exchange(traps, {})) {
        if (trap) trap->SetRemoved();
    }
}

// The blink

void ArthurSkill3Data::Check(RecordCheck& check) const {
    ScriptableBaseSpellData::Check(check);
    check.Template<ArthurSkill3>(templates::spell, spellControllerName);
    check.Record(records::vfx, finishCastVfxId);
    // The clock stops at relocateDuration, so a later trigger would never be reached and the blink
    // would end with its immunities still on.
    check.Require(relocateTriggerFrame <= relocateDuration, "relocateTriggerFrame must lie within relocateDuration");
}

void ArthurSkill3::ProcessExecuteData(const glm::vec3& inputDirection, ArenaEntity* inputTarget) {
    HeroActiveSpell::ProcessExecuteData(inputDirection, inputTarget);
    // The blink aims for its full range whatever the input's length; only the direction counts.
    selectedPosition = spellOwner->Position() + selectedDirection * Data().castRange;
}

void ArthurSkill3::ChangeToCasting() {
    FaceSelectedDirection();
    // Settled before the cast runs, so moving during it doesn't shift the landing point.
    teleportDestination = LandingTowards(selectedPosition);
    HeroActiveSpell::ChangeToCasting();
}

void ArthurSkill3::TriggerCast() {
    // RelocateUpdate takes these off again, and Cancel refuses to cut in between the two.
    spellOwner->AddStatusModifiers(blinkImmunities);
}

void ArthurSkill3::ChangeState(int nextState) {
    if (nextState == ArthurSkill3State::Relocate) ChangeToRelocate();
    HeroActiveSpell::ChangeState(nextState);
}

void ArthurSkill3::ChangeToRelocate() {
    currentRelocateTime = 0;
    isRelocateTriggered = false;
    PlayFinishCastAnimation();
    spellOwner->SetPosition(teleportDestination);
}

void ArthurSkill3::Refresh(float delta) {
    if (CurrentState() == ArthurSkill3State::Relocate) return RelocateUpdate(delta);
    HeroActiveSpell::Refresh(delta);
}

void ArthurSkill3::RelocateUpdate(float delta) {
    const ArthurSkill3Data& data = Data();
    currentRelocateTime = CountUp(currentRelocateTime, delta, data.relocateDuration);
    // Happens once per blink. With both times at their default of 0, the first update drops the
    // immunities, shows the effect and ends the skill.
    if (currentRelocateTime >= data.relocateTriggerFrame && !std::exchange(isRelocateTriggered, true)) {
        spellOwner->RemoveStatusModifiers(blinkImmunities);
        RaiseShowVfx({.vfxId = data.finishCastVfxId, .position = teleportDestination});
    }
    if (currentRelocateTime == data.relocateDuration) EndExecution();
}

void ArthurSkill3::Cancel() {
    // Stopping is allowed before the immunities go on or after they come off. In between, ending
    // the execution would skip their removal and leave them on the owner.
    const bool hasArrived = CurrentState() == ArthurSkill3State::Relocate && isRelocateTriggered;
    if (hasArrived || IsBeforeTrigger()) EndExecution();
}

} // namespace arena
