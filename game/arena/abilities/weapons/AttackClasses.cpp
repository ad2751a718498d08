#include "engine/assets/Classes.h"
#include "game/arena/abilities/weapons/MeleeAttacks.h"
#include "game/arena/abilities/weapons/RangeAttacks.h"

namespace arena {

void AddAttackClasses(engine::Classes& classes) {
    classes.Add<FrozenNeedleAttackSpell>();
    classes.Add<GunAttackSpell>();
    classes.Add<LyAttackSpell>();
    classes.Add<MeleeAttackSpell>();
    classes.Add<RangeAttackSpell>();
    classes.Add<ShotgunAttackSpell>();
    classes.Add<TripleFurryAttackSpell>();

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
