/*
 * Compares two pieces of equipment for sorting, by who wears them, rarity, level and id. The
 * direction lies in the operands: with `y` on the left the higher value comes first, with `x` on
 * the left the lower. The two `Compare` methods look at wear first and fall back on
 * `CompareRarityLevel` for a tie.
 */
#include "game/meta/heroes/EquipSortComparer.h"

#include "game/backend/models/HeroModels.h"
#include "game/player/UserInventoryManager.h"

#include <tuple>

namespace game {

std::weak_ordering SavedEquipSortComparer::Compare(const Item& x, const Item& y) {
    const auto byWear = CompareEquipCurChar(x, y);
    return std::is_neq(byWear) ? byWear : CompareRarityLevel(x, y);
}

std::weak_ordering SavedEquipSortComparer::CompareEquipCurChar(const Item& x, const Item& y) {
    const ScriptableUserEquipInventory& gear = UserInventoryManager::Instance().EquipInventoryData;
    // If only `x` is worn, this compares false with true, which is less, so `x` comes first.
    return gear.IsEquipedCurChar(y) <=> gear.IsEquipedCurChar(x);
}

std::weak_ordering SavedEquipSortComparer::CompareEquipAnyChar(const Item& x, const Item& y) {
    const ScriptableUserEquipInventory& gear = UserInventoryManager::Instance().EquipInventoryData;
    // Gear of the current hero counts as worn even if the first test doesn't report it.
    auto isWorn = [&gear](const Item& item) { return gear.IsEquipByAnyChar(item) || gear.IsEquipedCurChar(item); };
    return isWorn(y) <=> isWorn(x);
}

std::weak_ordering SavedEquipSortComparer::CompareRarityLevel(const Item& x, const Item& y) {
    // Rarity 3 against 2 compares 2 with 3, so the rarer `x` leads. On equal rarity the lower id
    // comes first, which keeps copies of an item together, and among those the higher level.
    return std::tie(y.rarity, x.ingame_id, y.level) <=> std::tie(x.rarity, y.ingame_id, x.level);
}

std::weak_ordering SavedEquipSortComparer::CompareLevelRarity(const Item& x, const Item& y) {
    return std::tie(y.level, y.rarity, x.ingame_id) <=> std::tie(x.level, x.rarity, y.ingame_id);
}

std::weak_ordering EquipSortComparer::Compare(const EquipmentDataModel& x, const EquipmentDataModel& y) const {
    const auto byWear = ScriptableUserEquipInventory::IsEquipedByChar(y, hero) <=>
                        ScriptableUserEquipInventory::IsEquipedByChar(x, hero);
    if (std::is_neq(byWear)) return byWear;
    return SavedEquipSortComparer::CompareRarityLevel(x, y);
}

} // namespace game
