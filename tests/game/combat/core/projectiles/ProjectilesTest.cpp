#include "engine/core/Scenes.h"
#include "game/combat/scripts/passives/BlockShield.h"
#include "game/combat/scripts/projectiles/StraightFlights.h"
#include "game/combat/scripts/projectiles/TetheredFlights.h"
#include "game/content/ContentManager.h"
#include "game/core/GameHelper.h"
#include "game/presentation/indicators/SpellIndicatorVisualizer.h"
#include "tests/game/combat/core/spells/SpellRig.h"

#include <gtest/gtest.h>

using namespace game;
using Shot = engine::Ref<SpellProjectile>;

namespace {

/// Flies 10 metres a second for two seconds, through everybody.
ProjectileData Bullet() {
    return {.Path = "Projectiles/Bullet",
            .FlyType = SpellProjectileFlyType::OnDirection,
            .ColliderType = ProjectileColliderType::Sphere,
            .LifeTime = 2,
            .Speed = 10,
            .FaceToFlyDirection = true,
            .HitTargetTimeLimitation = ProjectileData::noLimit,
            .SphereRadius = 0.2f,
            .Scale = {1, 1, 1}};
}

/// Touches nothing, and lives until its script ends it.
ProjectileData Ghost(std::string script, SpellProjectileFlyType flyType = {}) {
    ProjectileData row = Bullet();
    row.ProjectileScript = std::move(script);
    row.FlyType = flyType;
    row.ColliderType = ProjectileColliderType::None;
    row.LifeTime = ProjectileData::livesForever;
    return row;
}

SpellData Gun() {
    SpellData row = SpellRig::Skill();
    row.Cooldown = 0;
    row.ProjectilePerLaunch = 1;
    row.ProjectileStartPositionOffset = {0, 0.6f, 0};
    row.ApplyEffectType = ApplyEffectType::OnProjectileHit;
    return row;
}

/// Runs until the projectile is there.
Shot Fire(SpellRig& battle, Spell& spell, glm::vec3 direction = SpellRig::ahead, AttackableUnit* target = nullptr) {
    const std::size_t before = battle.All<SpellProjectile>().size();
    spell.Execute(target, direction);
    for (int frame = 0; frame < 5 && battle.All<SpellProjectile>().size() == before; ++frame) battle.Frames(1, 0.001);
    return battle.All<SpellProjectile>().at(before);
}

struct Arrivals : ISpellScript {
    std::vector<std::pair<bool, glm::vec3>> all; // whether interrupted, and where
    void OnSpellProjectileReachedDestination(bool isInterrupted, SpellProjectile& projectile) override {
        all.emplace_back(isInterrupted, projectile.Position());
    }
};

std::shared_ptr<Arrivals> WatchArrivalsOf(Spell& spell) {
    auto arrivals = std::make_shared<Arrivals>();
    spell.AddScript(arrivals);
    return arrivals;
}

} // namespace

TEST(Salvo, FansOutShotByShotAndEndsWithItsCaster) {
    SpellRig battle;
    Fire(battle, *battle.Learn(Gun(), Bullet())); // loads the model
    battle.Run(3);
    SpellData row = Gun();
    row.ProjectilePerLaunch = 3;
    row.RecoilPerProjectileLaunch = 10;
    row.DelayPerEmission = 0.099f;
    const auto gun = battle.Learn(row, Bullet());

    gun->Execute(nullptr, battle.ahead);
    battle.Frames(1);
    std::size_t count = 0;
    for (const float angle : {-15.0f, -5.0f, 5.0f}) {
        battle.Frames(4);
        EXPECT_EQ(battle.All<SpellProjectile>().size(), count);
        battle.Frames(1);
        ASSERT_EQ(battle.All<SpellProjectile>().size(), ++count);
        EXPECT_NEAR(GameHelper::Angle(battle.All<SpellProjectile>().back()->StartDirection), angle, 0.01f);
    }

    gun->Execute(nullptr, battle.ahead);
    battle.Frames(7);
    battle.hero->KillSelf();
    battle.Run(0.5);
    EXPECT_EQ(battle.All<SpellProjectile>().size(), 4u);
}

TEST(Projectile, HitsEachOnItsWayOnceAndNobodyAfterItsLimit) {
    for (const int limit : {1, 2, ProjectileData::noLimit}) {
        SpellRig battle;
        for (const float z : {2.0f, 3.0f, 4.0f}) battle.Dummy({0, 0, z});
        ProjectileData row = Bullet();
        row.HitTargetTimeLimitation = limit;
        row.DelayDeadTime = 1;
        row.Speed = 200; // passes them all in one step
        const auto gun = battle.Learn(Gun(), row);
        Fire(battle, *gun);
        battle.Run(0.5);
        EXPECT_EQ(std::ssize(battle.hits.all), limit > 0 ? limit : 3);
        EXPECT_FALSE(gun->IsProjectileMiss);
    }
}

