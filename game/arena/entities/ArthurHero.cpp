/*
 * Lets a hero walk while he aims a charged shot, and swaps two weapon models around it. The first
 * cast takes the usual path; another cast while that spell is still the casting one goes straight
 * to its Execute. During the aim, Refresh turns the angle between aim and movement into two blend
 * values for the hero's animator and, by RPC, for the weapon's own. What is shown is kept in
 * fields, so a weapon graphic created later can be brought in line with a shot already under way.
 */
#include "game/arena/entities/ArthurHero.h"

#include "engine/animation/Animator.h"
#include "game/arena/abilities/heroes/ArthurSkills.h"
#include "game/arena/entities/components/EntityAnimator.h"
#include "game/arena/entities/objects/ArenaEquipment.h"
#include "game/core/MathHelper.h"

namespace arena {

// The aimed shot

bool ArthurHero::IsShotInProgress(const AArenaSpell* spell) const {
    // With no spell given and none being cast the comparison holds, but casting null yields null,
    // so the answer is still false and callers may use the spell after a true.
    return spell == CastingSpell() && dynamic_cast<const ArthurSkill1*>(spell);
}

bool ArthurHero::CanCastSpell(AArenaSpell* spell) const {
    if (!IsShotInProgress(spell)) return ArenaHero::CanCastSpell(spell);
    // For the release only these conditions count; the base class is not asked.
    return !IsDisabled() && Is(CharacterStatusType::CanCastSpell) && spell->CanCast();
}

void ArthurHero::CastSpell(int spellIndex, const glm::vec3& direction, bool useAutoTarget) {
    AArenaSpell* spell = GetActiveSpellByIndex(spellIndex);
    if (!IsShotInProgress(spell)) return ArenaHero::CastSpell(spellIndex, direction, useAutoTarget);
    // The release has a direction but no target, and `useAutoTarget` plays no part in it.
    spell->Execute(direction, nullptr);
    if (spell->SpellData()->revealWhenExecuting) Reveal();
}

void ArthurHero::SetAimingSkill1(bool value, const glm::vec3& direction) {
    isAimingSkill1 = value;
    aimingDirection = direction;
}

void ArthurHero::ServerSyncData(engine::ConnectionId connection) {
    ArenaHero::ServerSyncData(connection);
    TargetRpcSyncAimingStatus(connection, isAimingSkill1);
}

// Strafing

void ArthurHero::Refresh(float delta) {
    ArenaHero::Refresh(delta);
    if (isAimingSkill1) UpdateAimingDirection();
}

void ArthurHero::UpdateAimingDirection() {
    // Standing still leaves both values at 0. Otherwise they are the sine and cosine of the angle:
    // 0 degrees, moving along the aim, gives X 0 and Y 1, and 180 degrees, walking backwards,
    // gives X 0 and Y -1.
    float directionX = 0, directionY = 0;
    if (moveDirection) {
        const float angle = glm::radians(game::MathHelper::CalculateAngleOf2Vector(aimingDirection, *moveDirection));
        directionX = std::sin(angle);
        directionY = std::cos(angle);
    }
    SetFloatAnimator(CharacterAnimationConst::RUN_DIRECTION_Y, directionY);
    SetFloatAnimator(CharacterAnimationConst::RUN_DIRECTION_X, directionX);
    ClientRpcUpdateSniperAnimateDirection(directionX, directionY);
}

void ArthurHero::PlayMoveAnimation(const glm::vec3& direction, float moveAnimationSpeed) {
    if (!isAimingSkill1 || isUsingCane) return ArenaHero::PlayMoveAnimation(direction, moveAnimationSpeed);
    // Calls the version of ArenaEntity on purpose, passing over the one of ArenaHero, and leaves
    // the weapon's part to the clients.
    ArenaEntity::PlayMoveAnimation(direction, moveAnimationSpeed);
    ClientRpcSetSniperMoveAnimation(moveAnimationSpeed);
}

void ArthurHero::DoUpdateSniperAnimateDirection(float directionX, float directionY) {
    if (!sniperWeaponAnimator) return;
    sniperWeaponAnimator->SetNumber(CharacterAnimationConst::RUN_DIRECTION_Y, directionY);
    sniperWeaponAnimator->SetNumber(CharacterAnimationConst::RUN_DIRECTION_X, directionX);
}

void ArthurHero::DoSetSniperMoveAnimation(float moveAnimationSpeed) {
    // The animator was fetched from `caneWeapon`, so where there is an animator the weapon can be
    // used too.
    if (!sniperWeaponAnimator || !caneWeapon->IsActiveSelf()) return;
    sniperWeaponAnimator->SetFlag(CharacterAnimationConst::RUN_ANIMATION_NAME, true);
    sniperWeaponAnimator->SetNumber(CharacterAnimationConst::RUN_ANIMATION_SPEED_NAME, moveAnimationSpeed);
}

// The two weapons

void ArthurHero::ShowSniper(bool value, const std::string& animation) {
    if (IsServer()) ClientRpcShowSniper(value, animation);
}

void ArthurHero::DoShowSniper(bool value, const std::string& animation) {
    // Stored before the model is looked at: if it has not loaded yet, CreateWeaponGraphic reads
    // these fields later.
    isSniperShown = value;
    sniperAnimation = animation;
    if (!caneWeapon) LoadSniperWeapon();
    SwitchWeapons();
    if (sniperWeaponAnimator && !animation.empty()) sniperWeaponAnimator->SetTrigger(animation);
}

ArenaEquipment& ArthurHero::CreateWeaponGraphic(const ScriptableBaseEquipmentData& weapon) {
    ArenaEquipment& equipment = ArenaHero::CreateWeaponGraphic(weapon);
    // Must be set before SwitchWeapons, which reads it to choose the visible weapon.
    isUsingCane = weapon.ID() == CANE_WEAPON;
    LoadSniperWeapon(); // the weapon is created for a model that has just loaded
    SwitchWeapons();
    if (isSniperShown) TriggerAnimator(sniperAnimation); // the shot began before this client had the model
    return equipment;
}

void ArthurHero::LoadSniperWeapon() {
    caneWeapon = GetModelPart("Sword");
    sniperWeaponAnimator = caneWeapon ? caneWeapon->GetComponent<engine::Animator>() : nullptr;
    if (auto* animator = dynamic_cast<ArthurHeroAnimator*>(Animator())) animator->SetCaneWeapon(caneWeapon.Get());
}

void ArthurHero::SwitchWeapons() {
    // Both models follow this one value in opposite ways, so they are not shown together. With the
    // cane equipped it stays true after the shot ends.
    const bool holdsSniper = isSniperShown || isUsingCane;
    if (caneWeapon) caneWeapon->SetActive(holdsSniper);
    if (EquippedWeapon()) EquippedWeapon()->ShowModel(!holdsSniper);
}

} // namespace arena
