#include "game/combat/core/spells/SpellCreator.h"
#include "game/combat/scripts/passives/EventPassives.h"

namespace game {

void AddPassiveSpells() {
    SpellCreator::Add<BaseStackBuffPassiveSpell>();
    SpellCreator::Add<Headshot>();
    SpellCreator::Add<SpawnMonsterAfterDie>();
}

} // namespace game
