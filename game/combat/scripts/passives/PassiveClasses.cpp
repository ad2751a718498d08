#include "game/combat/core/spells/SpellCreator.h"
#include "game/combat/scripts/passives/BlockShield.h"
#include "game/combat/scripts/passives/BodyShield.h"
#include "game/combat/scripts/passives/ElementalBalls.h"
#include "game/combat/scripts/passives/EventPassives.h"

namespace game {

void AddPassiveSpells() {
    SpellCreator::Add<BaseStackBuffPassiveSpell>();
    SpellCreator::Add<BlockShield>();
    SpellCreator::Add<BodyShield>();
    SpellCreator::Add<FireBall>();
    SpellCreator::Add<Headshot>();
    SpellCreator::Add<IceBall>();
    SpellCreator::Add<PoisonBall>();
    SpellCreator::Add<ShockBall>();
    SpellCreator::Add<SpawnMonsterAfterDie>();
}

} // namespace game
