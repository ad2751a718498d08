#include "localserver/Scores.h"

#include "engine/data/Numbers.h"
#include "localserver/Find.h"
#include "localserver/Profile.h"

using namespace engine;
using namespace game;

namespace localserver {
namespace {

bool IsBetter(const Board& board, const Score& a, const Score& b) {
    if (!board.lowestWins) return a.value > b.value;
    if (a.finished != b.finished) return a.finished;
    return a.value < b.value;
}

void AddRivals(World& world, const Board& board) {
    std::int64_t percent = 40;
    for (const auto& account : world.state.accounts) {
        if (!account->is_rival) continue;
        world.state.scores.push_back({.board = board.id,
                                      .user_id = account->Id(),
                                      .value = board.usual * percent / 100,
                                      .hero_id = ContentId(account->profile.extra_data->avatar_code),
                                      .finished = true});
        percent += 20;
    }
}

} // namespace

Score* ScoreOf(World& world, const std::string& board, std::int32_t user) {
    for (Score& score : world.state.scores) {
        if (score.user_id == user && score.board == board) return &score;
    }
    return nullptr;
}

void Report(World& world, const Board& board, Score score) {
    score.board = board.id;
    Score* former = ScoreOf(world, board.id, score.user_id);
    if (!former) {
        world.state.scores.push_back(score);
    } else if (IsBetter(board, score, *former)) {
        *former = score;
    }
}

void AddDamage(World& world, const std::string& board, const Account& player, std::int64_t damage, std::int32_t hero) {
    Score* score = ScoreOf(world, board, player.Id());
    if (!score) score = &world.state.scores.emplace_back(Score{.board = board, .user_id = player.Id()});
    score->value += damage;
    score->hero_id = hero;
}

std::vector<Place> Ranking(World& world, const Board& board) {
    bool hasRivals = std::ranges::any_of(world.state.accounts, [&](const auto& account) {
        return account->is_rival && ScoreOf(world, board.id, account->Id());
    });
    if (!hasRivals) AddRivals(world, board);

    std::vector<Place> places;
    for (const Score& score : world.state.scores) {
        const Account* account = score.board == board.id ? world.FindAccount(score.user_id) : nullptr;
        if (account) places.push_back({.score = &score, .account = account});
    }
    std::ranges::stable_sort(places,
                             [&](const Place& a, const Place& b) { return IsBetter(board, *a.score, *b.score); });
    for (std::size_t i = 0; i < places.size(); i++) places[i].rank = static_cast<int>(i + 1);
    return places;
}

DataEventUser UserCell(const Account& account) {
    return {.id = account.Id(),
            .extra_data = {.avatar_code = account.profile.extra_data->avatar_code, .nickname = NameOf(account)}};
}

DataEventGuild GuildCell(World& world, const Account& account) {
    const Guild* guild = world.GuildOf(account.Id());
    if (!guild) return {};
    return {.id = guild->info.id,
            .name = guild->info.name,
            .level = guild->info.level,
            .extra_data = {.guild_symbol = guild->info.extra_data.guild_symbol}};
}

bool CoversRank(std::string_view ranks, std::int32_t rank) {
    constexpr std::string_view above = "Above ";
    if (ranks.starts_with(above)) return rank >= ParseNumber<int>(ranks.substr(above.size())).value_or(0);
    std::size_t dash = std::min(ranks.find('-'), ranks.size());
    int first = ParseNumber<int>(ranks.substr(0, dash)).value_or(0);
    int last = dash < ranks.size() ? ParseNumber<int>(ranks.substr(dash + 1)).value_or(0) : first;
    return first <= rank && rank <= last;
}

} // namespace localserver