TEST(Projectile, PiercesAsManyWallsAsItsOwnerAllowsWithoutChangingAnyRow) {
    SpellRig battle;
    for (const float z : {2.0f, 4.0f, 6.0f, 8.0f}) battle.Wall({0, 0, z});
    ProjectileData row = Bullet();
    row.DelayDeadTime = 2;
    const auto gun = battle.Learn(Gun(), row);
    CharacterStats& stats = battle.hero->Stats();

    stats.overridePierce = true;
    stats.overridePierceLimit = 2;
    const Shot piercing = Fire(battle, *gun);
    battle.Run(1);
    EXPECT_FALSE(piercing->IsAlive());
    EXPECT_NEAR(piercing->Position().z, 5.5f, 0.4f);

    stats.overridePierce.reset();
    const Shot plain = Fire(battle, *gun);
    battle.Run(1);
    EXPECT_NEAR(plain->Position().z, 1.5f, 0.4f);
    battle.Run(1.3);
    EXPECT_FALSE(plain) << "back in its pool";
}

TEST(Projectile, BouncesOnceAtASeamPassesUnitsAndEndsAtItsLimit) {
    SpellRig battle;
    battle.Wall({-0.5f, 0, 3});
    battle.Wall({0.5f, 0, 3});
    battle.Wall({0, 0, -5});
    const auto behind = battle.Dummy({0, 0, -2});
    ProjectileData row = Bullet();
    row.CanBounce = true;
    row.BounceTimeLimitation = 1;
    const Shot shot = Fire(battle, *battle.Learn(Gun(), row));

    battle.Run(0.4);
    EXPECT_EQ(shot->BounceTime, 1);
    EXPECT_AT(shot->FaceDirection(), 0, 0, -1);
    battle.Run(0.8);
    EXPECT_EQ(battle.HitsOn(behind), 1);
    EXPECT_FALSE(shot);
}

TEST(Projectile, ExpiresOnceAndComesBackFromThePoolAsNew) {
    SpellRig battle;
    const auto dummy = battle.Dummy({0, 0, 2});
    const auto gun = battle.Learn(Gun(), Bullet());
    const auto arrivals = WatchArrivalsOf(*gun);
    const Shot first = Fire(battle, *gun);
    const SpellProjectile* body = first.Get();
    battle.Run(2.2);
    ASSERT_EQ(arrivals->all.size(), 1u);
    EXPECT_NEAR(arrivals->all[0].second.z, 20, 0.3f);
    EXPECT_FALSE(first);

    // The way from its last place to the muzzle leads through the dummy.
    const Shot second = Fire(battle, *gun, -battle.ahead);
    battle.Run(0.5);
    EXPECT_EQ(second.Get(), body);
    EXPECT_EQ(second->UnitHitCount, 0);
    EXPECT_TRUE(second->CollidedObjects.empty());
    EXPECT_EQ(battle.HitsOn(dummy), 1);
}

TEST(Projectile, OutlivesItsCasterHarmlessly) {
    SpellRig battle;
    const auto imp = battle.Dummy({0, 0, 6});
    battle.Cast(*imp, 5012, -battle.ahead);
    battle.Run(0.6);
    ASSERT_EQ(battle.All<SpellProjectile>().size(), 1u);
    battle.Objects().RemoveObject(imp.Get(), true);
    battle.Run(2);
    EXPECT_TRUE(battle.All<SpellProjectile>().empty());
    EXPECT_EQ(battle.Mistakes(), "");
}

TEST(Flights, ArriveOnceOnTheirGoalEvenInLongFrames) {
    using enum SpellProjectileFlyType;
    const struct {
        ProjectileData row;
        double seconds;
    } flights[]{{Ghost("", ToDestination), 0.6},      {Ghost("", FollowTarget), 0.6},
                {Ghost("ThrowedBombProjectile"), 1},  {Ghost("OrangeBounceProjectile"), 0.5},
                {Ghost("MonsterCactus4Bullet"), 3.4}, {Ghost("BananaSkill3Bullet"), 3.4}};
    SpellRig battle;
    const auto target = battle.Dummy({0, 0, 6});
    SpellData row = Gun();
    row.CastingTypeFlags = CastingType::Target;
    row.ApplyEffectType = ApplyEffectType::OnProjectileReached;

    for (const auto& flight : flights) {
        for (const double frame : {0.02, 0.37}) {
            SCOPED_TRACE(fmt::format("flight {}, frames of {}", &flight - flights, frame));
            battle.hits.all.clear();
            const auto spell = battle.Learn(row, flight.row);
            const auto arrivals = WatchArrivalsOf(*spell);
            Fire(battle, *spell, battle.ahead, target.Get());
            battle.Run(flight.seconds - 0.2, frame);
            EXPECT_TRUE(arrivals->all.empty());
            battle.Run(0.2 + 3 * frame, frame);
            ASSERT_EQ(arrivals->all.size(), 1u);
            EXPECT_LT(glm::distance(arrivals->all[0].second, target->Position()), 0.45f);
            EXPECT_EQ(battle.HitsOn(target), 1);
        }
    }
}

