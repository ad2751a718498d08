// Whole matches of bots on the map that ships. `bench/arena-balance` plays hundreds.
#include "tests/game/arena/world/BotMatch.h"

#include <gtest/gtest.h>

TEST(BotMatch, EndsWithOneWinnerMostlyByFighting) {
    for (int seed : {1, 2}) {
        SCOPED_TRACE(fmt::format("seed {}", seed));
        const BotMatchResult match = PlayBotMatch(DrawBotSeats(seed), seed);
        EXPECT_EQ(match.faults, "");
        EXPECT_LE(match.zoneDeaths, 2);
    }
}
