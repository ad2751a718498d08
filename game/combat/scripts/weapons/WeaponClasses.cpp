#include "game/combat/core/spells/SpellCreator.h"
#include "game/combat/scripts/weapons/MeleeWeapons.h"
#include "game/combat/scripts/weapons/RangedWeapons.h"

namespace game {

void AddWeaponSpells() {
    SpellCreator::Add<CaneShootSpell>();
    SpellCreator::Add<HammerSpell>();
    SpellCreator::Add<NFTBatonSpell>();
    SpellCreator::Add<NFTDaggerSpell>();
    SpellCreator::Add<NFTNeedleSpell>();
    SpellCreator::Add<NFTPistolSpell>();
    SpellCreator::Add<NFTUziSpell>();
    SpellCreator::Add<RifleSpell>();
    SpellCreator::Add<ShootSpell>();
    SpellCreator::Add<ShotgunSpell>();
    SpellCreator::Add<WeaponKnifeSpell>();
}

} // namespace game
