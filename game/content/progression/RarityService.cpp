/*
 * Looks up rarity rows and a hero's rarity steps, and checks what the steps cost. Ordinary and NFT
 * rarities lie in separate tables, so an id means something only together with isNft. A step from
 * GetRarityUp can go straight to RarityUp even when null, since CanPay then refuses it.
 */
#include "game/content/progression/RarityService.h"

#include "game/content/ContentManager.h"
#include "game/content/helpers/CharacterDataHelper.h"
#include "game/content/helpers/GameDataHelper.h"
#include "game/content/progression/UpgradeCost.h"
#include "game/content/rows/RarityData.h"
#include "game/content/rows/RarityUpData.h"

#include <algorithm>
#include <cctype>

namespace game {

const RarityData* RarityService::GetRarityData(int id, bool isNft) {
    const ContentDataStorage& content = ContentManager::Instance()->Storage;
    return (isNft ? content.RarityNFTData : content.RarityData).Find(id);
}

const RarityData* RarityService::GetRarityData(std::string_view name) {
    // Takes an unsigned char because std::tolower is undefined for negative values other than EOF,
    // which a plain char can hold.
    const auto lower = [](unsigned char letter) { return std::tolower(letter); };
    for (const RarityData* row : ContentManager::Instance()->Storage.RarityData.Rows()) {
        // Whole names are compared, so "rare" finds "Rare" but "rar" doesn't. An empty name
        // matches no row.
        if (!name.empty() && std::ranges::equal(row->Name, name, {}, lower, lower)) return row;
    }
    return nullptr;
}

const RarityUpData* RarityService::GetRarityUp(int hero, int rarity) {
    auto steps = ContentManager::Instance()->Storage.RarityUpData.Find(hero);
    auto found = std::ranges::find(steps, rarity, &RarityUpData::RarityID);
    return found == steps.end() ? nullptr : *found;
}

CharacterStatsModifier RarityService::GetRarityUpStat(const RarityUpData& rarity) {
    return CharacterDataHelper::GetStatModifiers(GameDataHelper::GetStats(rarity.StatIDs, rarity.StatValues));
}

bool RarityService::IsEnoughItemUpgrde(const RarityUpData* rarity, const IUserInventory& inventory) {
    return CanPay(inventory, rarity);
}

void RarityService::RarityUp(const RarityUpData* rarity, const IUserInventory& inventory,
                             const std::function<void(int)>& onSuccess) {
    if (CanPay(inventory, rarity) && onSuccess) onSuccess(rarity->RarityID);
}

} // namespace game
