#pragma once
#include "engine/draw/ColorFields.h"
#include "game/content/FieldCheck.h"

#include <string>

namespace game {

/// How a rarity looks, and how far it lets heroes and equipment rise. Blockchain heroes have rarities of their own.
struct RarityData {
    int ID = 0;
    std::string Name;
    int MaxLevelUnlock = 0;
    std::string HeroIconPath;
    std::string EquipIconPath; // also of items
    std::string HeroInfoIconPath;
    engine::Color color;
    engine::Color shopNameColor;
    engine::Color shopNameOutline;
    std::string boxShop; // animations of a chest, in the shop and as it opens
    std::string boxOpen;
    bool isNFTData = false;

    REFLECT(RarityData, ID, Name, MaxLevelUnlock, HeroIconPath, EquipIconPath, HeroInfoIconPath, color, shopNameColor,
            shopNameOutline, boxShop, boxOpen, isNFTData)
    static constexpr FieldCheck checks[]{
        {.fields = "ID Name MaxLevelUnlock HeroIconPath EquipIconPath HeroInfoIconPath", .needed = true},
        {.fields = "HeroIconPath EquipIconPath HeroInfoIconPath", .assetIn = ""},
    };
};

} // namespace game
