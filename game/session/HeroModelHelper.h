#pragma once
#include "engine/data/OrderedMap.h"
#include "game/content/EquipmentType.h"
#include "game/content/Stat.h"

#include <span>
#include <string>
#include <vector>

namespace game {

class IUserEquipInventory;
struct CharacterData;
struct EquipmentData;
struct EquipmentDataModel;
struct HeroDataModel;
struct ListEquipmentDataModel;
struct NftBonusStatDataModel;

/// Joins the server's records of the player's heroes and equipment with their content rows.
class HeroModelHelper {
public:
    /// The rows of what the hero wears; none where an item has no row.
    static std::vector<const EquipmentData*> GetEquipmentBasedHeroData(const HeroDataModel& hero);
    /// The worn item of that row; none when the hero doesn't wear it.
    static EquipmentDataModel* GetEquipModelByData(const EquipmentData& row, const HeroDataModel& hero);
    /// The first worn item of that type, or none.
    static EquipmentDataModel* GetItemEquip(const HeroDataModel& hero, EquipmentType type);
    /// How many items of each set the hero wears, in the order in which it wears them.
    static engine::OrderedMap<int, int> GetNumberEquipSetBasedHeroData(const HeroDataModel& hero);

    /// The animator that a character needs. Only the selected hero has one for its weapon.
    static std::string GetAnimatorByWeapon(const CharacterData& character, const HeroDataModel* selectedHero);

    /// Whether the player owns something better than what the selected hero wears.
    static bool IsHighestEquip(const IUserEquipInventory& inventory, const CharacterData* selectedHero);
    /// None: the list was never fetched.
    static bool IsHaveNewItem(const ListEquipmentDataModel* items);

    /// What a blockchain hero's own bonuses add to its base stats; each is a share of the base value in whole percent.
    static std::vector<StatModifier> GetNftStatBonusModifiers(std::span<const NftBonusStatDataModel> bonuses,
                                                              std::span<const Stat> baseStats);
    /// The same bonuses as they are listed on screens.
    static std::vector<StatModifier> GetBonusStatRowDataModel(std::span<const NftBonusStatDataModel> bonuses);

    /// Fights in its own gear until the second tutorial is done, whoever is selected.
    static constexpr int tutorialHero = 101001;
};

} // namespace game
