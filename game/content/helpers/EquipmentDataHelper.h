#pragma once
#include "game/content/EquipmentRarity.h"
#include "game/content/EquipmentType.h"
#include "game/content/RowTypes.h"
#include "game/content/Stat.h"
#include "game/content/rows/EquipmentData.h"

#include <span>
#include <string>
#include <vector>

namespace game {

class IUserInventory;

/// What equipment rows add to stats. `HeroModelHelper` answers what a hero of the player wears.
class EquipmentDataHelper {
public:
    /// The effect around an item of that size and rarity.
    static std::string GetEquipmentRarityVfx(EquipmentSize size, EquipmentRarity rarity);

    /// Rows may be none, as `HeroModelHelper::GetEquipmentBasedHeroData` gives them.
    static std::vector<StatModifier> GetEquipmentStatModifiers(std::span<const EquipmentData* const> items);
    /// The share that an item's rarity adds to the stats of its level.
    static float GetBonusRarity(int equipment, int rarity);

    /// Currencies don't count.
    static bool IsHaveNewGameItem(const IUserInventory& inventory);
};

} // namespace game
