#include "game/meta/heroes/widgets/CostStrips.h"

#include "game/backend/models/HeroModels.h"
#include "game/content/ContentManager.h"
#include "game/content/progression/EquipService.h"
#include "game/content/progression/RarityService.h"
#include "game/content/rows/EquipLevelUpData.h"
#include "game/content/rows/GameItem.h"
#include "game/content/rows/LevelUpData.h"
#include "game/content/rows/RarityData.h"
#include "game/content/rows/RarityUpData.h"
#include "game/meta/heroes/HeroProgress.h"
#include "game/player/UserInventoryManager.h"
#include "game/session/HeroInfoViewModel.h"
#include "game/ui/lookups/ExtensionUI.h"

using namespace engine;

namespace game {

static std::int64_t CountOwned(const GameItem& item) {
    const SavedInventoryItem* saved = UserInventoryManager::Instance().UserInventory.TryGetItem(item.ID);
    return saved ? saved->count : 0;
}

void PartItemUpgradeMat::Init(const SavedInventoryItem& saved) {
    if (const GameItem* item = ContentManager::Instance()->GetGameItem(saved.id)) Init(*item, saved.count);
}

void PartItemUpgradeMat::Init(const GameItem& item, double amount) {
    const RarityData* rarity = RarityService::GetRarityData(static_cast<int>(item.Rarity), false);
    imgIcon->sprite = item.IconPath;
    imgRarity->sprite = rarity ? rarity->EquipIconPath : defaultFrameRarity;
    txtAmount->text = fmt::format("{}", amount);
}

void PartItemUpgradeMat::InitAsCost(const GameItem& item, int needed) {
    const std::int64_t owned = CountOwned(item);
    Init(item, needed);
    txtAmount->text = fmt::format("{}/<color={}>{}", owned, owned < needed ? "#FF6D3F" : "#71FF3F", needed);
}

void BasePartItemConsume::ShowCost(const ItemCounts& cost) {
    btnCoin->GetObject().SetActive(false);
    btnDiamond->GetObject().SetActive(false);
    std::vector<std::pair<const GameItem*, int>> materials;
    for (const auto& [item, needed] : cost) {
        const bool isCoin = item->ID == ScriptableUserInventory::coinId;
        if (!isCoin && item->ID != ScriptableUserInventory::gemId) {
            materials.emplace_back(item, needed);
            continue;
        }
        CurrencyButton& price = isCoin ? *btnCoin : *btnDiamond;
        price.GetObject().SetActive(true);
        price.SetAmount(needed, {.maxValue = 0, .silent = true});
        if (CountOwned(*item) < needed) price.SetColor(Rgb(0xFF0000));
    }
    itemMaterailContain->SetActive(!materials.empty());
    ExtensionUI::FillData<PartItemUpgradeMat>(
        *itemMaterailContain, materials,
        [](const auto& material, auto& cell, int) { cell.InitAsCost(*material.first, material.second); });
}

bool PartItemConsumeEquip::IsMaxLevel() const {
    return SavedData && EquipService::IsMaxLevel(SavedData->ingame_id, SavedData->level, SavedData->rarity);
}

void PartItemConsumeEquip::Init() {
    if (!SavedData) return;
    txtHighestLevel->GetObject().SetActive(false);
    GetObject().SetActive(!IsMaxLevel());
    if (!IsMaxLevel()) SetUpgradebleItem(EquipService::GetELevelUp(SavedData->ingame_id, SavedData->level + 1));
}

void PartItemConsumeHero::Init(const HeroInfoViewModel& hero) {
    txtHighestLevel->GetObject().SetActive(false);
    if (!hero.CharacterData()) return;
    const HeroProgress progress(*hero.HeroData);
    if (!progress.IsMaxLevel()) return SetUpgradebleItem(progress.NextLevel());
    if (!progress.IsMaxRarity()) return SetUpgradebleItem(progress.NextRarity());
    ShowCost({});
    txtHighestLevel->GetObject().SetActive(true);
}

void PartItemDetachEquip::Init(const ItemCounts& items) {
    ExtensionUI::FillData<PartItemUpgradeMat>(
        *itemMaterailContain, items, [](const auto& entry, auto& cell, int) { cell.Init(*entry.first, entry.second); });
}

} // namespace game
