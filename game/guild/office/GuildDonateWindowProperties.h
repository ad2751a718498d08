#pragma once
#include "engine/screens/ScreenController.h"

#include <functional>

namespace game {

struct GuildDonateWindowProperties : engine::WindowProperties {
    int selectedTab = 0; // 0: gems, 1: coins
    // The price of a trophy: the smallest amount, and the step
    int minimumGemRequired = 0;
    int minimumCoinRequired = 0;
    int maximumTrophies = 0; // that a player can earn in a day
    int donatedTrophies = 0;
    std::function<void(int amount)> onGemDonate, onGoldDonate;
    bool canDonate = false;
};

} // namespace game
