#include "game/content/progression/RarityService.h"

#include "game/content/ContentManager.h"
#include "game/content/helpers/CharacterDataHelper.h"
#include "game/content/helpers/GameDataHelper.h"
#include "game/content/rows/RarityData.h"
#include "game/content/rows/RarityUpData.h"

#include <algorithm>

namespace game {

const RarityData* RarityService::GetRarityData(int id, bool isNft) {
    const ContentDataStorage& content = ContentManager::Instance()->Storage;
    return (isNft ? content.RarityNFTData : content.RarityData).Find(id);
}

const RarityUpData* RarityService::GetRarityUp(int hero, int rarity) {
    auto steps = ContentManager::Instance()->Storage.RarityUpData.Find(hero);
    auto found = std::ranges::find(steps, rarity, &RarityUpData::RarityID);
    return found == steps.end() ? nullptr : *found;
}

CharacterStatsModifier RarityService::GetRarityUpStat(const RarityUpData& rarity) {
    return CharacterDataHelper::GetStatModifiers(GameDataHelper::GetStats(rarity.StatIDs, rarity.StatValues));
}

} // namespace game
