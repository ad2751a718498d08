/*
 * Puts the weapon attack spells, and after them the Scriptable data records that attacks read
 * their settings from, into the engine's class registry in a single call.
 */
#include "engine/assets/Classes.h"
#include "game/arena/abilities/weapons/NftGunAttacks.h"
#include "game/arena/abilities/weapons/NftMeleeAttacks.h"

namespace arena {

void AddAttackClasses(engine::Classes& classes) {
    classes.Add<FrozenNeedleAttackSpell>();
    classes.Add<GunAttackSpell>();
    classes.Add<LyAttackSpell>();
    classes.Add<MeleeAttackSpell>();
    classes.Add<NftBatonAttackSpell>();
    classes.Add<NftDaggerAttackSpell>();
    classes.Add<NftNeedleAttackSpell>();
    classes.Add<NftPistolAttackSpell>();
    classes.Add<NftUziAttackSpell>();
    classes.Add<PoisonDaggerAttackSpell>();
    classes.Add<RangeAttackSpell>();
    classes.Add<ShotgunAttackSpell>();
    classes.Add<StaggerStrikeAttackSpell>();
    classes.Add<TripleFurryAttackSpell>();

    // The records don't pair one to one with the spells above. GunAttackSpell, for example, has no
    // record of its own in this list: the range code it builds on reads its settings as a
    // ScriptableRangeAttackSpell.
    classes.Add<ScriptableFrozenNeedleAttackSpell>();
    classes.Add<ScriptableLyMeleeAttackSpell>();
    classes.Add<ScriptableMeleeAttackSpell>();
    classes.Add<ScriptableNftBatonAttackSpell>();
    classes.Add<ScriptableNftDaggerAttackSpell>();
    classes.Add<ScriptableNftNeedleAttackSpell>();
    classes.Add<ScriptableNftPistolAttackSpell>();
    classes.Add<ScriptableNftUziAttackSpell>();
    classes.Add<ScriptablePoisonDaggerAttackSpellData>();
    classes.Add<ScriptableRangeAttackSpell>();
    classes.Add<ScriptableStaggerStrikeAttackSpellData>();
}

} // namespace arena
