#include "game/world/bosses/PineTreeTasks.h"

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "game/combat/core/spells/Spell.h"
#include "game/combat/core/units/AttackableUnit.h"

using namespace engine;

namespace game {
namespace {

constexpr int pineComboSpells[]{87, 97, 98};
constexpr int pineFirstSingleSpell = 88;
constexpr int pineSecondSingleSpell = 89;
constexpr int pineCastsPerPhase = 3;

} // namespace

void PineTreeIdlePhase::OnStart() {
    Unit().PlayAnimation(*animIdle1, 1);
    isComplete = false;
}

TreeResult PineTreeIdlePhase::OnTick() {
    const AttackableUnit* hero = Hero();
    if (!hero) return TreeResult::Failure;
    if (isComplete) {
        cTime += Time::Delta();
        if (cTime >= *timeIdle2) return TreeResult::Success;
    } else if (glm::distance(hero->Position(), Unit().Position()) <= *distance) {
        Unit().PlayAnimation(*animIdle2, 1);
        isComplete = true;
    }
    return TreeResult::Running;
}

bool PineTreeAttacks::CastSpell(int spellId) {
    const std::shared_ptr<Spell> spell = BotCharacter().GetSpellByID(spellId);
    isCastingSpell = TryCastAtHero(spell.get());
    if (isCastingSpell) castEnd = Time::Now() + spell->GetAnimationCastCancelPoint();
    return isCastingSpell;
}

void PineTreeAttacks::CastSpell3() {
    if (CastSpell(pineComboSpells[countSpell3 % std::ssize(pineComboSpells)])) ++countSpell3;
}

bool PineTreeAttacks::FinishWaiting() {
    isCastingSpell = Time::Now() <= castEnd;
    return !isCastingSpell;
}

bool PineTreeAttacks::IsComboComplete() const {
    return countSpell3 >= std::ssize(pineComboSpells);
}

TreeResult PineTreeLastPhase::OnTick() {
    if (isCastingSpell) {
        return FinishWaiting() && countCastSpell >= pineCastsPerPhase ? TreeResult::Success : TreeResult::Running;
    }
    const AttackableUnit* hero = Hero();
    if (!hero) return TreeResult::Running;

    if (glm::distance(hero->Position(), Unit().Position()) > *distance) {
        CastSpell3();
        // The first two ranged casts of its life don't count; every later attempt does.
        if (IsComboComplete()) ++countCastSpell;
    } else if (CastSpell(Random::Chance(0.5) ? pineFirstSingleSpell : pineSecondSingleSpell)) {
        ++countCastSpell;
    }
    return TreeResult::Running;
}

void PineTreeLastPhaseNew::OnStart() {
    attacksLeft = {Attack::Combo, Attack::FirstSingle, Attack::SecondSingle};
    current = Attack::None;
    countSpell3 = 0;
}

TreeResult PineTreeLastPhaseNew::OnTick() {
    if (!isCastingSpell) {
        CastNext();
    } else if (FinishWaiting() && (current != Attack::Combo || IsComboComplete())) {
        UseUpAttack();
    }
    return attacksLeft.empty() ? TreeResult::Success : TreeResult::Running;
}

void PineTreeLastPhaseNew::CastNext() {
    if (current != Attack::Combo) current = Random::Pick(attacksLeft);
    if (current == Attack::Combo) return CastSpell3();
    CastSpell(current == Attack::FirstSingle ? pineFirstSingleSpell : pineSecondSingleSpell);
}

void PineTreeLastPhaseNew::UseUpAttack() {
    std::erase(attacksLeft, std::exchange(current, Attack::None));
}

} // namespace game
