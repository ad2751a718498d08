// arena-matches FIRST_SEED LAST_SEED own|equal|special: plays matches of bots, and prints the lines that
// `bench/arena-balance` sums up.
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
        fmt::print(stderr, "arena-matches FIRST_SEED LAST_SEED own|equal|special\n");
        return 2;
    }
    for (int seed = std::stoi(arguments[1]); seed <= std::stoi(arguments[2]); ++seed) Play(seed, arguments[3]);
}