TEST(Flights, AFallingOneMarksItsLandingUntilItIsDown) {
    SpellRig battle;
    const auto target = battle.Dummy({0, 0, 6});
    SpellData row = Gun();
    row.CastingTypeFlags = CastingType::AOE | CastingType::Target;
    row.RangeIndicatorConfig = {{.StartTime = 9, .ShapeType = SpellRangeIndicatorShapeType::Circle, .Radius = 1}};
    Fire(battle, *battle.Learn(row, Ghost("MonsterCactus4Bullet")), battle.ahead, target.Get());
    battle.Run(3);
    const auto marks = engine::FindAll<SpellIndicatorVisualizer>();
    ASSERT_EQ(marks.size(), 1u);
    EXPECT_AT(marks[0]->GetTransform().Position(), 0, 0, 6);
    battle.Run(0.5);
    EXPECT_TRUE(engine::FindAll<SpellIndicatorVisualizer>().empty());
}

TEST(Flights, AHomingOneGoesOnToWhereItsTargetWasLastSeen) {
    SpellRig battle;
    const auto target = battle.Dummy({0, 0, 6});
    SpellData row = Gun();
    row.CastingTypeFlags = CastingType::Target;
    const auto spell = battle.Learn(row, Ghost("", SpellProjectileFlyType::FollowTarget));
    const auto arrivals = WatchArrivalsOf(*spell);
    Fire(battle, *spell, battle.ahead, target.Get());
    target->SetPosition({5, 0, 5});
    battle.Frames(2);
    battle.Objects().RemoveObject(target.Get(), true);
    battle.Run(1);
    ASSERT_EQ(arrivals->all.size(), 1u);
    EXPECT_TRUE(arrivals->all[0].first);
    EXPECT_LT(glm::distance(arrivals->all[0].second, {5, 0, 5}), 0.45f);
}

TEST(Flights, TetheredOnesStayWithTheHero) {
    SpellRig battle;
    const auto launch = [&](std::string script) {
        ProjectileData row = Ghost(std::move(script));
        row.Speed = 90;
        row.PositionOffset = {-1, 1, 0};
        return Fire(battle, *battle.Learn(Gun(), row));
    };
    const Shot ball = launch("ElementalBallProjectile"), leech = launch("AttachTargetProjectile"),
               moon = launch("OrbitProjectile");
    dynamic_cast<AttachTargetProjectile&>(*leech->ProjectileScript()).SetAttachTarget(battle.hero.Get());
    auto& orbit = dynamic_cast<OrbitProjectile&>(*moon->ProjectileScript());
    orbit.SetOrbitTarget(&battle.hero->GetObject());
    orbit.SetOrbitRadius(2);

    battle.hero->TeleportTo({10, 0, 0});
    battle.Frames(1);
    EXPECT_AT(ball->Position(), 9, 1, 0);
    EXPECT_AT(leech->Position(), 10, 0, 0);
    battle.Frames(49);
    EXPECT_AT(moon->Position(), 12, 0, 0);
    EXPECT_AT(moon->FaceDirection(), -1, 0, 0);

    battle.hero->TeleportTo({11, 0, 0});
    battle.Frames(1, 0.1);
    EXPECT_AT(ball->Position(), 9.5f, 1, 0);
}

TEST(Flights, AThrownBladeComesBackWhenCalled) {
    SpellRig battle;
    const Shot blade = Fire(battle, *battle.Learn(Gun(), Ghost("ThrowBackProjectile")));
    battle.Run(0.5);
    EXPECT_NEAR(blade->Position().z, 5, 0.3f);
    dynamic_cast<ThrowBackProjectile&>(*blade->ProjectileScript()).SetBack();
    battle.hero->TeleportTo({3, 0, 0});
    battle.Frames(2, 0.3);
    EXPECT_AT(blade->Position(), 3, 0, 0);
}

TEST(Flights, AShieldKeepsItsPlaceInTheRingAndFeelsBullets) {
    struct Ring : BlockShield {
        int bulletsFelt = 0;
        void OnSpellProjectileTriggerHit(CollisionDetector& other, SpellProjectile&) override {
            if (dynamic_cast<SpellProjectile*>(other.GetGameObject())) ++bulletsFelt;
        }
    };
    SpellRig battle;
    SpellData row = SpellRig::Skill();
    row.CastRange = 2;
    row.AdditionalDatas = {{"shield_num", "4"}};
    const auto ring = std::make_shared<Ring>();
    ring->Construct(battle.hero.Get(), row, nullptr);
    ring->NumberOfShields = 4;
    ring->CurrentRotateAngle = 90;

    const auto cast = std::make_shared<CastInfo>(CastInfo{.Target = battle.hero});
    const Shot shield =
        battle.Wait(ring->CreateProjectileAsync(*ContentManager::Instance()->GetProjectileData(32), {}, {}, cast, 0));
    dynamic_cast<BlockShieldProjectile&>(*shield->ProjectileScript()).SetIndex(1);
    battle.Frames(2);
    EXPECT_AT(shield->Position(), 0, 0, -2);

    Fire(battle, *battle.Learn(Gun(), Bullet()), -battle.ahead);
    battle.Run(0.5);
    EXPECT_EQ(ring->bulletsFelt, 1);
}
