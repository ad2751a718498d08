#pragma once
#include "game/content/EquipmentRarity.h"
#include "game/content/FieldCheck.h"

#include <string>

namespace game {

/// Something that players own in numbers: currencies, materials, chests.
struct GameItem {
    int ID = 0;
    std::string Name;
    std::string Description;
    EquipmentRarity Rarity{};
    std::string IconPath;
    unsigned Limit = 0;
    bool HasLimitation = false;
    int IdPackageItem = 0; // the pack that it opens
    std::string boxOpen;   // the animation of a chest that opens; empty: the usual one

    REFLECT(GameItem, ID, Name, Description, Rarity, IconPath, Limit, HasLimitation, IdPackageItem, boxOpen)
    static constexpr FieldCheck checks[]{
        {.fields = "Name Rarity IconPath", .needed = true},
        {.fields = "IdPackageItem", .linksTo = "ItemPackDatas", .zeroIsNone = true},
        {.fields = "IconPath", .assetIn = ""},
    };
};

} // namespace game
