#include "game/combat/core/units/LevelUpIngame.h"

#include "game/combat/core/units/AttackableUnit.h"
#include "game/content/ContentManager.h"
#include "game/content/helpers/CharacterDataHelper.h"
#include "game/content/helpers/GameDataHelper.h"
#include "game/content/rows/LevelUpIngameData.h"

namespace game {

std::optional<CharacterStatsModifier> LeveUpIngame::GetCharacterStatModifier() const {
    if (!Data) return {};
    return CharacterDataHelper::GetStatModifiers(GameDataHelper::GetStats(Data->GainStatIds, Data->GainStatValues));
}

NormalLevelUpIngameSystem::NormalLevelUpIngameSystem(AttackableUnit& character)
    : Character(&character),
      LevelUpIngame{ContentManager::Instance()->GetLevelUpIngameData(character.CharData().CharID)} {}

} // namespace game
