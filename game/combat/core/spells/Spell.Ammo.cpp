// The magazine: paying rounds, and reloading them batch by batch.
#include "game/combat/core/spells/Spell.h"
#include "engine/core/Time.h"
#include "game/combat/core/stats/CharacterStats.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/combat/scripts/perks/CharacterNFTSpell.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/events/SpellEventData.h"

#include <algorithm>
#include <cmath>

namespace game {

int Spell::GetMaxAmmo() const {
    if (!UseNormalAttackDamageLogic || !Owner) return SpellData.MaxAmmoCount;
    const float bonus = Owner->Stats().Total(AdditionalStatDefinitions::weapon_ammo_bonus);
    return static_cast<int>(std::lrint(bonus * static_cast<float>(SpellData.MaxAmmoCount))); // halves to even
}

float Spell::GetReloadTime() const {
    return SpellData.ReloadTimePerAmmo * (1 - Owner->Stats().Total(BaseStatDefinitions::reload_spd)) / CastSpeed();
}

void Spell::PayAmmo() {
    if (CalculatedMaxAmmo < 1) return;
    TriggerAutoReload();

    const int last = CurrentAmmo;
    if (!Owner->UnlimitedSpellBullet) CurrentAmmo = std::max(CurrentAmmo - SpellData.AmmoConsumePerCast, 0);
    if (CurrentAmmo < 1 && SpellData.SpellSlotType == SpellSlotType::NormalAttackSlot) {
        if (const auto perks = Owner->CharacterNFTSpell) perks->TriggerAtReload();
    }
    PostAmmoChange(last, false);
}

void Spell::TriggerAutoReload() {
    CalculatedMaxAmmo = GetMaxAmmo();
    nextReloadTime = engine::Time::Now() + SpellData.AutoReloadTime;
}

void Spell::ReadyUpdate(float deltaTime) {
    if (!SpellData.HasAutoReload() || CurrentAmmo >= CalculatedMaxAmmo) return;
    if (engine::Time::Now() >= nextReloadTime) StartReload();
}

void Spell::ReloadIfEmpty() {
    if (IsMagazineEmpty() && State != SpellState::Reload) StartReload();
}

void Spell::StartReload() {
    CurrentReloadTime = TakeOverdue();
    SwitchState(SpellState::Reload);
    if (!SpellData.ReloadAnimation.empty()) PlayOwnerAnimation(SpellData.ReloadAnimation);
}

void Spell::ReloadingUpdate(float deltaTime) {
    if (CurrentAmmo >= CalculatedMaxAmmo) {
        overdue += deltaTime;
        return FinishReload();
    }

    CalculatedReloadTime = GetReloadTime();
    if (CurrentReloadTime >= CalculatedReloadTime) {
        overdue = CurrentReloadTime - CalculatedReloadTime + deltaTime;
        StartReload(); // of the next batch
        OnSpellAmmoLoaded();
    } else {
        CurrentReloadTime += deltaTime;
        OnSpellReloading();
    }
}

void Spell::OnSpellReloading() {
    TellScripts(&ISpellScript::OnSpellReloading);
}

void Spell::OnSpellAmmoLoaded() {
    TellScripts(&ISpellScript::OnSpellAmmoLoaded);
    const int last = std::exchange(CurrentAmmo, std::min(CalculatedMaxAmmo, CurrentAmmo + SpellData.AmmoPerReload));
    PostAmmoChange(last, true);
}

void Spell::FinishReload() {
    PostAmmoChange(std::exchange(CurrentAmmo, CalculatedMaxAmmo), false);
    SwitchState(SpellState::Ready);
    OnSpellReloadDone();
}

void Spell::OnSpellReloadDone() {
    PlaySfx(SpellData.ReloadSfxID, Owner->Position(), Owner.Get());
    TellScripts(&ISpellScript::OnSpellReloadDone);
}

void Spell::PostAmmoChange(int lastAmmo, bool isReloading) {
    APIEventManager::Dispatcher().PostEvent(
        EventID::MainWeaponSpellAmmoChange,
        SpellAmmoChangeEventData{shared_from_this(), lastAmmo, CurrentAmmo, CalculatedMaxAmmo, isReloading});
}

} // namespace game
