#include "game/content/helpers/EquipmentDataHelper.h"

#include "engine/animation/Animator.h"
#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "game/backend/models/HeroModels.h"
#include "game/combat/core/units/IBodyPartManager.h"
#include "game/content/ContentManager.h"
#include "game/content/ResourceType.h"
#include "game/content/helpers/CharacterDataHelper.h"
#include "game/content/rows/EquipRarityUpData.h"
#include "game/core/IUserEquipInventory.h"
#include "game/core/IUserInventory.h"

using engine::Log;

namespace game {
namespace {

constexpr ResourceType currencies[]{ResourceType::Energy, ResourceType::Gold, ResourceType::Diamond};

const EquipmentData* RowOf(const EquipmentDataModel& item) {
    return ContentManager::Instance()->GetEquipmentData(item.ingame_id);
}

} // namespace

std::string EquipmentDataHelper::GetEquipmentRarityVfx(EquipmentSize size, EquipmentRarity rarity) {
    return fmt::format("VFX_Equipment_{}_{}", engine::EnumName(size), engine::EnumName(rarity));
}

std::vector<const EquipmentData*> EquipmentDataHelper::GetEquipmentBasedHeroData(const HeroDataModel& hero) {
    std::vector<const EquipmentData*> rows;
    for (const HeroEquipmentDataModel& worn : hero.equipped) {
        rows.push_back(worn.equipment ? RowOf(*worn.equipment) : nullptr);
    }
    return rows;
}

EquipmentDataModel* EquipmentDataHelper::GetEquipModelByData(const EquipmentData& row, const HeroDataModel& hero) {
    for (const HeroEquipmentDataModel& worn : hero.equipped) {
        if (worn.equipment && worn.equipment->ingame_id == row.ID) return worn.equipment.get();
    }
    return nullptr;
}

EquipmentDataModel* EquipmentDataHelper::GetItemEquip(const HeroDataModel& hero, EquipmentType type) {
    for (const HeroEquipmentDataModel& worn : hero.equipped) {
        if (!worn.equipment) {
            Log::Error("data = null or data.equipment = null");
            continue;
        }
        const EquipmentData* row = RowOf(*worn.equipment);
        if (row && row->EquipmentType == type) return worn.equipment.get();
    }
    return nullptr;
}

engine::OrderedMap<int, int> EquipmentDataHelper::GetNumberEquipSetBasedHeroData(const HeroDataModel& hero) {
    engine::OrderedMap<int, int> pieces;
    for (const HeroEquipmentDataModel& worn : hero.equipped) {
        if (!worn.equipment) {
            Log::Error("item = null or item.equipment = null");
            continue;
        }
        if (const EquipmentData* row = RowOf(*worn.equipment)) pieces[row->SetID]++;
    }
    return pieces;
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
    float bonus = 0;
    for (const EquipRarityUpData* step : ContentManager::Instance()->Storage.EquipRarityUpData.Find(equipment)) {
        if (step->RarityID <= rarity) bonus += step->BaseValueBonus;
    }
    return bonus;
}

bool EquipmentDataHelper::IsHighestEquip(const IUserEquipInventory& inventory, const CharacterData* selectedHero) {
    return std::ranges::any_of(inventory.EquipDataModels(), [&](const std::shared_ptr<EquipmentDataModel>& item) {
        const EquipmentData* row = RowOf(*item);
        if (!row || inventory.IsEquipedByOtherCharacter(*item)) return false;
        bool suits = row->EquipmentType != EquipmentType::Weapon || row->IsMatchEquip(selectedHero);
        return suits && inventory.IsHighestRarity(*item);
    });
}

bool EquipmentDataHelper::IsHaveNewItem(const ListEquipmentDataModel* items) {
    if (items) return std::ranges::any_of(items->data, [](const auto& item) { return item->is_new; });
    Log::Error("null view model ListEquipmentDataModel");
    return false;
}

bool EquipmentDataHelper::IsHaveNewGameItem(const IUserInventory& inventory) {
    return std::ranges::any_of(inventory.DicItemByItem(), [](const auto& entry) {
        const SavedInventoryItem& item = entry.second;
        return item.isNew && item.count > 0 && std::ranges::count(currencies, ResourceType(item.id)) == 0;
    });
}

engine::SceneObject* EquipmentDataHelper::HandleArthurCane(std::string_view animatorName, engine::SceneObject& model,
                                                           std::string_view anim) {
    auto* parts = model.GetComponent<IBodyPartManager>();
    engine::SceneObject* sword = parts ? parts->GetBodyPart("Sword") : nullptr;
    if (!sword) return nullptr;
    bool isCane = animatorName.find("Cane") != animatorName.npos;
    sword->SetActive(isCane);
    if (!isCane) return nullptr;
    if (auto* animator = sword->GetComponent<engine::Animator>()) animator->SetFlag(anim, true);
    return sword;
}

} // namespace game
