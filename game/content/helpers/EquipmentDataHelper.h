#pragma once
#include "engine/data/OrderedMap.h"
#include "game/content/EquipmentRarity.h"
#include "game/content/EquipmentType.h"
#include "game/content/RowTypes.h"
#include "game/content/Stat.h"
#include "game/content/rows/EquipmentData.h"

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class SceneObject;
}

namespace game {

class IUserEquipInventory;
class IUserInventory;
struct EquipmentDataModel;
struct HeroDataModel;
struct ListEquipmentDataModel;

/// What heroes wear, and which items the player should look at.
class EquipmentDataHelper {
public:
    /// The effect around an item of that size and rarity.
    static std::string GetEquipmentRarityVfx(EquipmentSize size, EquipmentRarity rarity);

    // Worn
    /// The rows of what the hero wears; none where an item has no row.
    static std::vector<const EquipmentData*> GetEquipmentBasedHeroData(const HeroDataModel& hero);
    /// The worn item of that row; none when the hero doesn't wear it.
    static EquipmentDataModel* GetEquipModelByData(const EquipmentData& row, const HeroDataModel& hero);
    /// The first worn item of that type, or none.
    static EquipmentDataModel* GetItemEquip(const HeroDataModel& hero, EquipmentType type);
    /// How many items of each set the hero wears, in the order in which it wears them.
    static engine::OrderedMap<int, int> GetNumberEquipSetBasedHeroData(const HeroDataModel& hero);

    // Bonuses
    /// Rows may be none, as `GetEquipmentBasedHeroData` gives them.
    static std::vector<StatModifier> GetEquipmentStatModifiers(std::span<const EquipmentData* const> items);
    /// The share that an item's rarity adds to the stats of its level.
    static float GetBonusRarity(int equipment, int rarity);

    // What buttons point at
    /// Whether the player owns something better than what the selected hero wears.
    static bool IsHighestEquip(const IUserEquipInventory& inventory, const CharacterData* selectedHero);
    /// None: the list was never fetched.
    static bool IsHaveNewItem(const ListEquipmentDataModel* items);
    /// Currencies don't count.
    static bool IsHaveNewGameItem(const IUserInventory& inventory);

    /// Shows the sword in a model's cane, or hides it when the animator is for another weapon. Gives the shown part.
    static engine::SceneObject* HandleArthurCane(std::string_view animatorName, engine::SceneObject& model,
                                                 std::string_view anim);
};

} // namespace game
