#pragma once
#include "engine/data/Reflect.h"
#include "game/content/FieldCheck.h"
#include "game/content/ResourceType.h"

#include <vector>

namespace game {

/// A prize on the wheel of the forest dealer.
struct DealerItem {
    static constexpr int coins = 11; // loose change, which comes home as gold

    int ItemId = 0;
    int Weight = 0; // its chance against the others
    int Amount = 0;

    /// What the server pays for it.
    int PaidItem() const { return ItemId == coins ? static_cast<int>(ResourceType::Gold) : ItemId; }

    REFLECT(DealerItem, ItemId, Weight, Amount)
};

/// The wheel of a forest dealer, piece by piece.
struct ForestDealerData {
    int ID = 0;
    std::vector<DealerItem> DealerItems;

    std::vector<float> Weights() const {
        std::vector<float> weights;
        for (const DealerItem& prize : DealerItems) weights.push_back(static_cast<float>(prize.Weight));
        return weights;
    }

    REFLECT(ForestDealerData, ID, DealerItems)
    static constexpr FieldCheck checks[]{
        {.fields = "DealerItems DealerItems.Weight DealerItems.Amount", .needed = true},
        {.fields = "DealerItems.ItemId", .linksTo = "GameItemConfig", .min = 0},
    };
};

} // namespace game
