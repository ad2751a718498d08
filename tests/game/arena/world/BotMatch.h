#pragma once
#include "tests/game/arena/MatchRig.h"

/// How a whole match of bots went, up to the death that decided it.
struct BotMatchResult {
    std::vector<int> ranks; // by seat, as the backend heard them
    float seconds = 0;
    int zoneHits = 0;
    int zoneDeaths = 0;
    std::vector<float> fallSeconds; // for each death, since the victim last had nine tenths of its hit points
    bool hasWinnerFallen = false;   // in the frame of the last but one: deaths are ranked in their order
    std::string faults;             // no end, no single winner, a bot that stood idle, warnings in the log
};

/// Six of the seven heroes, each with its record's stats and the weapon that it comes with. The seed says who sits out
/// and who starts where.
std::vector<MatchRig::Seat> DrawBotSeats(int seed);

BotMatchResult PlayBotMatch(const std::vector<MatchRig::Seat>& seats, int seed);
