#include "game/player/ScriptableUserEquipInventory.h"

#include "engine/core/Log.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/models/HeroModels.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/EquipmentData.h"
#include "game/session/APIData.h"
#include "game/session/EquipmentViewModel.h"
#include "game/session/HeroInfoViewModel.h"
#include "game/session/ListHeroViewModel.h"

#include <tuple>

namespace game {
namespace {

constexpr int topRarity = 4; // whoever wears something above it needs nothing better
constexpr EquipmentType gearSlots[]{EquipmentType::Gloves,   EquipmentType::Boots, EquipmentType::Backpack,
                                    EquipmentType::Necklace, EquipmentType::Armor, EquipmentType::Hat};

const ScriptableUserEquipInventory::Items noItems;

/// None for an item that the content doesn't know.
const EquipmentData* RowOf(const EquipmentDataModel& item) {
    const auto& content = ContentManager::Instance();
    return content ? content->GetEquipmentData(item.ingame_id) : nullptr;
}

bool IsOfType(const EquipmentDataModel& item, EquipmentType type) {
    const EquipmentData* row = RowOf(item);
    return row && row->EquipmentType == type;
}

const HeroDataModel* SelectedHero() {
    auto hero = APIManager::Data().VmListHero->SelectedHero();
    return hero ? hero->HeroData.get() : nullptr;
}

} // namespace

void ScriptableUserEquipInventory::Init() {
    dicEquipDataById.clear();
    equipDataByType.clear();
    Add(EquipDataModels());
}

void ScriptableUserEquipInventory::Add(const Items& items) {
    for (const Item& item : items) {
        if (!dicEquipDataById.try_emplace(item->id, item).second) continue;
        if (const EquipmentData* row = RowOf(*item)) {
            equipDataByType[row->EquipmentType].push_back(item);
        } else {
            engine::Log::Error("{}not config", item->ingame_id);
        }
    }
}

const ScriptableUserEquipInventory::Items& ScriptableUserEquipInventory::EquipDataModels() const {
    auto owned = APIManager::Data().EquipmentViewModel->ListEquipmentDataModel();
    return owned ? owned->data : noItems;
}

ScriptableUserEquipInventory::Item ScriptableUserEquipInventory::GetEquipSavedByKey(int id) const {
    auto found = dicEquipDataById.find(id);
    return found == dicEquipDataById.end() ? nullptr : found->second;
}

const ScriptableUserEquipInventory::Items& ScriptableUserEquipInventory::GetAllEquipByType(EquipmentType type) const {
    auto found = equipDataByType.find(type);
    return found == equipDataByType.end() ? noItems : found->second;
}

const ScriptableUserEquipInventory::Items&
ScriptableUserEquipInventory::GetAllEquipByType(const EquipmentDataModel& item) const {
    const EquipmentData* row = RowOf(item);
    return row ? GetAllEquipByType(row->EquipmentType) : noItems;
}

const ScriptableUserEquipInventory::Items& ScriptableUserEquipInventory::GetAllEquipByType(int keyData) const {
    const Item item = GetEquipSavedByKey(keyData);
    return item ? GetAllEquipByType(*item) : noItems;
}

ScriptableUserEquipInventory::Items ScriptableUserEquipInventory::FreeCopies(const EquipmentDataModel& item) const {
    Items copies = EquipDataModels();
    std::erase_if(copies, [&](const Item& other) {
        return other->id == item.id || other->ingame_id != item.ingame_id || other->rarity != item.rarity ||
               IsEquipByAnyChar(*other);
    });
    return copies;
}

bool ScriptableUserEquipInventory::IsEquipedByChar(const EquipmentDataModel& item, const HeroDataModel* hero) {
    return hero && std::ranges::any_of(hero->equipped, [&](const HeroEquipmentDataModel& worn) {
               return worn.equipment && worn.equipment->id == item.id;
           });
}

bool ScriptableUserEquipInventory::IsEquipedCurChar(const EquipmentDataModel& item) const {
    return IsEquipedByChar(item, SelectedHero());
}

bool ScriptableUserEquipInventory::IsEquipedByOtherCharacter(const EquipmentDataModel& item) const {
    const HeroDataModel* selected = SelectedHero();
    if (!selected || !IsOfType(item, EquipmentType::Weapon)) return false; // all heroes share the rest
    return std::ranges::any_of(APIManager::Data().VmListHero->DictCachedHero(), [&](auto& each) {
        const HeroDataModel* hero = each.second->HeroData.get();
        return hero != selected && IsEquipedByChar(item, hero);
    });
}

bool ScriptableUserEquipInventory::IsEquipByAnyChar(const EquipmentDataModel& item) const {
    return std::ranges::any_of(APIManager::Data().VmListHero->DictCachedHero(),
                               [&](auto& each) { return IsEquipedByChar(item, each.second->HeroData.get()); });
}

ScriptableUserEquipInventory::Item ScriptableUserEquipInventory::GetEquipByType(const HeroDataModel* hero,
                                                                                EquipmentType type) {
    if (!hero) return nullptr;
    for (const HeroEquipmentDataModel& worn : hero->equipped) {
        if (!worn.equipment) {
            engine::Log::Error("equipData = null or equipData.equipment = null");
        } else if (IsOfType(*worn.equipment, type)) {
            return worn.equipment;
        }
    }
    return nullptr;
}

ScriptableUserEquipInventory::Item ScriptableUserEquipInventory::GetWeaponEquip(const HeroDataModel* hero) {
    return GetEquipByType(hero, EquipmentType::Weapon);
}

ScriptableUserEquipInventory::Items ScriptableUserEquipInventory::GetEquippedBasedHero(const HeroDataModel* hero) {
    Items items;
    if (!hero) return items;
    for (const HeroEquipmentDataModel& worn : hero->equipped) {
        if (worn.equipment) items.push_back(worn.equipment);
    }
    return items;
}

ScriptableUserEquipInventory::Items ScriptableUserEquipInventory::GetsEquiped() const {
    return GetEquippedBasedHero(SelectedHero());
}

bool ScriptableUserEquipInventory::IsEquipItem(EquipmentType type) const {
    return GetEquipByType(SelectedHero(), type) != nullptr;
}

bool ScriptableUserEquipInventory::IsHighestRarity(const EquipmentDataModel& item) const {
    const EquipmentData* row = RowOf(item);
    const HeroDataModel* hero = SelectedHero();
    if (!row || !hero) return false;
    const Item worn = GetEquipByType(hero, row->EquipmentType);
    if (worn ? worn->rarity > topRarity || item.rarity <= worn->rarity : IsEquipByAnyChar(item)) return false;

    const Items& rivals = GetAllEquipByType(row->EquipmentType);
    if (rivals.empty()) return false;
    return item.rarity > topRarity ||
           std::ranges::none_of(rivals, [&](const Item& rival) { return rival->rarity > item.rarity; });
}

ScriptableUserEquipInventory::Item ScriptableUserEquipInventory::BestFreeItem(EquipmentType type) const {
    Item best;
    for (const Item& item : GetAllEquipByType(type)) {
        const bool isBetter = !best || std::tie(item->rarity, item->level) > std::tie(best->rarity, best->level);
        if (isBetter && !IsEquipByAnyChar(*item)) best = item;
    }
    return best;
}

bool ScriptableUserEquipInventory::IsEmtpyEquipedItem() const {
    return std::ranges::any_of(gearSlots,
                               [this](EquipmentType type) { return !IsEquipItem(type) && BestFreeItem(type); });
}

} // namespace game
