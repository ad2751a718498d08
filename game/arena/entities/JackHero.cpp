/*
 * Keeps skills that share the hero's one head out of each other's way, and shows or hides that
 * head. Skills are found by casting the hero's spells to IJackSkill, so other spells are never
 * locked here. The hidden state is stored on both sides, for joining clients and for models that
 * load later.
 */
#include "game/arena/entities/JackHero.h"

#include "game/arena/abilities/framework/ArenaSpell.h"

#include <algorithm>

namespace arena {

bool JackHero::CanCastSpell(AArenaSpell* spell) const {
    const auto* skill = dynamic_cast<const IJackSkill*>(spell);
    if (!skill || spell != CastingSpell()) return ArenaHero::CanCastSpell(spell);
    // A recast is judged by the skill itself instead of the base class.
    return !IsDisabled() && Is(CharacterStatusType::CanCastSpell) && skill->AbleToRecast();
}

void JackHero::LockOtherSkills(const IJackSkill* except) {
    for (const auto& [slot, spell] : spells) {
        auto* skill = dynamic_cast<IJackSkill*>(spell.Get());
        if (skill && skill != except) skill->Lock();
    }
}

void JackHero::UnlockSkills() {
    for (const auto& [slot, spell] : spells) {
        auto* skill = dynamic_cast<IJackSkill*>(spell.Get());
        // If only skill A has the head, A is unlocked, while the others stay as they are.
        if (skill && !IsHeadTaken(skill)) skill->Unlock();
    }
}

bool JackHero::IsHeadTaken(const IJackSkill* except) const {
    return std::ranges::any_of(spells, [except](const auto& slot) {
        const auto* skill = dynamic_cast<const IJackSkill*>(slot.second.Get());
        return skill && skill != except && skill->HasHead();
    });
}

void JackHero::SetHidingHead(bool isHiding) {
    isHidingHead = isHiding;
    ClientRpcShowHead(isHiding);
}

void JackHero::DoShowHead(bool isHiding) {
    isHidingHead = isHiding;
    // The part may be missing while no model is loaded; the stored value is then applied by
    // InitGraphic.
    if (engine::SceneObject* head = GetModelPart("Head")) head->SetActive(!isHiding);
}

void JackHero::InitGraphic(engine::SceneObject& newModel) {
    ArenaHero::InitGraphic(newModel);
    DoShowHead(isHidingHead);
}

void JackHero::ServerSyncData(engine::ConnectionId connection) {
    ArenaHero::ServerSyncData(connection);
    TargetRpcShowHead(connection, isHidingHead);
}

} // namespace arena
