/*
 * Turns a challenge's reward into one list of tiles, equipment and items alike, and fills the
 * strip with a `RewardCell` for each.
 */
#include "game/meta/menu/adventure/RewardScroller.h"

#include "game/backend/models/ChallengeAdventureConfig.h"
#include "game/content/ContentManager.h"
#include "game/meta/shop/rewards/RewardCell.h"
#include "game/ui/lookups/ExtensionUI.h"

namespace game {

void RewardScroller::UpdateItem(const ChallengeReward& reward, bool isClaim) {
    struct Tile {
        bool isEquipment = false;
        int id = 0;
        int value = 0; // the rarity of equipment, the amount of an item
    };
    const ContentManager& rows = *ContentManager::Instance();
    std::vector<Tile> tiles;
    for (const auto& [id, rarity] : reward.GetEquips()) {
        // An id that the content has no row for gets no tile, and the same holds for items below.
        if (rows.GetEquipmentData(id)) tiles.push_back({true, id, rarity});
    }
    for (const auto& [id, amount] : reward.GetItems()) {
        if (rows.GetGameItem(id)) tiles.push_back({false, id, amount});
    }
    ExtensionUI::FillData<RewardCell>(Content()->GetObject(), tiles, [&](const Tile& tile, RewardCell& cell, int) {
        tile.isEquipment ? cell.InitEquip(tile.id, tile.value) : cell.InitGameItem(tile.id, tile.value);
        cell.SetClaim(isClaim);
    });
    // The strip may have been scrolled for an earlier reward, so it goes back to its start.
    SetOffset({0, 0});
}

} // namespace game
