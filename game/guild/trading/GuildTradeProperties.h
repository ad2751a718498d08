#pragma once
#include "engine/screens/ScreenController.h"
#include "game/sdk/QuorrentTechModels.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

// What the windows for trading seats and fractions are opened with. They only ask and quote; whoever opens them carries
// the trade out. Prices are ETH.

namespace game {

struct GuildBuySeatWindowProperties : engine::WindowProperties {
    std::string guildName;
    int rank = 0;
    int level = 0;
    std::string avatar; // a guild icon; may be empty
    std::string guildMaster;
    int trophiesMinimum = 0;
    std::shared_ptr<SellSeatData> seatPrice; // none: the guild's own price is `defaultPrice`
    double defaultPrice = 0;
    std::function<void()> onConfirmAction;
};

struct SellSlotGuildWindowProperties : engine::WindowProperties {
    std::string title = "Sell Seat";
    bool isEditSellingSlot = false; // a new price for a seat that is on sale
    std::string guildName;
    int rank = 0;
    int level = 0;
    std::string guildAvatar;
    std::string guildLeader;
    double guildSlotPrice = 0;
    std::function<void(double price)> onConfirmAction;
};

struct GuildSellBuyFractionWindowProperties : engine::WindowProperties {
    std::string guildId; // the platform's
    std::string title;
    std::string guildName;
    int rank = 0;
    int level = 0;
    std::string avatar;
    std::string guildMaster;
    double fractionPrice = 0; // the quote for one
    std::int64_t priceIndex = 0;
    bool isBuyAction = false;
    double fractionCountHave = 0;
    std::function<void(int amount, std::int64_t priceIndex, bool useCurrentPrice)> onConfirmAction;
};

} // namespace game
