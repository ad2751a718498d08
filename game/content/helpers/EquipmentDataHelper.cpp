#include "game/content/helpers/EquipmentDataHelper.h"

#include "game/content/ContentManager.h"
#include "game/content/ResourceType.h"
#include "game/content/helpers/CharacterDataHelper.h"
#include "game/content/rows/EquipRarityUpData.h"
#include "game/core/IUserInventory.h"

namespace game {
namespace {

constexpr ResourceType currencies[]{ResourceType::Energy, ResourceType::Gold, ResourceType::Diamond};

} // namespace

std::string EquipmentDataHelper::GetEquipmentRarityVfx(EquipmentSize size, EquipmentRarity rarity) {
    return fmt::format("VFX_Equipment_{}_{}", engine::EnumName(size), engine::EnumName(rarity));
}

std::vector<StatModifier> EquipmentDataHelper::GetEquipmentStatModifiers(std::span<const EquipmentData* const> items) {
    std::vector<StatModifier> modifiers;
    for (const EquipmentData* item : items) {
        if (!item) continue;
        for (std::size_t i = 0; i < item->BonusStatIDs.size(); i++) {
            int id = item->BonusStatIDs[i];
            const StatAddedConfig* bonus = ContentManager::Instance()->GetStatAddedConfig(id);
            if (!bonus) throw ContentError(fmt::format("equipment {} has the bonus {}, which is no row", item->ID, id));
            auto value = static_cast<float>(item->BonusStatValues.at(i));
            modifiers.push_back(CharacterDataHelper::CreateStatModifier(*bonus, value));
        }
    }
    return modifiers;
}

float EquipmentDataHelper::GetBonusRarity(int equipment, int rarity) {
    auto steps = ContentManager::Instance()->Storage.EquipRarityUpData.Find(equipment);
    if (steps.empty()) throw ContentError(fmt::format("Equipment {} has no rarity steps", equipment));
    float bonus = 0;
    for (const EquipRarityUpData* step : steps) {
        if (step->RarityID <= rarity) bonus += step->BaseValueBonus;
    }
    return bonus;
}

bool EquipmentDataHelper::IsHaveNewGameItem(const IUserInventory& inventory) {
    return std::ranges::any_of(inventory.DicItemByItem(), [](const auto& entry) {
        const SavedInventoryItem& item = entry.second;
        return item.isNew && item.count > 0 && std::ranges::count(currencies, ResourceType(item.id)) == 0;
    });
}

} // namespace game
