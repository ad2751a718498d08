#include "game/combat/core/units/AuthurHero.h"

#include "game/backend/models/HeroModels.h"
#include "game/combat/core/equipment/PlayerHero.h"
#include "game/combat/core/spells/Spell.h"
#include "game/combat/core/units/AnimationControllers.h"
#include "game/combat/core/units/SlotManagers.h"
#include "game/core/GameHelper.h"
#include "game/session/HeroModelHelper.h"

namespace game {

bool AuthurHero::IsUseCaneWeapon() {
    if (!curWeapon) {
        const auto hero = PlayerHero::Selected();
        const bool isSelected = hero && hero->ingame_id == CharData().CharID;
        const auto* weapon = isSelected ? HeroModelHelper::GetItemEquip(*hero, EquipmentType::Weapon) : nullptr;
        if (weapon) curWeapon = weapon->ingame_id;
    }
    return curWeapon == caneWeaponID;
}

void AuthurHero::Init(const glm::vec3& position, const glm::quat& rotation) {
    IsInSkill1 = false; // The last life may have ended in the middle of the skill.
    ChampionCharacter::Init(position, rotation);
}

void AuthurHero::SetModel(const engine::SceneObject* model) {
    ChampionCharacter::SetModel(model);
    engine::SceneObject* cane = BodyPartManager() ? BodyPartManager()->GetBodyPart("Sword") : nullptr;
    caneAnimator = cane ? cane->GetComponent<engine::Animator>() : nullptr;
    if (cane) cane->SetActive(IsUseCaneWeapon());
}

// The cane's animations

engine::Animator* AuthurHero::ShownCaneAnimator() const {
    return caneAnimator && caneAnimator->GetObject().IsActive() ? caneAnimator.Get() : nullptr;
}

void AuthurHero::PlayAnimation(std::string_view name, float speed) {
    ChampionCharacter::PlayAnimation(name, speed);
    if (auto* cane = ShownCaneAnimator(); cane && !name.empty()) PlayTrigger(*cane, name, speed);
}

void AuthurHero::PlayMoveAnimation() {
    ChampionCharacter::PlayMoveAnimation();
    if (!caneAnimator || !IsUseCaneWeapon()) return;
    caneAnimator->ResetTrigger(AnimationStates::hit);
    SwitchAnimation(*caneAnimator, AnimationStates::running, true, 1);
}

void AuthurHero::PlayStopMoveAnimation() {
    ChampionCharacter::PlayStopMoveAnimation();
    if (IsDead() || !caneAnimator) return;
    if (IsUseCaneWeapon()) SwitchAnimation(*caneAnimator, AnimationStates::running, false, 1);
    for (std::string_view blend : {moveXId, moveYId}) caneAnimator->SetNumber(blend, 0);
}

void AuthurHero::ApplyAnimationMoveDirection(const glm::vec3& direction) {
    ChampionCharacter::ApplyAnimationMoveDirection(direction);
    engine::Animator* cane = ShownCaneAnimator();
    if (!cane || !Animator()) return;
    for (std::string_view blend : {moveXId, moveYId}) cane->SetNumber(blend, Animator()->Number(blend));
}

// The charged skill

void AuthurHero::RotateTo(const glm::vec3& angles, bool force) {
    if (IsInSkill1) return TurnWhileCharging({0, angle, 0}, force);
    ChampionCharacter::RotateTo(angles, force);
}

void AuthurHero::RotateTo(const glm::vec3& angles, float speed, bool force) {
    if (IsInSkill1) return TurnWhileCharging({0, angle, 0}, force);
    ChampionCharacter::RotateTo(angles, speed, force);
}

void AuthurHero::RotateTo(float x, float y, float z, bool force) {
    if (IsInSkill1) return TurnWhileCharging({x, y, z}, force);
    ChampionCharacter::RotateTo(x, y, z, force);
}

void AuthurHero::TurnWhileCharging(const glm::vec3& angles, bool force) {
    if (force || CanRotate()) SetRotation(angles);
}

void AuthurHero::Cast(Spell& spell, AttackableUnit* target, const glm::vec3& direction, CastType castType) {
    if (spell.SpellData.SpellID != chargedSkillID) return ChampionCharacter::Cast(spell, target, direction, castType);
    if (castType == CastType::Up) IsUp = true;
    if (castType != CastType::Down) return;
    ChampionCharacter::Cast(spell, target, direction, castType);
    IsUp = false;
    angle = GameHelper::Angle(FaceDirection()); // or a tap would shoot along the aim of an earlier cast
}

void AuthurHero::HoldCastingSpell(Spell& spell, AttackableUnit* target, const glm::vec3& direction) {
    if (!IsInSkill1) return ChampionCharacter::HoldCastingSpell(spell, target, direction);
    angle = GameHelper::Angle(direction);
    RotateTo(0, angle, 0, true);
}

} // namespace game
