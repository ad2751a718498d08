/*
 * Forwards kills of the normal attack to a callback on the hero, and keeps the sword's visibility
 * for weapon graphics created later.
 */
#include "game/arena/entities/LyHero.h"

#include "game/arena/abilities/framework/ArenaSpell.h"
#include "game/arena/entities/objects/ArenaEquipment.h"

namespace arena {

void LyHero::SetNormalAttackSpell(AArenaSpell* spell) {
    ArenaMeleeHero::SetNormalAttackSpell(spell);
    auto* attack = dynamic_cast<ReportsKills*>(spell);
    if (!attack) return;
    // Holds a Ref and tests it at each kill, so the attack does not depend on a bare pointer to
    // the hero.
    attack->onKillEnemy = [ly = engine::Ref<LyHero>(this)] {
        if (ly) ly->RaiseNormalAttackKill();
    };
}

void LyHero::RaiseNormalAttackKill() const {
    // Calling an empty `std::function` would throw.
    if (onNormalAttackSpellKill) onNormalAttackSpellKill();
}

void LyHero::ShowSword(bool isShown) {
    isShowWeaponGraphic = isShown;
    if (IsServer()) ClientRpcShowSword(isShown);
}

void LyHero::DoShowSword(bool isShown) {
    isShowWeaponGraphic = isShown;
    if (EquippedWeapon()) EquippedWeapon()->ShowModel(isShown);
}

ArenaEquipment& LyHero::CreateWeaponGraphic(const ScriptableBaseEquipmentData& weapon) {
    ArenaEquipment& sword = ArenaMeleeHero::CreateWeaponGraphic(weapon);
    // A weapon created while the sword is hidden must start hidden too.
    sword.ShowModel(isShowWeaponGraphic);
    return sword;
}

} // namespace arena
