/*
 * Ties a bot's behaviour tree to its hero: `LinkHandler` subscribes to the hero's death, which
 * switches the tree off, and to its statuses, which hold or free the walking agent.
 */
#include "game/arena/world/bots/BaseBotScript.h"

#include "engine/trees/BehaviorTree.h"
#include "game/arena/entities/ArenaCharacter.h"
#include "game/arena/world/bots/CharacterAISupporter.h"

namespace arena {

void BaseBotScript::LinkHandler(CharacterAISupporter& newSupporter) {
    // Without this, a hero linked earlier would still switch the tree off by its death.
    if (supporter) {
        supporter->ControllingCharacter().onUnitDie.RemoveAllOf(this);
        supporter->ControllingCharacter().Statuses().onStatusesChanged.RemoveAllOf(this);
    }
    supporter = &newSupporter;
    supporter->ControllingCharacter().onUnitDie.Add(this, &BaseBotScript::OnCharacterDie);
    supporter->ControllingCharacter().Statuses().onStatusesChanged.Add(this, &BaseBotScript::OnStatusesChanged);
}

void BaseBotScript::OnCharacterDie(ArenaEntity*, ArenaEntity*) {
    if (auto* tree = GetComponent<engine::BehaviorTree>()) tree->SetEnabled(false);
    supporter->StopMoving();
}

void BaseBotScript::OnStatusesChanged() {
    const CharacterStatusesController& statuses = supporter->ControllingCharacter().Statuses();
    // Worked out from all three each time, so the end of a stun doesn't free a hero that is still
    // locked.
    const bool isBlocked = statuses.GetStatusValue(CharacterStatusType::Stun) ||
                           statuses.GetStatusValue(CharacterStatusType::Knockback) ||
                           statuses.GetStatusValue(CharacterStatusType::LockMovement);
    supporter->SetAIAgentCanMove(!isBlocked);
    supporter->SetAIAgentIsStopped(isBlocked);
}

} // namespace arena
