#pragma once
#include "engine/data/OrderedMap.h"

namespace game {

/// Something that the player owns in numbers.
struct SavedInventoryItem {
    int id = 0;
    unsigned count = 0;
    bool isNew = false; // never looked at
};

using ItemAmounts = engine::OrderedMap<int, unsigned>;

/// The items that the player owns, for whoever only asks.
class IUserInventory {
public:
    virtual ~IUserInventory() = default;
    virtual const engine::OrderedMap<int, SavedInventoryItem>& DicItemByItem() const = 0;
    virtual bool HaveItems(const ItemAmounts& items) const = 0;
};

} // namespace game
