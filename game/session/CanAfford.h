#pragma once
#include <cstdint>

namespace game {

/// Whether the player has so much of an item. Who lacks it is told so before anything is asked of the server, with the
/// way to get more.
///
///     if (CanAfford(event.PlayCostItem, event.PlayCostItemAmount)) Start(EnterEvent(event));
bool CanAfford(int item, std::int64_t amount);

} // namespace game
