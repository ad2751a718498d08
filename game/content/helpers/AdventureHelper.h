#pragma once
#include "game/content/RowTypes.h"
#include "game/core/IUserInventory.h"

#include <span>

namespace game {

struct DungeonProgress;

/// What a run in an adventure takes.
class AdventureHelper {
public:
    /// The plays that are left, 0 or less when there are none. Without progress, none is used up.
    static int CalculateCurrentPlayCount(const AdventureConfig& config, const DungeonProgress* progress);

    /// What so many plays cost.
    static ItemAmounts GetNeededItem(std::span<const int> resources, std::span<const unsigned> resourceValues,
                                     unsigned multiple);
    /// Whether the player has that. The server takes it; everybody who shows the inventory is told.
    static bool RemoveAdventureResource(std::span<const int> resources, std::span<const unsigned> resourceValues,
                                        const IUserInventory* inventory, unsigned multiple);
};

} // namespace game
