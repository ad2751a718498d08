/*
 * Works out the remaining plays of an adventure and whether an inventory covers its cost.
 */
#include "game/content/helpers/AdventureHelper.h"

#include "game/content/DungeonProgress.h"
#include "game/content/rows/AdventureConfig.h"
#include "game/core/events/APIEventManager.h"

namespace game {

int AdventureHelper::CalculateCurrentPlayCount(const AdventureConfig& config, const DungeonProgress* progress) {
    // Without progress nothing is used up: 3 retries and 2 free ones give 5, or 4 after one was
    // used.
    return config.RetryCount + config.FreeRetryCount - (progress ? progress->RetryCount : 0);
}

ItemAmounts AdventureHelper::GetNeededItem(std::span<const int> resources, std::span<const unsigned> resourceValues,
                                           unsigned multiple) {
    ItemAmounts needed;
    for (std::size_t i = 0; i < std::min(resources.size(), resourceValues.size()); i++) {
        // Adds up, so an item listed twice with 2 and 3 costs 10 at `multiple` 2.
        needed[resources[i]] += multiple * resourceValues[i];
    }
    return needed;
}

bool AdventureHelper::RemoveAdventureResource(std::span<const int> resources, std::span<const unsigned> resourceValues,
                                              const IUserInventory* inventory, unsigned multiple) {
    // A missing inventory or any shortage ends here, before the event is posted.
    if (!inventory || !inventory->HaveItems(GetNeededItem(resources, resourceValues, multiple))) return false;
    APIEventManager::Dispatcher().PostEvent(EventID::UserInventoryItemUpdate);
    return true;
}

} // namespace game
