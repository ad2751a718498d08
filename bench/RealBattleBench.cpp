/*
 * Times whole battle frames in two settings: a walled field where units keep shooting, at two
 * sizes, and a hundred floors built, fought on and cleared in a row. The field warms up before its
 * allocations and hits are counted. The floors run as a single iteration that takes its own times
 * and memory readings, so that late floors can be compared with early ones.
 */
#include "engine/core/Random.h"
#include "engine/core/Rotation.h"
#include "game/combat/core/projectiles/SpellProjectile.h"
#include "game/combat/core/records/DamageInfo.h"
#include "game/combat/core/spells/Spell.h"
#include "game/combat/core/spells/SpellCreator.h"
#include "game/content/ContentManager.h"
#include "game/core/events/APIEventManager.h"
#include "tests/Allocations.h"
#include "tests/game/world/MapRig.h"

#include <benchmark/benchmark.h>
#include <malloc.h>

using namespace engine;
using namespace game;

namespace {

constexpr double frame = 1.0 / 60;

/// Shots that fly for a second unless they hit, and the spell that fires five of them.
constexpr std::string_view shots = R"({"Scriptable/GameConfig/ProjectileData": [{"ProjectileID": 90001,
    "Path": "Projectiles/EnemyBullet", "FlyType": "OnDirection", "ColliderType": "Sphere", "SphereRadius": 0.2,
    "LifeTime": 1, "Speed": 6, "FaceToFlyDirection": true, "HitTargetTimeLimitation": 1, "Scale": [1, 1, 1]}]})";

// Changes a copy of the row, not the loaded content. With one shot per launch, the caller decides
// how many shots a frame gets and who fires each.
std::shared_ptr<Spell> SprayOf(AttackableUnit& shooter) {
    SpellData row = *ContentManager::Instance()->GetSpellData(5016);
    row.ProjectilePerLaunch = 1;
    row.ProjectileDataID = 90001;
    row.RecoilPerProjectileLaunch = 180;
    row.UseRandomRecoil = true;
    return SpellCreator::CreateSpell(&shooter, &row);
}

struct HitCounter : Watched {
    HitCounter() { APIEventManager::Dispatcher().RegisterListener(EventID::TakeDamageEvent, this, &HitCounter::Add); }
    void Add() { ++count; }
    std::int64_t count = 0;
};

