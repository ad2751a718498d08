/*
 * Registers the passives and their records with the engine's class list.
 */
#include "engine/assets/Classes.h"
#include "game/arena/abilities/passives/HeroPassives.h"

namespace arena {

void AddPassiveClasses(engine::Classes& classes) {
    // Only the concrete passives are listed. Shared bases such as `LostHpPassiveSpell` are
    // abstract and can't be created.
    classes.Add<BattleFrenzy>();
    classes.Add<Berserker>();
    classes.Add<BurningStrike>();
    classes.Add<DeadlyPrecision>();
    classes.Add<EscapeArtist>();
    classes.Add<FinalFocus>();
    classes.Add<HealingFactor>();
    classes.Add<HeavyBlow>();
    classes.Add<LifeStealer>();
    classes.Add<RagingSpirit>();
    classes.Add<SnapFreeze>();
    classes.Add<ToxicTouch>();

    // One record for each passive above, in the same order. A new passive needs a line in both
    // lists, since its code reads its numbers through its record type.
    classes.Add<NftPassiveBattleFrenzyData>();
    classes.Add<NftPassiveBerserkerData>();
    classes.Add<NftPassiveBurningStrikeData>();
    classes.Add<NftPassiveDeadlyPrecisionData>();
    classes.Add<NftPassiveEscapeArtistData>();
    classes.Add<NftPassiveFinalFocusData>();
    classes.Add<NftPassiveHealingFactorData>();
    classes.Add<NftPassiveHeavyBlowData>();
    classes.Add<NftPassiveLifeStealerData>();
    classes.Add<NftPassiveRagingSpiritData>();
    classes.Add<NftPassiveSnapFreezeData>();
    classes.Add<NftPassiveToxicTouchData>();
}

} // namespace arena
