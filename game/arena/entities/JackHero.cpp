#include "game/arena/entities/JackHero.h"

#include "game/arena/abilities/framework/ArenaSpell.h"

namespace arena {

bool JackHero::CanCastSpell(AArenaSpell* spell) const {
    const auto* skill = dynamic_cast<const IJackSkill*>(spell);
    if (!skill || spell != CastingSpell()) return ArenaHero::CanCastSpell(spell);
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
        if (auto* skill = dynamic_cast<IJackSkill*>(spell.Get())) skill->Unlock();
    }
}

void JackHero::SetHidingHead(bool isHiding) {
    isHidingHead = isHiding;
    ClientRpcShowHead(isHiding);
}

void JackHero::DoShowHead(bool isHiding) {
    isHidingHead = isHiding;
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