/// A whole frame without drawing: for each 12 by 20 metres, 50 units with trees, buffs and bars, and 300 projectiles
/// that live about a second, hit and are replaced. One shot in six is the hero's.
void RealBattleFrame(benchmark::State& state) {
    const int scale = static_cast<int>(state.range());
    // The root makes the area, not the side, grow with the scale: 4 doubles both sides to 24 by 40
    // metres, which is four times the area for four times the units.
    const glm::vec2 half = glm::vec2(6, 10) * std::sqrt(static_cast<float>(scale));
    BattleRig battle(shots);
    for (float side : {-1.f, 1.f}) {
        // The extra 0.5 is half the wall's thickness of 1, so the inner face lies on the edge of
        // the field.
        battle.Wall({side * (half.x + 0.5f), 0, 0}, {1, 2, 2 * half.y});
        battle.Wall({0, 0, side * (half.y + 0.5f)}, {2 * half.x, 2, 1});
    }
    const auto hero = battle.Hero();
    hero->IsUndying = true;
    // The hero has to stay at index 0, as the choice of the shooter below relies on it. He also
    // counts as one of the 50 units.
    std::vector<BattleRig::Unit> units{hero};
    while (std::ssize(units) < 50 * scale) {
        const glm::vec3 place(Random::Range(1 - half.x, half.x - 1), 0, Random::Range(1 - half.y, half.y - 1));
        units.push_back(battle.ThinkingMonster(501001 + static_cast<int>(units.size() % 3), place));
    }
    std::vector<std::shared_ptr<Spell>> sprays;
    for (const auto& unit : units) {
        unit->IsUndying = true;
        sprays.push_back(SprayOf(*unit));
    }

    HitCounter hits;
    std::size_t frames = 0, fired = 0, flying = 0;
    const auto step = [&] {
        // The number in flight is refreshed in every tenth frame only, so the firing rate below
        // may act on a count up to nine frames old.
        if (frames++ % 10 == 0) flying = battle.All<SpellProjectile>().size();
        // Five shots a frame are 300 a second, enough only if each lives its full second. Hits end
        // some sooner, so below the target the rate goes up to seven until the count has
        // recovered.
        for (int i = 0; i < (std::cmp_less(flying, 300 * scale) ? 7 : 5) * scale; ++i, ++fired) {
            // Each shot whose number divides by 6 takes index 0, the hero. The others go round the
            // units, so shot 7 comes from unit 7.
            Start(sprays[fired % 6 == 0 ? 0 : fired % sprays.size()]->LaunchProjectiles());
        }
        // Everybody is chilled or poisoned anew every other second.
        for (std::size_t i = frames % 120; i < units.size(); i += 120)
            battle.Buff(*units[i], i % 2 ? 1004 : 1003, hero.Get());
        battle.app.GetLoop().RunFrame(frame);
    };
    for (int i = 0; i < 300; ++i) step();

    // Drops the hits of the 300 warm-up frames, so that the average covers the timed ones alone.
    hits.count = 0;
    const std::size_t before = CountAllocations();
    for (auto _ : state) step();
    state.counters["allocations"] = {static_cast<double>(CountAllocations() - before),
                                     benchmark::Counter::kAvgIterations};
    state.counters["hits"] = {static_cast<double>(hits.count), benchmark::Counter::kAvgIterations};
    state.counters["projectiles"] = static_cast<double>(flying);
}
BENCHMARK(RealBattleFrame)->Arg(1)->Arg(4)->Unit(benchmark::kMicrosecond);

/// Floors are built, filled, fought on and cleared. The counters compare the last ten with the second ten: the first
/// ones fill the pools and caches.
void HundredFloors(benchmark::State& state) {
    for (auto _ : state) {
        MapRig battle;
        std::array<double, 10> frameTime{}, megabytes{}; // by tens of floors
        for (int floor = 0; floor < 100; ++floor) {
            // The two remainders repeat together after ten floors, so each group of ten has the
            // same mix and the groups can be compared.
            battle.Build(1101 + floor % 5, 1 + floor % 2);
            battle.Hero({6.5f, 0, 2})->GodMode = true;
            for (int i = 0; i < 12; ++i)
                battle.ThinkingMonster(501001 + i % 6, {3.5f + static_cast<float>(i % 6), 0, 9});
            const std::clock_t start = std::clock();
            battle.Run(240 * frame, frame);
            // Ten floors of 240 frames share a slot, so dividing by 2400 leaves the mean CPU
            // seconds of one frame. Building and clearing aren't in it.
            frameTime[floor / 10] += static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC / 2400;
            // Loops over a copy, so that a hit that changes the list of units can't upset the
            // loop.
            for (const auto& unit : std::vector(battle.Objects().Units())) {
                if (unit->MonsterData) battle.Hit(*unit, 1e6);
            }
            battle.Run(1, frame);
            battle.Objects().ClearAll();
            battle.Objects().ClearChampions();
            // Overwritten by each floor, so a slot keeps the heap in use after the last of its
            // ten.
            megabytes[floor / 10] = static_cast<double>(mallinfo2().uordblks) / 1e6;
        }
        state.counters = {{"early frame µs", frameTime[1] * 1e6},
                          {"late frame µs", frameTime[9] * 1e6},
                          {"early MB", megabytes[1]},
                          {"late MB", megabytes[9]}};
    }
}
BENCHMARK(HundredFloors)->Iterations(1)->Unit(benchmark::kMillisecond);

} // namespace
