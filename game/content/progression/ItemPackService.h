#pragma once
#include "game/content/RowTypes.h"

#include <optional>
#include <string>
#include <vector>

namespace game {

struct ElementItemPack {
    int Id = 0; // of equipment or of an item
    int Amount = 0;
    int Rarity = 0;
    bool operator==(const ElementItemPack&) const = default;
};

struct ItemPack {
    const ItemPackData* Data = nullptr;
    std::vector<ElementItemPack> EquipElements, GameItemElements; // rarity by rarity
};

/// What packs hold, for showing it. The server opens them.
class ItemPackService {
public:
    // None for what is no pack.
    static std::optional<ItemPack> GetItemPack(int id);
    static std::optional<ItemPack> GetItemPack(const GameItem* item);
    /// "Holds one of 26 Common or Rare pieces of gear.", so that nobody buys a pack blindly. Empty for what is none.
    static std::string Contents(const GameItem& item);
};

} // namespace game
