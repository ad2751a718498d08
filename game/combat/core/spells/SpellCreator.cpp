/*
 * Makes spells in two ways: a row that names a script goes by that name to the script registry,
 * and other rows get a plain spell. Both ways end in Construct with the owner, the row and the
 * equipment, so the caller receives a spell that is already set up.
 */
#include "game/combat/core/spells/SpellCreator.h"

#include "game/combat/core/spells/Spell.h"
#include "game/combat/core/spells/SpellActions.h"

#include <stdexcept>

namespace game {

std::shared_ptr<Spell> SpellCreator::CreateSpell(AttackableUnit* owner, const SpellData* row,
                                                 BaseEquipment* equipment) {
    if (!row) return nullptr;
    if (!row->OverrideLogicScript.empty()) return CreateSpell(row->OverrideLogicScript, owner, *row, equipment);

    auto spell = std::make_shared<Spell>();
    spell->Construct(owner, *row, equipment);
    return spell;
}

std::shared_ptr<Spell> SpellCreator::CreateSpell(std::string_view className, AttackableUnit* owner,
                                                 const SpellData& row, BaseEquipment* equipment) {
    std::shared_ptr<Spell> spell = Scripts::Create(className);
    if (!spell) throw std::invalid_argument("not implement spell " + std::string(className));
    // Not every script has a check. Where there is one, it sees the row before Construct does.
    if (const auto checkRow = scriptCatalog->Find(ScriptKind::Spell, className)->checkRow) checkRow(row);
    spell->Construct(owner, row, equipment);
    return spell;
}

std::unique_ptr<ISpellAction> SpellCreator::CreateSpellCustomAction(std::string_view name) {
    throw std::invalid_argument("Not implement spell custom action " + std::string(name));
}

} // namespace game
