/*
 * Checks a monster's spells: the first active one that does damage must use the normal attack
 * logic, and both lists are checked against its character's model.
 */
#include "game/content/rows/MonsterData.h"

#include "game/content/ContentCheck.h"
#include "game/content/ContentDataStorage.h"
#include "game/content/ModelCheck.h"
#include "game/content/rows/CharacterData.h"
#include "game/content/rows/SpellData.h"

namespace game {

void MonsterData::Check(RowReport& report) const {
    for (int id : OverrideActiveSkillIDs) {
        const SpellData* attack = report.Storage().SpellDatas.Find(id);
        // Unknown ids and harmless spells don't count as the first attack, so the search goes on.
        if (!attack || !Has(attack->ActionFlags, SpellActionFlag::Damage)) continue;
        if (!attack->UseNormalAttackLogic) {
            report.Mistake(
                fmt::format("nobody can dodge its first attack, because spell {} lacks UseNormalAttackLogic", id));
        }
        // Later attacks may lack UseNormalAttackLogic.
        break;
    }
    const CharacterData* character = report.Storage().CharacterDatas.Find(CharacterID);
    if (!character) return;
    CheckSpellsOnModel(*character, OverrideActiveSkillIDs, report);
    CheckSpellsOnModel(*character, OverridePassiveSkillIDs, report);
}

} // namespace game
