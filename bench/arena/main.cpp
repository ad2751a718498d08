// arena-matches FIRST_SEED LAST_SEED own|equal|special|LEVEL: plays matches of bots, and prints the lines that
// `bench/arena-balance` sums up. With a level, a bot steers a player's hero of that level against the rivals that the
// local game server finds for it.
#include "engine/data/Numbers.h"
#include "localserver/Belongings.h"
#include "localserver/Heroes.h"
#include "localserver/Seats.h"
#include "tests/game/arena/world/BotMatch.h"

#include <fmt/ranges.h>

namespace {

/// Any weapon of the kind that its bot fights with, and any one passive at the highest level.
void GiveSpecialGear(MatchRig::Seat& seat, std::mt19937& dice) {
    const std::vector<std::string> guns{"201001", "201002", "201003", "201004", "271001", "271003"};
    const std::vector<std::string> blades{"201005", "201006", "201007", "201008", "201011", "271002", "271004"};
    constexpr int passives[]{1, 2, 3, 4, 5, 6, 7, 9, 10, 11, 12, 13};

    const std::vector<std::string>& weapons = std::ranges::count(guns, seat.weapon.ingame_id) > 0 ? guns : blades;
    seat.weapon.ingame_id = weapons[dice() % weapons.size()];
    seat.hero.passive_skill_ids = {passives[dice() % std::size(passives)]};
    seat.hero.nft_rarity = 4;
}

constexpr int playerId = 1;

/// The seven heroes take turns.
std::vector<MatchRig::Seat> SeatsAgainstRivals(localserver::World& world, int seed, int level) {
    const int hero = std::stoi(MatchRig::shippedHeroes[seed % std::size(MatchRig::shippedHeroes)].first);
    localserver::Account player{.is_rival = true}; // so that its seat is a bot's
    player.profile.id = playerId;
    int ids = 1;
    game::HeroDataModel& owned = AddHero(world, player, hero, {.hero = ids++, .weapon = ids++});
    RaiseHero(world, player, owned, level, [&] { return ids++; });

    std::vector<MatchRig::Seat> seats{SeatOf(player, localserver::FighterOf(Dressed(player, owned)))};
    FillSeats(world, fmt::format("match-{}", seed), level, 6, seats);
    return seats;
}

void PlayAgainstRivals(int first, int last, int level) {
    std::vector<std::vector<MatchRig::Seat>> matches;
    {
        localserver::World world({.isQuick = true});
        for (int seed = first; seed <= last; ++seed) matches.push_back(SeatsAgainstRivals(world, seed, level));
    }
    for (int seed = first; const std::vector<MatchRig::Seat>& seats : matches) {
        const BotMatchResult match = PlayBotMatch(seats, seed);
        const auto own = std::ranges::find(seats, playerId, &MatchRig::Seat::user_id) - seats.begin();
        fmt::print("rank {} player {:02}\n", match.ranks.at(own), level);
        if (!match.faults.empty()) fmt::print("fault in seed {}: {}\n", seed, match.faults);
        std::fflush(stdout);
        ++seed;
    }
}

void Play(int seed, std::string_view gear) {
    std::vector<MatchRig::Seat> seats = DrawBotSeats(seed);
    std::mt19937 dice(~seed);
    for (MatchRig::Seat& seat : seats) {
        if (gear == "equal") seat.hero.stats = MatchRig::Bot(seat.user_id).hero.stats;
        if (gear == "special") GiveSpecialGear(seat, dice);
    }
    const BotMatchResult match = PlayBotMatch(seats, seed);

    fmt::print("match {:.0f} {} {} {:d}\n", match.seconds, match.zoneHits, match.zoneDeaths, match.hasWinnerFallen);
    for (float seconds : match.fallSeconds) fmt::print("fall {:.1f}\n", seconds);
    for (std::size_t i = 0; i < seats.size(); ++i) {
        fmt::print("rank {} hero {}\n", match.ranks[i], seats[i].hero.ingame_id);
        if (gear != "special") continue;
        fmt::print("rank {} weapon {}\n", match.ranks[i], seats[i].weapon.ingame_id);
        fmt::print("rank {} passive {:02}\n", match.ranks[i], seats[i].hero.passive_skill_ids.front());
    }
    if (!match.faults.empty()) fmt::print("fault in seed {}: {}\n", seed, match.faults);
    std::fflush(stdout); // a match at a time, since several programs share the pipe
}

} // namespace

int main(int count, char** arguments) {
    if (count != 4) {
        fmt::print(stderr, "arena-matches FIRST_SEED LAST_SEED own|equal|special|LEVEL\n");
        return 2;
    }
    if (const auto level = engine::ParseNumber<int>(arguments[3])) {
        PlayAgainstRivals(std::stoi(arguments[1]), std::stoi(arguments[2]), *level);
        return 0;
    }
    for (int seed = std::stoi(arguments[1]); seed <= std::stoi(arguments[2]); ++seed) Play(seed, arguments[3]);
}
