/*
 * Checks weapons against their spell and tells which heroes an item suits. Gear other than weapons
 * passes the check at once.
 */
#include "game/content/rows/EquipmentData.h"

#include "game/content/ContentCheck.h"
#include "game/content/ContentDataStorage.h"
#include "game/content/rows/CharacterData.h"
#include "game/content/rows/SpellData.h"

namespace game {

void EquipmentData::Check(RowReport& report) const {
    if (EquipmentType != EquipmentType::Weapon) return;
    const SpellData* spell = report.Storage().SpellDatas.Find(PrimarySpellID);
    if (!spell) return report.Mistake("is a weapon without a spell");

    auto checkForgotten = [&](std::string_view field, float mine, float ofSpell) {
        // The weapon's value wins even when it is 0: MaxAmmoCount 0 over a spell's 30 is reported,
        // while 0 over 0 is fine.
        if (mine != 0 || ofSpell == 0) return;
        report.Mistake(fmt::format("{} is 0 and replaces the {} of spell {}", field, ofSpell, PrimarySpellID));
    };
    checkForgotten("SpellPhysicDamageBonus", SpellPhysicDamageBonus, spell->SpellPhysicDamageBonus);
    checkForgotten("MaxAmmoCount", static_cast<float>(MaxAmmoCount), static_cast<float>(spell->MaxAmmoCount));
    checkForgotten("Cooldown", Cooldown, spell->Cooldown);
}

bool EquipmentData::IsDifAttackType(const CharacterData* hero) const {
    // True means a mismatch, unlike in IsWeaponContainHero; without a hero there is none.
    return hero && AttackType != AttackType::None && AttackType != hero->AttackType;
}

bool EquipmentData::IsWeaponContainHero(const CharacterData* hero) const {
    return !hero || TargetHeros.empty() || std::ranges::count(TargetHeros, hero->CharID) > 0;
}

} // namespace game
