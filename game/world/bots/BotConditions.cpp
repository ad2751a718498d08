#include "game/world/bots/BotConditions.h"

#include "game/combat/core/NormalGameControllerStates.h"
#include "game/combat/core/spells/Spell.h"
#include "game/combat/core/stats/CharacterStats.h"
#include "game/combat/core/stats/CharacterStatus.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/core/GameHelper.h"

using namespace engine;

namespace game {

TreeResult BotDied::OnTick() {
    return SuccessIf(Unit().IsDead());
}

TreeResult IsDisabled::OnTick() {
    return SuccessIf(Unit().Status().Stun.GetValue());
}

TreeResult MainCharacterDied::OnTick() {
    const AttackableUnit* hero = Hero();
    return SuccessIf(!hero || hero->IsDead());
}

TreeResult CharacterIsInRangeOfSpell::OnTick() {
    const auto spell = useSlot ? BotCharacter().GetSpellBySlot(slot) : BotCharacter().GetSpellByID(spellId);
    const AttackableUnit* hero = Hero();
    return SuccessIf(spell && hero &&
                     glm::distance(hero->Position(), Unit().Position()) < spell->GetCastRange() * rangeModified);
}

TreeResult CompareDistanceFromLocalCharacter::OnTick() {
    const AttackableUnit* hero = Hero();
    if (!hero) return TreeResult::Failure;
    const glm::vec3 way = hero->Position() - Unit().Position();
    return SuccessIf(way.x * way.x + way.z * way.z <= *distance * *distance);
}

TreeResult CompareCurrentBotHP::OnTick() {
    if (compareType < CompareType::NotEqual || compareType > CompareType::LargeOrEqual) return TreeResult::Failure;
    const CharacterStats& stats = Unit().Stats();
    return SuccessIf(*usePercent ? Compare(stats.GetCurrentHealthPointPercent(), compareType, *percentValue)
                                 : Compare(stats.CurrentHealthPoint, compareType, *flatValue));
}

TreeResult CompareChance::OnTick() {
    return SuccessIf(GameHelper::Chance(chance));
}

TreeResult CompareCurrentGameState::OnTick() {
    return SuccessIf(NormalGameControllerStates::Current() == state);
}

} // namespace game
