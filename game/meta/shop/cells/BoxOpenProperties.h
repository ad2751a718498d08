#pragma once
#include "engine/screens/ScreenController.h"
#include "game/backend/models/HeroModels.h"

#include <string>
#include <utility>
#include <vector>

namespace game {

/// What came out of a box that the server has opened, for the window `BoxOpenPanel`.
struct BoxOpenProperties : engine::WindowProperties {
    explicit BoxOpenProperties(std::vector<OpenBoxReward> listRewardData = {}, std::string rarityName = {},
                               int chestItemId = 0)
        : listRewardData(std::move(listRewardData)), rarityName(std::move(rarityName)), chestItemId(chestItemId) {}

    std::vector<OpenBoxReward> listRewardData;
    std::string rarityName; // of a chest from the shop; else empty
    int chestItemId = 0;    // of a box from the bag; else 0
};

} // namespace game
