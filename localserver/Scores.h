#pragma once
#include "localserver/World.h"

namespace localserver {

/// What players are ranked by.
struct Board {
    std::string id;
    bool lowestWins = false; // as in a race, where only those count who finished
    std::int64_t usual = 0;  // what a rival reaches, more or less
};

struct Place {
    std::int32_t rank = 0;
    const Score* score = nullptr;
    const Account* account = nullptr;
};

/// Keeps the player's best result.
void Report(World& world, const Board& board, Score score);
/// Adds to what the player has done on a board.
void AddDamage(World& world, const std::string& board, const Account& player, std::int64_t damage,
               std::int32_t hero = 0);
/// All players from the first on. Rivals join when the board is first asked for.
std::vector<Place> Ranking(World& world, const Board& board);
/// None while the player has no result.
Score* ScoreOf(World& world, const std::string& board, std::int32_t user);

/// The player and the guild in a row of a ranking.
game::DataEventUser UserCell(const Account& account);
game::DataEventGuild GuildCell(World& world, const Account& account);

/// The first entry whose "rank" covers the place: "1", "2-10" or "Above 100".
bool CoversRank(std::string_view ranks, std::int32_t rank);

} // namespace localserver
