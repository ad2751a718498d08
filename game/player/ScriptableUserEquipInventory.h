#pragma once
#include "game/core/IUserEquipInventory.h"

#include <cstdint>
#include <unordered_map>

namespace game {

struct HeroDataModel;
enum class EquipmentType : std::int32_t;

/// The equipment that the player owns, by id and kind, and who of the heroes wears it. Holds the records of the
/// session, as the last fetch brought them. Reached through `UserInventoryManager`.
class ScriptableUserEquipInventory : public IUserEquipInventory {
public:
    using Item = std::shared_ptr<EquipmentDataModel>;
    using Items = std::vector<Item>;

    /// Sorts the fetched equipment anew.
    void Init();
    /// Sorts more of it in.
    void Add(const Items& items);

    const Items& EquipDataModels() const override;
    /// By the id that the server gave it; none for an unknown one.
    Item GetEquipSavedByKey(int id) const;

    // By kind, which the content row tells; empty when there is none.
    const Items& GetAllEquipByType(EquipmentType type) const;
    const Items& GetAllEquipByType(const EquipmentDataModel& item) const;
    const Items& GetAllEquipByType(int keyData) const; // the id that the server gave to one of them

    /// What a fusion with this item may use up: unworn ones of the same row and rarity.
    Items FreeCopies(const EquipmentDataModel& item) const;

    // Who wears it
    static bool IsEquipedByChar(const EquipmentDataModel& item, const HeroDataModel* hero);
    bool IsEquipedCurChar(const EquipmentDataModel& item) const; // the selected hero
    bool IsEquipedByOtherCharacter(const EquipmentDataModel& item) const override;
    bool IsEquipByAnyChar(const EquipmentDataModel& item) const;

    // What a hero wears
    static Item GetEquipByType(const HeroDataModel* hero, EquipmentType type);
    static Item GetWeaponEquip(const HeroDataModel* hero);
    static Items GetEquippedBasedHero(const HeroDataModel* hero);
    Items GetsEquiped() const; // the selected one
    bool IsEquipItem(EquipmentType type) const;

    // For red dots
    /// Better than what the selected hero wears, or the best for a slot that is empty.
    bool IsHighestRarity(const EquipmentDataModel& item) const override;
    /// The best of the kind that no hero wears; none if there is none.
    Item BestFreeItem(EquipmentType type) const;
    /// The selected hero has a free slot that something unworn would fill.
    bool IsEmtpyEquipedItem() const;

    // Weapons come from the server alone, so these make and note none.
    static Item AddNewWeapon(int id, int rarityId) { return nullptr; }
    static void SetIdWeapon(const EquipmentDataModel& weapon) {}

private:
    std::unordered_map<int, Item> dicEquipDataById;
    std::unordered_map<EquipmentType, Items> equipDataByType;
};

} // namespace game
