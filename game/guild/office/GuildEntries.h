#pragma once
#include "engine/core/Task.h"

#include <functional>

// Ways into screens of the player's guild that ask the server first. They fail with a text for the player.

namespace game {

/// Lets the player donate gems (tab 0) or coins (1). `onRewardSeen` runs once the trophies for it were shown.
engine::Task<> OpenGuildDonation(int selectedTab, std::function<void()> onRewardSeen = {});
engine::Task<> OpenGuildBosses();

} // namespace game
