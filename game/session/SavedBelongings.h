#pragma once
#include "engine/data/Reflect.h"

#include <memory>
#include <string>
#include <vector>

// Heroes and equipment as a device would save them. What counts in the game are the server's records.

namespace game {

struct HeroDataModel;

struct EquipmentSaveData {
    std::string KeySave;
    int Id = 0; // of the content row
    int Level = 0;
    int RarityId = 0;
    bool IsNew = true;
    REFLECT(EquipmentSaveData, KeySave, Id, Level, RarityId, IsNew)

    /// Another piece of the same kind, level and rarity, which has no key yet.
    EquipmentSaveData Copy() const { return {.Id = Id, .Level = Level, .RarityId = RarityId}; }
};

struct EquipInventorySavedData {
    std::string keySave;
    std::vector<EquipmentSaveData> saveEquips{};
    std::vector<std::string> idEquips = std::vector<std::string>(6); // the keys of what is worn, by slot
    int count = 0;                                                   // of all records so far
    REFLECT(EquipInventorySavedData, keySave, saveEquips, idEquips, count)

    /// A `rarityChange` of 1 stands for the rarity that the equipment has by nature.
    EquipmentSaveData& AddEquipment(int id, int rarityChange);
    const std::string& GetKey() const { return keySave; }
};

struct CharacterSavedData {
    std::string savedCode;
    int level = 0;
    bool isUnlock = false;
    int rarityId = 0;
    std::string idWeaponEquip{};
    REFLECT(CharacterSavedData, savedCode, level, isUnlock, rarityId, idWeaponEquip)

    /// The hero's weapon comes from the server, so none is noted here.
    void Unlock() { isUnlock = true; }
    const std::string& GetKey() const { return savedCode; }
};

/// The same for a hero of the server's, whose level and rarity it reads from the session.
struct CharacterSavedServerData {
    int level = 0;
    bool isUnlock = false;
    int rarityId = 0;
    std::string idWeaponEquip;
    int key = 0; // `HeroDataModel::id`
    REFLECT(CharacterSavedServerData, level, isUnlock, rarityId, idWeaponEquip, key)

    int Level() const;
    int RarityID() const;
    bool IsUnlock() const { return Record() != nullptr; }
    void Unlock() { isUnlock = true; }

private:
    std::shared_ptr<HeroDataModel> Record() const;
};

} // namespace game
