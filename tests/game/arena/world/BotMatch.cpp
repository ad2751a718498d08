/*
 * Seats six bots, lets them fight a whole match in simulated time and sums up how it went.
 * `DrawBotSeats` turns a seed into a line-up, and `PlayBotMatch` runs it, with `BotMatchWatcher`
 * looking on from the start of play until at most one bot lives. The watcher learns of hits and
 * deaths through events and of movement by looking after each frame. Anything odd is appended to
 * `faults` as text instead of stopping the match, so an empty string means that the match went as
 * it should.
 */
#include "tests/game/arena/world/BotMatch.h"

#include "engine/core/Time.h"
#include "game/arena/entities/ArenaHero.h"
#include "game/arena/entities/content/ContentProvider.h"
#include "game/arena/entities/content/EntityRecords.h"
#include "game/arena/world/map/DeadZoneEntity.h"

using namespace arena;
using namespace engine;

namespace {

// A match that lasts longer is given up and reported as a fault.
constexpr double longestMatch = 240; // seconds
constexpr double longestIdling = 10;

// The rates are fractions in the records and percentages in a seat, so 0.05 becomes 5. User ids
// stay 0 here, as `DrawBotSeats` numbers the seats after shuffling.
std::vector<MatchRig::Seat> SeatsOfAllHeroes() {
    const MatchRig rig({.seats = {MatchRig::Bot(1), MatchRig::Bot(2)}}); // for its records
    std::vector<MatchRig::Seat> seats;
    for (const auto& [hero, weapon] : MatchRig::shippedHeroes) {
        const CharacterBaseStatData& stats = AContentProvider::Instance()->GetCharacterData(hero)->baseStatData;
        seats.push_back(MatchRig::Bot(0, hero, weapon));
        seats.back().hero.stats.base = {.hp = stats.HP,
                                        .attack = stats.ATK,
                                        .defend = stats.DEF,
                                        .evade_rate = 100 * stats.EvadeRate,
                                        .crit_rate = 100 * stats.CritRate,
                                        .crit_damage = 100 * stats.CritDmgRate,
                                        .move_speed = stats.MoveSpeed,
                                        .attack_speed = stats.AttackSpeed,
                                        .hp_regen = stats.HpRegen};
    }
    return seats;
}

// `trails` doubles as the list of the living: a death takes its entry out, and `Watch` ends when
// one or none is left. It must be created once play has begun, because the clocks of a trail start
// at that moment.
class BotMatchWatcher : public Watched {
public:
    BotMatchWatcher(MatchRig& rig, const std::vector<MatchRig::Seat>& seats) : rig(rig) {
        for (const MatchRig::Seat& seat : seats) trails[&rig.Hero(seat.user_id)];
        Listen(CoreGameplayEventID::CharacterDie, this, &BotMatchWatcher::OnDeath);
        Listen(CoreGameplayEventID::EntityTakeDamage, this, &BotMatchWatcher::OnHit);
    }

    // Deaths are handled inside `Frame`, so `trails` does not change while the loop below walks
    // over it. If the last two fall in the same frame, it ends up empty.
    BotMatchResult Watch() {
        const double start = Time::Now();
        while (trails.size() > 1 && Time::Now() < start + longestMatch) {
            rig.Frame();
            for (auto& [entity, trail] : trails) Follow(static_cast<const ArenaHero&>(*entity), trail);
        }
        result.seconds = static_cast<float>(Time::Now() - start);
        result.hasWinnerFallen = trails.empty();
        if (trails.size() > 1) result.faults += "the match did not end; ";
        return result;
    }

private:
    struct Trail {
        glm::vec3 place{};
        double busyAt = Time::Now(); // of its last step or hit
        double healthyAt = Time::Now();
    };

    // Distance is measured from the last noted place, so slow steps add up until they reach 0.5.
    // An idle bot is reported and its clock restarted, which gives one fault for every 10 s of
    // standing instead of one per frame.
    void Follow(const ArenaHero& hero, Trail& trail) {
        if (hero.GetCurrentHp() >= 0.9f * hero.GetMaxHp()) trail.healthyAt = Time::Now();
        const bool isIdle = Time::Now() - trail.busyAt >= longestIdling;
        if (isIdle) result.faults += fmt::format("a bot stood at {:.0f}, {:.0f}; ", trail.place.x, trail.place.z);
        if (!isIdle && glm::distance(trail.place, hero.Position()) < 0.5f) return;
        trail.place = hero.Position();
        trail.busyAt = Time::Now();
    }

    // Dealing a hit counts as being busy, so a bot may fight from one spot. Being hit does not.
    void OnHit(const TakeDamageData& hit) {
        if (trails.contains(hit.from.Get())) trails[hit.from.Get()].busyAt = Time::Now();
        result.zoneHits += hit.from == rig.Controller().deadZoneEntity && trails.contains(hit.target.Get());
    }

    // Taking the entry out first means that a second report for the same victim, or one for
    // something that is no bot, is ignored. A bot last healthy at 50 s that dies at 56.5 s adds
    // 6.5.
    void OnDeath(const CharacterDieData& death) {
        const auto victim = trails.extract(death.victim.Get());
        if (!victim) return;
        result.fallSeconds.push_back(static_cast<float>(Time::Now() - victim.mapped().healthyAt));
        result.zoneDeaths += death.suspect == rig.Controller().deadZoneEntity;
    }

    MatchRig& rig;
    std::map<const ArenaEntity*, Trail> trails; // of the living
    BotMatchResult result;
};

} // namespace

// The list of all heroes is built on the first call and copied afterwards. The seed must not be
// negative, since its remainder serves as an index: of seven heroes, seed 9 leaves out the one at
// index 2.
std::vector<MatchRig::Seat> DrawBotSeats(int seed) {
    static const std::vector<MatchRig::Seat> everybody = SeatsOfAllHeroes();
    std::vector<MatchRig::Seat> seats = everybody;
    seats.erase(seats.begin() + seed % std::ssize(seats));
    std::ranges::shuffle(seats, std::mt19937(seed));
    int userId = 0;
    for (MatchRig::Seat& seat : seats) seat.user_id = ++userId;
    return seats;
}

// The same seed also goes to the rig, so it governs the match as well as the line-up.
BotMatchResult PlayBotMatch(const std::vector<MatchRig::Seat>& seats, int seed) {
    MatchRig rig({.seats = seats, .seed = static_cast<std::uint64_t>(seed)});
    rig.RunUntilPlaying();
    // Drops what was logged during the start, so that the faults tell of the match alone.
    rig.warnings.clear();
    BotMatchResult result = BotMatchWatcher(rig, seats).Watch();

    // The last reports may come after the deciding death, so they get up to 5 s. A seat without a
    // report reads as rank 0, which can't pass for a winner.
    rig.RunUntil([&] { return rig.rankReports.size() == seats.size(); }, 5);
    std::map<int, int> ranks(rig.rankReports.begin(), rig.rankReports.end());
    for (const MatchRig::Seat& seat : seats) result.ranks.push_back(ranks[seat.user_id]);
    if (std::ranges::count(result.ranks, 1) != 1) result.faults += "there is no single winner; ";
    result.faults += rig.Mistakes();
    return result;
}
