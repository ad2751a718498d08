#include "game/world/bots/BotController.h"

#include "engine/trees/BehaviorTree.h"
#include "game/combat/core/AttackableUnitVariable.h"
#include "game/combat/core/records/DamageInfo.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/core/events/APIEventManager.h"

namespace game {

std::shared_ptr<Spell> BotController::GetSpellByID(int spellID) const {
    return attackableUnit->GetSpellByID(spellID);
}

std::shared_ptr<Spell> BotController::GetSpellBySlot(std::uint8_t slot) const {
    return attackableUnit->GetSpellBySlot(slot);
}

AttackableUnit* BotController::FindLocalCharacter() const {
    return localCharacterVariable->Value().Get();
}

void BotController::OnEnabled() {
    APIEventManager::Dispatcher().RegisterListener(EventID::AfterTakeDamageEvent, this,
                                                   &BotController::OnAfterTakeDamage);
}

void BotController::OnDisabled() {
    APIEventManager::Dispatcher().RemoveListener(EventID::AfterTakeDamageEvent, this,
                                                 &BotController::OnAfterTakeDamage);
}

void BotController::OnAfterTakeDamage(const DamageInfo& hit) {
    if (hit.TargetUnit != attackableUnit || hit.IsBlocked || hit.IsMissed) return;
    if (auto* tree = GetComponent<engine::BehaviorTree>()) tree->SetVariable(takeDamageVariableName, true);
}

} // namespace game
