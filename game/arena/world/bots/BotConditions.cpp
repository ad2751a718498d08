/*
 * Answers the yes-or-no questions of a bot's behaviour tree. A condition here decides within its
 * tick and returns Success or Failure. Those that ask about the hero reach it through `botScript`,
 * which `OnAwake` finds, and the script's supporter; the game state check asks the match
 * controller instead.
 */
#include "game/arena/world/bots/BotConditions.h"

#include "game/arena/entities/LyHero.h"
#include "game/arena/session/core/GameController.h"

#include <fmt/format.h>
#include <stdexcept>

namespace arena {

TreeResult ArenaBotCheckTargetIsInRange::OnTick() {
    if (!*target) return TreeResult::Failure;
    const float reach = useCharacterRange ? Hero().GetSightRange() : *range;
    // Compares squared lengths, edge included and height counted: with a reach of 5, a target 3
    // along x and 4 along z away gives 25 <= 25 and succeeds.
    return SuccessIf(IsWithin((*target)->GetTransform().Position(), reach));
}

TreeResult ArenaCharacterActiveSpellReadyCheck::OnTick() {
    AArenaSpell* spell = Hero().GetActiveSpellByIndex(skillSlot);
    if (!spell) throw std::invalid_argument(fmt::format("Character don't have spell at slot <{}>", *skillSlot));
    return SuccessIf(Hero().CanCastSpell(spell));
}

TreeResult ArenaCharacterStatusCheck::OnTick() {
    // `Hero()` goes through both the script and its supporter, so a lack of either has to fail
    // first.
    if (!botScript || !botScript->Supporter()) return TreeResult::Failure;
    // A `checkValue` of false succeeds while the status is absent.
    return SuccessIf(Hero().Statuses().GetStatusValue(statusType) == *checkValue);
}

TreeResult ArenaCheckTargetIsAvailable::OnTick() {
    const ArenaEntity* entity = *target ? (*target)->GetComponent<ArenaEntity>() : nullptr;
    const auto* character = dynamic_cast<const ArenaCharacter*>(entity);
    // Something that is no character can't be dead here; it stays available until it is removed.
    return SuccessIf(entity && !entity->IsRemoved() && !(character && character->IsDead()));
}

TreeResult ArenaGameStateCheck::OnTick() {
    const AGameController* controller = AGameController::Instance();
    return SuccessIf(controller && controller->GetCurrentState() == *state);
}

TreeResult ArenaLyIsSkill3Active::OnTick() {
    const auto* ly = dynamic_cast<const LyHero*>(&Hero());
    return SuccessIf(ly && ly->IsAffectingSkill3());
}

} // namespace arena
