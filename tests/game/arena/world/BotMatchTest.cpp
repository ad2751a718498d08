// Whole matches of bots on the map that ships.
#include "game/arena/entities/ArenaHero.h"
#include "game/arena/entities/content/EntityRecords.h"
#include "game/arena/world/map/DeadZoneEntity.h"
#include "tests/game/arena/MatchRig.h"

#include <gtest/gtest.h>
#include <unistd.h>

using namespace arena;
using namespace engine;

namespace {

constexpr int seatCount = 6;
constexpr auto& heroesAndWeapons = MatchRig::shippedHeroes;

/// Plays matches in which all heroes have the same stats, and sums up how they went.
class BotMatches : public Watched {
public:
    void Play(int seed) {
        SCOPED_TRACE(fmt::format("seed {}", seed));
        std::vector<MatchRig::Seat> seats;
        for (int user = 1; user <= seatCount; ++user) {
            const auto& [hero, weapon] = heroesAndWeapons[(seed + user * (1 + seed % 6)) % std::size(heroesAndWeapons)];
            seats.push_back(MatchRig::Bot(user, hero, weapon));
        }
        MatchRig rig({.seats = seats, .seed = static_cast<std::uint64_t>(seed)});
        rig.RunUntilPlaying();
        rig.warnings.clear();
        Listen(CoreGameplayEventID::CharacterDie, this, &BotMatches::OnDeath);
        Listen(CoreGameplayEventID::EntityTakeDamage, this, &BotMatches::OnHit);

        Watch(rig);
        StopListening(CoreGameplayEventID::CharacterDie, this, &BotMatches::OnDeath);
        StopListening(CoreGameplayEventID::EntityTakeDamage, this, &BotMatches::OnHit);
        EXPECT_EQ(rig.Mistakes(), "");
    }

    int deaths = 0;
    int zoneDeaths = 0;
    std::vector<int> lengths;        // seconds
    std::map<std::string, int> wins; // by hero

private:
    void Watch(MatchRig& rig) {
        std::map<const ArenaEntity*, glm::vec3> places;
        idleSeconds.clear();
        for (int second = 1; second <= 240; ++second) {
            rig.RunUntil([&] { return rig.State() != GameState::Playing; }, 1);
            std::vector<const ArenaHero*> alive;
            for (int user = 1; user <= seatCount; ++user) {
                if (!rig.Hero(user).IsDead()) alive.push_back(&rig.Hero(user));
            }
            if (rig.State() != GameState::Playing) {
                ASSERT_LE(alive.size(), 1u); // the last two may fall in the same frame
                ++wins[alive.empty() ? "nobody" : alive[0]->CharacterData()->ID()];
                return lengths.push_back(second);
            }
            for (const ArenaHero* hero : alive) {
                const bool stands =
                    glm::distance(std::exchange(places[hero], hero->Position()), hero->Position()) < 0.2f;
                idleSeconds[hero] = stands ? idleSeconds[hero] + 1 : 0;
                ASSERT_LT(idleSeconds[hero], 10) << "at " << hero->Position().x << ", " << hero->Position().z;
            }
        }
        FAIL() << "the match did not end";
    }

    void OnHit(const TakeDamageData& hit) { idleSeconds[hit.from.Get()] = 0; }
    void OnDeath(const CharacterDieData& death) {
        if (death.victim->Tag() != EntityTag::Unit) return;
        ++deaths;
        zoneDeaths += dynamic_cast<DeadZoneEntity*>(death.suspect.Get()) != nullptr;
    }

    std::map<const ArenaEntity*, int> idleSeconds; // without a step or a hit
};

} // namespace

TEST(BotMatch, EndsWithOneSurvivorMostlyByFighting) {
    BotMatches matches;
    for (int seed : {1, 2}) matches.Play(seed);
    EXPECT_LT(2 * matches.zoneDeaths, matches.deaths);
}

TEST(BotMatch, DISABLED_SoDoTwoHundred) {
    alarm(20 * 60); // seconds, in place of the two minutes after which a test counts as hanging
    BotMatches matches;
    for (int seed = 1; seed <= 200; ++seed) matches.Play(seed);
    EXPECT_LT(2 * matches.zoneDeaths, matches.deaths);

    std::ranges::sort(matches.lengths);
    fmt::print("{} of {} deaths by the zone; {} to {} s, median {}\n", matches.zoneDeaths, matches.deaths,
               matches.lengths.front(), matches.lengths.back(), matches.lengths[matches.lengths.size() / 2]);
    for (const auto& [hero, count] : matches.wins) fmt::print("{} wins {}\n", hero, count);
}
