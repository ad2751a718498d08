#include "game/combat/scripts/effects/GrantEffects.h"

#include "game/combat/core/GameplayHelper.h"
#include "game/combat/core/spells/Spell.h"
#include "game/combat/core/spells/SpellCreator.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/content/ContentManager.h"

#include <array>

namespace game {

void AddBuffEffect::Grant() const {
    GameplayHelper::TriggerTakeBuffAction({.BuffID = buffShouldAddId, .From = FromUnit, .Target = TargetUnit});
}

AddSpellEffect::AddSpellEffect(const BuffEffectSetup& setup) : ABuffEffect(setup) {
    const SpellData* row = ContentManager::Instance()->GetSpellData(Truncated(setup.data.Cookie1));
    if (row) SpellShouldAdd = SpellCreator::CreateSpell(&setup.target, row);
}

void AddSpellEffect::OnAdd() {
    if (TargetUnit && SpellShouldAdd) TargetUnit->AddSpell(SpellShouldAdd, false);
}

void AddSpellEffect::OnEnd() {
    if (TargetUnit) TargetUnit->RemoveSpell(Truncated(BuffEffectData.Cookie1));
}

void UpgradeSpell::OnAdd() {
    const auto& row = BuffEffectData;
    auto spell = TargetUnit ? TargetUnit->GetSpellByID(Truncated(row.Cookie1)) : nullptr;
    if (spell) spell->TakeUpgrade(std::array{row.Cookie2, row.Cookie3, row.Cookie4, row.Cookie5, row.Cookie6});
}

void BuffVfxPlayer::OnTrigger() {
    if (!TargetUnit) return;
    PlayVfx(Truncated(BuffEffectData.Cookie1), TargetUnit->Position(), glm::identity<glm::quat>(), FromUnit.Get(),
            TargetUnit.Get());
}

void CooldownBuffEffect::OnTrigger() {
    if (!TargetUnit) return;
    for (const auto& [slot, spell] : TargetUnit->Spells()) {
        float perStack = BuffEffectData.Cookie1 + spell->CurrentCooldown * BuffEffectData.Cookie2 / 100;
        spell->SetCurrentCooldown(spell->CurrentCooldown - perStack * static_cast<float>(StackCount));
    }
}

} // namespace game
