#include "game/content/rows/CharacterStatsData.h"

#include "game/content/ContentCheck.h"
#include "game/content/ContentDataStorage.h"
#include "game/content/rows/CharacterData.h"

namespace game {

void CharacterStatsData::Check(RowReport& report) const {
    const CharacterData* character = report.Storage().CharacterDatas.Find(CharID);
    bool isHero = character && character->CharacterType == CharacterType::Champion;
    // Monsters have these from their level and their own row.
    if (isHero && (MaxHP <= 0 || Attack <= 0 || MoveSpeed <= 0)) {
        report.Mistake("a hero needs MaxHP, Attack and MoveSpeed");
    }
}

} // namespace game
