#pragma once
#include "game/sdk/QuorrentTech.h"
#include "localserver/GuildMarket.h"
#include "tests/AppRig.h"

#include <cmath>
#include <gtest/gtest.h>

/// What the signed-in player's history says was paid and is held must be what wallet and holdings say.
inline void ExpectBooksAgree(AppRig& rig, localserver::Gwei spent, std::int64_t fractions) {
    localserver::Gwei paid = 0;
    std::int64_t bought = 0;
    for (const game::UserHistory& row : rig.Wait(game::quorrentTech->GetUserHistories(1, 100))) {
        const int sign = row.type == "sell_share" ? -1 : 1;
        const bool isOfFractions = row.type.ends_with("_share") || row.type == "create_guild";
        if (isOfFractions || row.type == "buy_slot") paid += sign * std::llround(row.price * localserver::oneEth);
        if (isOfFractions) bought += sign * row.amount;
    }
    std::int64_t held = 0;
    for (const auto& holding : rig.Wait(game::quorrentTech->GetMyFractions())) held += holding.amount;
    EXPECT_EQ(paid, spent);
    EXPECT_EQ(bought, fractions);
    EXPECT_EQ(held, fractions);
}
