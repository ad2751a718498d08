#include "game/presentation/overhead/CharacterHeadUI.h"

#include "engine/core/Rotation.h"
#include "game/combat/core/records/DamageInfo.h"
#include "game/combat/core/records/HealInfo.h"
#include "game/combat/core/spells/Spell.h"
#include "game/combat/scripts/perks/CharacterNFTSpell.h"
#include "game/content/rows/HudConfig.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/events/RunEventData.h"
#include "game/core/events/SpellEventData.h"
#include "game/presentation/overhead/TextFloatManager.h"
#include "game/presentation/sounds/SfxManager.h"

namespace game {
namespace {

constexpr int criticalHitSound = 42; // a row of `SfxPlayData`

std::string WholeAmount(float amount) {
    constexpr float largest = 1e18f; // still fits the whole number
    return std::to_string(static_cast<std::int64_t>(std::min(amount, largest)));
}

std::string DamageText(const DamageInfo& hit) {
    if (hit.IsMissed) return "missed";
    if (hit.IsBlocked) return "blocked";
    if (hit.PhysicDamage < 1) return {};
    return WholeAmount(hit.PhysicDamage) + (hit.IsCrit ? " Crit" : "");
}

} // namespace

void CharacterHeadUI::OnCreated() {
    EventDispatcher& bus = APIEventManager::Dispatcher();
    bus.RegisterListener(EventID::CharacterHpChange, this, &CharacterHeadUI::OnCharacterHpChange);
    bus.RegisterListener(EventID::MainWeaponSpellAmmoChange, this, &CharacterHeadUI::OnAmmoChange);
    bus.RegisterListener(EventID::CharacterDie, this, &CharacterHeadUI::OnCharacterDie);
    bus.RegisterListener(EventID::TakeDamageEvent, this, &CharacterHeadUI::OnTakeDamage);
    bus.RegisterListener(EventID::TakeHealEvent, this, &CharacterHeadUI::OnTakeHeal);
}

void CharacterHeadUI::LoadConfig(const HudConfig& config) {
    engine::Transform& place = holder->GetTransform();
    place.SetLocalPosition({config.PositionX, config.PositionY, config.PositionZ});
    place.SetLocalRotation(engine::Rotation::FromEuler({config.RotationX, config.RotationY, config.RotationZ}));
    hpBarFill->SetActive(!config.UseBossHpBar);
}

void CharacterHeadUI::SetTeamTag(TeamId team) {
    hpBarFill->SetBarColor(inGameCharacter->Team() == TeamId::TeamA ? allyColor : enemyColor);
}

void CharacterHeadUI::ShowBulletBar(bool isShown) {
    reloadBulletBar->GetObject().SetActive(false);
    bulletBarFill->SetActive(isShown);
}

void CharacterHeadUI::OnHPChange(float hp, float virtualHp, float maxHp, float maxVirtualHp) {
    hpBarFill->SetPercent(hp, virtualHp, maxHp, maxVirtualHp);
}

void CharacterHeadUI::OnBulletChange(int ammo, int maxAmmo, bool isReloading) {
    const float ratio = maxAmmo > 0 ? static_cast<float>(ammo) / static_cast<float>(maxAmmo) : 0;
    reloadBulletBar->GetObject().SetActive(isReloading);
    reloadBulletBar->SetPercent(ratio, !isReloading);
    if (!isReloading) bulletBarFill->SetPercent(ratio, static_cast<float>(maxAmmo));
}

void CharacterHeadUI::OnCharacterHpChange(const CharacterHpChangeEventData& change) {
    if (!IsMine(change.character)) return;
    OnHPChange(change.newHp, change.newVirtualHP, change.maxHp, change.maxVirtualHP);
    if (InGameObject::CurrentGameState() == GameStates::Running)
        inGameCharacter->CharacterNFTSpell->TriggerAtChangeHP();
}

void CharacterHeadUI::OnAmmoChange(const SpellAmmoChangeEventData& change) {
    if (!change.spell || !IsMine(change.spell->Owner) || change.spell != inGameCharacter->NormalAttackSpell) return;
    OnBulletChange(change.newAmmo, change.maxAmmo, change.isReloading);
}

void CharacterHeadUI::OnCharacterDie(const CharacterDieParameters& death) {
    if (IsMine(death.Victim)) Hide();
}

void CharacterHeadUI::OnTakeDamage(const DamageInfo& hit) {
    if (!IsMine(hit.TargetUnit)) return;
    const bool isCritical = hit.IsCrit && !hit.IsMissed && !hit.IsBlocked;
    APIEventManager::Dispatcher().PostEvent(
        EventID::TriggerFloatText,
        FloatTextTriggerData{inGameCharacter->Position(), DamageText(hit), takePhysicDamageColor, isCritical});
    if (isCritical) SfxManager::Instance().PlayPreset(criticalHitSound, inGameCharacter->Position());
}

void CharacterHeadUI::OnTakeHeal(const HealInfo& heal) {
    if (!IsMine(heal.TargetUnit) || heal.HealAmount < 1) return;
    APIEventManager::Dispatcher().PostEvent(
        EventID::TriggerFloatText,
        FloatTextTriggerData{inGameCharacter->Position(), WholeAmount(heal.HealAmount), takeHealColor});
}

} // namespace game
