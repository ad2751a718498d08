/*
 * Times frames of a battle in which one monster keeps launching shots amid a ring of others, and
 * reports allocations per frame and the number of projectiles at the end. The same step first runs
 * untimed until the number of shots has levelled off, so that the timed loop sees a steady load.
 */
#include "engine/core/Rotation.h"
#include "game/combat/core/projectiles/SpellProjectile.h"
#include "game/combat/core/spells/Spell.h"
#include "game/combat/core/spells/SpellCreator.h"
#include "game/content/ContentManager.h"
#include "tests/Allocations.h"
#include "tests/game/combat/BattleRig.h"

#include <benchmark/benchmark.h>

using namespace game;

namespace {

/// A monster sprays its ring of shots in every frame: about 300 fly at once, and each is replaced after a second.
void FrameOf300Projectiles(benchmark::State& state) {
    constexpr double frame = 1.0 / 60;
    BattleRig battle(
        R"({"Scriptable/GameConfig/ProjectileData": [{"ProjectileID": 90001, "Path": "Projectiles/EnemyBullet",
        "FlyType": "OnDirection", "ColliderType": "Sphere", "SphereRadius": 0.25, "LifeTime": 1, "Speed": 8,
        "FaceToFlyDirection": true, "HitTargetTimeLimitation": 1, "Scale": [1, 1, 1]}]})");
    const auto monster = battle.Monster(501002, {});
    // Twenty monsters 18 degrees apart close a full circle of radius 4 round the shooter.
    for (int i = 0; i < 20; ++i) battle.Monster(501001, 4.0f * engine::Rotation::DirectionOf(18.0f * i));

    // A copy of the row, so that the changes below don't reach the loaded content.
    SpellData row = *ContentManager::Instance()->GetSpellData(5016);
    // Five shots in each of 60 frames make 300 a second, and each lives for one second.
    row.ProjectilePerLaunch = 5;
    row.ProjectileDataID = 90001;
    row.RecoilPerProjectileLaunch = 180;
    row.UseRandomRecoil = true;
    const auto spray = SpellCreator::CreateSpell(monster.Get(), &row);
    const auto step = [&] {
        engine::Start(spray->LaunchProjectiles());
        battle.app.GetLoop().RunFrame(frame);
    };
    // 180 frames are three seconds, three times the life of a shot.
    for (int i = 0; i < 180; ++i) step();

    const std::size_t before = CountAllocations();
    for (auto _ : state) step();
    state.counters["allocations"] = {static_cast<double>(CountAllocations() - before),
                                     benchmark::Counter::kAvgIterations};
    state.counters["projectiles"] = static_cast<double>(battle.All<SpellProjectile>().size());
}
BENCHMARK(FrameOf300Projectiles)->Unit(benchmark::kMicrosecond);

} // namespace
