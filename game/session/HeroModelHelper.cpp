/*
 * Matches the server's hero and equipment records with content rows to answer questions about worn
 * gear, owned items and bonus stats. The functions keep no state and work on what they are given,
 * with rows found through ContentManager. An item whose row is unknown is passed over or yields
 * null instead of failing.
 */
#include "game/session/HeroModelHelper.h"

#include "engine/core/Log.h"
#include "game/backend/models/HeroModels.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/CharacterData.h"
#include "game/content/rows/EquipmentData.h"
#include "game/content/rows/StatDefinition.h"
#include "game/core/IUserEquipInventory.h"

using engine::Log;

namespace game {
namespace {

// Looks up by content id, not by the id of the owned copy, so two copies of an item share one row.
// The result is null for an unknown id, which callers have to check.
const EquipmentData* RowOf(const EquipmentDataModel& item) {
    return ContentManager::Instance()->GetEquipmentData(item.ingame_id);
}

/// The content id of the last weapon that it wears; 0 when it has none.
int WeaponOf(const HeroDataModel& hero) {
    int weapon = 0;
    for (const HeroEquipmentDataModel& worn : hero.equipped) {
        if (worn.equipment && worn.equipment->equipment_type == EquipmentType::Weapon) {
            // The loop goes on after a match, so a later weapon replaces an earlier one. The type
            // is read from the server's record here, whereas GetItemEquip takes it from the
            // content row.
            weapon = worn.equipment->ingame_id;
        }
    }
    return weapon;
}

} // namespace

std::vector<const EquipmentData*> HeroModelHelper::GetEquipmentBasedHeroData(const HeroDataModel& hero) {
    std::vector<const EquipmentData*> rows;
    for (const HeroEquipmentDataModel& worn : hero.equipped) {
        // A null is stored rather than skipped, so the result has one entry for each worn entry,
        // at the same index.
        rows.push_back(worn.equipment ? RowOf(*worn.equipment) : nullptr);
    }
    return rows;
}

// Compares content ids, so of two worn copies the first is returned. The pointer is not owning: it
// is good only while the hero's record keeps the item.
EquipmentDataModel* HeroModelHelper::GetEquipModelByData(const EquipmentData& row, const HeroDataModel& hero) {
    for (const HeroEquipmentDataModel& worn : hero.equipped) {
        if (worn.equipment && worn.equipment->ingame_id == row.ID) return worn.equipment.get();
    }
    return nullptr;
}

EquipmentDataModel* HeroModelHelper::GetItemEquip(const HeroDataModel& hero, EquipmentType type) {
    for (const HeroEquipmentDataModel& worn : hero.equipped) {
        if (!worn.equipment) {
            Log::Error("data = null or data.equipment = null");
            continue;
        }
        const EquipmentData* row = RowOf(*worn.equipment);
        // An item without a row can't match, whatever type the server's record gives it.
        if (row && row->EquipmentType == type) return worn.equipment.get();
    }
    return nullptr;
}

engine::OrderedMap<int, int> HeroModelHelper::GetNumberEquipSetBasedHeroData(const HeroDataModel& hero) {
    engine::OrderedMap<int, int> pieces;
    for (const HeroEquipmentDataModel& worn : hero.equipped) {
        if (!worn.equipment) {
            Log::Error("item = null or item.equipment = null");
            continue;
        }
        // Items whose sets are 3, 5 and 3 give 3 with two pieces and 5 with one. Single pieces are
        // counted as well; the caller decides how many make a set.
        if (const EquipmentData* row = RowOf(*worn.equipment)) pieces[row->SetID]++;
    }
    return pieces;
}

bool HeroModelHelper::IsHighestEquip(const IUserEquipInventory& inventory, const CharacterData* selectedHero) {
    // One fitting item is enough, and an empty inventory gives false. The list must hold no null
    // items, as each is followed unchecked.
    return std::ranges::any_of(inventory.EquipDataModels(), [&](const std::shared_ptr<EquipmentDataModel>& item) {
        const EquipmentData* row = RowOf(*item);
        if (!row) return false;
        // Only weapons are tied to a character; other types suit any hero.
        bool suits = row->EquipmentType != EquipmentType::Weapon || row->IsMatchEquip(selectedHero);
        return suits && inventory.IsHighestRarity(*item) && !inventory.IsEquipedByOtherCharacter(*item);
    });
}

bool HeroModelHelper::IsHaveNewItem(const ListEquipmentDataModel* items) {
    // An empty list and a missing one both give false, but only the missing one is logged.
    if (items) return std::ranges::any_of(items->data, [](const auto& item) { return item->is_new; });
    Log::Error("null view model ListEquipmentDataModel");
    return false;
}

std::vector<StatModifier> HeroModelHelper::GetNftStatBonusModifiers(std::span<const NftBonusStatDataModel> bonuses,
                                                                    std::span<const Stat> baseStats) {
    std::vector<StatModifier> modifiers;
    for (const NftBonusStatDataModel& bonus : bonuses) {
        auto base = std::ranges::find(baseStats, bonus.id, [](const Stat& stat) { return stat.StatData().ID; });
        // A bonus on a stat that the hero's base lacks is dropped, as there is no value to take a
        // share of.
        if (base == baseStats.end()) continue;
        // Rounding to whole percent comes before the division: a bonus of 4.6 becomes 5, the share
        // is 0.05, and a base of 200 gives 10 rather than 9.2.
        float share = std::round(bonus.value) / 100;
        modifiers.push_back({.StatID = bonus.id, .BaseValue = share * base->BaseValue()});
    }
    return modifiers;
}

std::vector<StatModifier> HeroModelHelper::GetBonusStatRowDataModel(std::span<const NftBonusStatDataModel> bonuses) {
    std::vector<StatModifier> modifiers;
    for (const NftBonusStatDataModel& bonus : bonuses) {
        // Here the value stays an unrounded percentage in PercentBonus, so 4.6 remains 4.6, and
        // bonuses without a matching base stat are kept.
        modifiers.push_back({.StatID = bonus.id, .PercentBonus = bonus.value});
    }
    return modifiers;
}

std::string HeroModelHelper::GetAnimatorByWeapon(const CharacterData& character, const HeroDataModel* selectedHero) {
    // Content ids are compared, so another character gets its plain animator. A selected hero
    // without a weapon still goes on to the lookup below, with weapon id 0.
    if (!selectedHero || selectedHero->ingame_id != character.CharID) return character.AnimatorName;
    return character.GetAnimatorByWeapon(WeaponOf(*selectedHero));
}

} // namespace game
