#pragma once
#include "engine/data/Reflect.h"
#include "game/content/FieldCheck.h"

#include <vector>

namespace game {

/// The coins of one floor.
struct CoinDropableData {
    int ID = 0;
    int DungeonId = 0;
    int DungeoFloor = 0;
    int CoinDropNumber = 0; // pickups that they are spread over
    int CoinDropOffset = 0; // up to so many more or fewer
    int CoinAmount = 0;
    float CoinAmountOffset = 0; // up to so many percent more
    int CoinAmountMin = 0;
    int CoinAmountMax = 0;

    REFLECT(CoinDropableData, ID, DungeonId, DungeoFloor, CoinDropNumber, CoinDropOffset, CoinAmount, CoinAmountOffset,
            CoinAmountMin, CoinAmountMax)
    static constexpr FieldCheck checks[]{
        {.fields = "DungeonId", .linksTo = "DungeonConfigs", .min = 0},
        {.fields = "DungeoFloor", .min = 1},
        {.fields = "CoinDropNumber CoinAmount CoinAmountMax", .needed = true},
    };
};

/// The coins of one dungeon, floor by floor.
struct CoinDropableCollectionData {
    std::vector<CoinDropableData> CoinDropableDatas;
    REFLECT(CoinDropableCollectionData, CoinDropableDatas)
};

} // namespace game
