#include "game/content/rows/MonsterData.h"

#include "game/content/ContentCheck.h"
#include "game/content/ContentDataStorage.h"
#include "game/content/ModelCheck.h"
#include "game/content/rows/CharacterData.h"

namespace game {

void MonsterData::Check(RowReport& report) const {
    const CharacterData* character = report.Storage().CharacterDatas.Find(CharacterID);
    if (!character) return;
    CheckSpellsOnModel(*character, OverrideActiveSkillIDs, report);
    CheckSpellsOnModel(*character, OverridePassiveSkillIDs, report);
}

} // namespace game
