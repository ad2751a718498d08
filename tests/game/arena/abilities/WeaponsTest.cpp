/*
 * Lets heroes attack in a simulated arena and checks the timing, targets, damage and effects of
 * their weapons. Blade, FrozenBlade and Gun write the fields of a spell record as text, and an
 * AttackRig built from such a text arms heroes with it; tests of shipped weapons use a rig without
 * one. A test attacks, runs the rig until a condition holds, and compares the milliseconds this
 * took, the health lost, or the hits and effects the rig has noted. The expected figures follow
 * from the constants in these records, so changing one shifts expectations in several tests.
 */
#include "tests/game/arena/abilities/AttackRig.h"

#include "engine/animation/Animator.h"
#include "engine/assets/Assets.h"
#include "engine/core/Rotation.h"
#include "engine/core/Scenes.h"
#include "engine/models/Figure.h"
#include "game/arena/abilities/framework/SpellIndicators.h"
#include "game/arena/abilities/weapons/MeleeAttacks.h"
#include "game/arena/abilities/weapons/RangeAttacks.h"
#include "game/arena/entities/components/CharacterAttributeController.h"
#include "game/arena/entities/content/ContentProvider.h"
#include "game/arena/entities/content/EntityRecords.h"

#include <set>

using namespace arena;
using State = NormalAttackSpellState;
using Ids = std::vector<std::string>;

namespace {

constexpr glm::vec3 ahead = AttackRig::ahead;

// The text has no braces around it, so a test can append further fields to it. With the usual
// attack of 100 a blow deals 10 + 90 percent of 100 = 100, the figure most expectations below
// build on.
std::string Blade(std::string_view spell = "MeleeAttackSpell",
                  std::string_view more = R"("class": "ScriptableMeleeAttackSpell")") {
    return fmt::format(R"({}, "spellControllerName": "{}", "targetFilter": "Enemy", "flatDamage": 10, "damageScale": 90,
        "castDuration": 400, "castTriggerFrame": 200, "cooldown": 600, "aoeRadius": 2000, "aoeAngle": 91,
        "hitVfxId": "blade_hit_vfx")",
                       more, spell);
}

// Adds two things to the blade: a slow that needs 1000 ms of rest, and a slash that flies as a
// projectile.
std::string FrozenBlade() {
    return Blade("FrozenNeedleAttackSpell", R"("class": "ScriptableFrozenNeedleAttackSpell", "effectCooldown": 1000,
        "slowEffectBuffId": "slow_buff", "slashProjectileId": "crescent_slash", "slashSpeed": 20000,
        "slashLifeTime": 400, "slashPositionOffset": [0, 0.6, 0])");
}

// The caller's fields come first and have to include those that differ between guns, such as
// bulletPerLaunch. A bullet deals 100 at an attack of 100, and a full magazine holds 6.
std::string Gun(std::string_view more, std::string_view spell = "GunAttackSpell") {
    // Doubled braces come out as single ones, since fmt reads a single brace as the start of a
    // placeholder.
    return fmt::format(
        R"({}, "class": "ScriptableRangeAttackSpell", "spellControllerName": "{}", "targetFilter": "Enemy",
        "damageScale": 100, "castDuration": 100, "castTriggerFrame": 40, "cooldown": 100, "maxBulletCount": 6,
        "reloadTime": 500, "bulletID": "lead_ball", "bulletStartSpeed": 20000, "bulletStartLifeTime": 500,
        "bulletPositionOffset": [0, 0.6, 0.5], "shootSfxId": "shot_sfx", "additionalData": [
        {{"key": "muzzle_vfx_id", "value": "muzzle_vfx"}}, {{"key": "hit_vfx_id", "value": "bullet_hit_vfx"}}])",
        more, spell);
}

template <class Spell = AArenaSpell>
Spell& AttackOf(const ArenaHero& hero) {
    // Throws std::bad_cast if the weapon's spell is of another type, so a wrong spell name in a
    // record ends the test here. The hero must carry a weapon that has an attack.
    return dynamic_cast<Spell&>(*hero.GetNormalAttackSpell());
}

void AttackOnce(AttackRig& rig, ArenaHero& hero) {
    hero.Attack(ahead);
    // Both conditions are needed: a bullet may live 500 ms, while the gun can fire again after 100
    // of cast and 100 of cooldown.
    rig.Until([&] { return AttackOf(hero).CanCast() && rig.Projectiles().empty(); });
}

TEST(ArenaAttack, AttackSpeedShortensCastHitAndCooldownAlike) {
    AttackRig rig(Blade());
    // All three times are divided by 1.25: the hit at 200 comes at 160, the cast of 400 ends at
    // 320 and the cooldown of 600 takes 480. Until counts from its own call, so the end of the
    // cast shows up as another 160 after the hit.
    ArenaHero& hero = rig.Armed([](auto& stats) { stats.AttackSpeed = 1.25f; });
    ArenaHero& target = rig.Hero({0, 0, 1.5f});

    hero.Attack(ahead);
    EXPECT_FALSE(hero.CanMove() || hero.CanRotate());
    EXPECT_EQ(rig.Until([&] { return rig.Lost(target) == 100; }), 160);
    EXPECT_EQ(rig.Until([&] { return AttackOf(hero).CurrentState() == State::Cooldown; }), 160);
    EXPECT_TRUE(rig.IsFree(hero));
    EXPECT_EQ(rig.Until([&] { return AttackOf(hero).CanCast(); }), 480);
}

TEST(ArenaAttack, AThirdMoreAttackSpeedIsAThirdMoreAttacksWithEveryWeapon) {
    for (const char* weapon :
         {"201001", "201002", "201003", "201004", "201005", "201007", "201011", "271001", "271003"}) {
        AttackRig rig;
        double attacks[2]{};
        // Both heroes attack in the same rig, 20 apart, so they go through the same frames and
        // differ only in their speed.
        for (const int isQuick : {0, 1}) {
            CharacterBaseStatData stats = AContentProvider::Instance()->GetCharacterData("dummy")->baseStatData;
            stats.AttackSpeed = isQuick ? 1.33f : 1;
            ArenaHero& hero = rig.Hero({.weapon = weapon, .at = {isQuick * 20, 0, 0}, .stats = stats});
            // Attacks are counted by their entry into Casting, whatever the weapon does
            // afterwards.
            AttackOf(hero).onChangeState.Add(&rig,
                                             [&, isQuick](int state) { attacks[isQuick] += state == State::Casting; });
            hero.SetAttacking(ahead);
        }
        // The run is long so that one attack more or less at its end hardly matters: 53 against 40
        // is 1.325, and 54 would already be 1.35, still within 0.04.
        rig.Run(40);
        EXPECT_NEAR(attacks[1] / attacks[0], 1.33, 0.04) << weapon;
    }
}

TEST(ArenaAttack, ClientsSeeEachBladeAndClubAtTheTargetWhenItsBlowLands) {
    constexpr float straight = 25; // degrees
    for (const char* weapon : {"201005", "201007", "201011", "271002", "271004"}) {
        SCOPED_TRACE(weapon);
        AttackRig rig;
        ArenaHero& hero = rig.Hero({.id = "104001", .weapon = weapon});
        ArenaHero& target = rig.Hero({0, 0, 1.5f});
        ArenaRig::Client& client = rig.Join();
        // The client needs its mirror of the hero before the first swing, or it would miss the
        // start of the animation.
        rig.Settle();
        // Two swings, because a weapon may use another animation for its second one.
        for (int swing = 0; swing < 2; ++swing) {
            const float lost = AttackRig::Lost(target);
            hero.Attack(ahead);
            // Stops in the frame in which the target loses health; the limit of 60 frames keeps a
            // swing that misses from looping forever.
            for (int frame = 0; frame < 60 && AttackRig::Lost(target) == lost; ++frame) rig.Frame();
            rig.Frame(); // the news is on its way
            const float yaw = client.On(hero, [](ArenaHero& mirror) {
                const engine::Transform& hand =
                    mirror.GetInChildren<engine::Figure>()->FindPart("WeaponHolder_R")->GetTransform();
                // Takes a point 0.6 in front of the hand, where the weapon is, and asks in which
                // direction it lies from the hero. The target stands at yaw 0, so the result is
                // the error in degrees.
                return engine::Rotation::YawOf(hand.Position() + hand.Forward() * 0.6f - mirror.Position());
            });
            EXPECT_LT(std::abs(yaw), straight);
            rig.Run(1);
        }
    }
}

TEST(ArenaAttack, WithoutADirectionItTurnsToTheNearestEnemyInSight) {
    AttackRig rig(Blade());
    ArenaHero& hero = rig.Armed();
    // Yaw is 0 towards +z and 90 towards +x. It is rounded so that small errors of the turn do not
    // matter.
    const auto yawOfAttack = [&](glm::vec3 direction) {
        hero.Attack(direction);
        rig.Until([&] { return AttackOf(hero).CanCast(); });
        return std::round(engine::Rotation::YawOf(hero.FaceDirection()));
    };
    rig.Hero({-20, 0, 0});
    // The only enemy is 20 away, so the hero keeps facing as before.
    EXPECT_EQ(yawOfAttack({}), 0) << "out of sight";

    // The untargetable hero at 2 and the prop at about 2.8 are nearer than the two heroes at 5,
    // and must both be passed over. The one at 7 was added before those two, which shows that
    // distance counts before order.
    rig.Hero({0, 0, -2}).AddStatusModifier({CharacterStatusType::CanBeTargeted, false});
    rig.AddProp({2, 0, 2}).SetObjectTag(EntityTag::SoftProp);
    rig.Hero({-7, 0, 0});
    rig.Hero({5, 0, 0});
    rig.Hero({-5, 0, 0});
    EXPECT_EQ(yawOfAttack({}), 90) << "the earlier of the two nearest";
    // A given direction wins, although no enemy stands there.
    EXPECT_EQ(yawOfAttack({-1, 0, 1}), -45);
}

TEST(ArenaAttack, ASwingStrikesItsConeAndTellsOfAllThatItFound) {
    AttackRig rig(Blade());
    ArenaHero& hero = rig.Armed();
    std::vector<std::size_t> swings;
    AttackOf<MeleeAttackSpell>(hero).onMultiGiveDamage.Add(&rig,
                                                           [&](const auto& hits) { swings.push_back(hits.size()); });
    AttackOnce(rig, hero);
    // A swing that finds nobody sends no event at all, not an empty list.
    EXPECT_TRUE(swings.empty());

    const auto heroAt = [&](float yaw, float distance) {
        return &rig.Hero(engine::Rotation::DirectionOf(yaw) * distance);
    };
    // One hero for each limit: 44 degrees lies within the cone and 45.3 does not, although half of
    // 91 is 45.5; a distance of 2 is within the radius of 2000 and 2.6 is not.
    ArenaHero *inside = heroAt(44, 2), *beside = heroAt(-45.3f, 2), *beyond = heroAt(0, 2.6f), *immune = heroAt(0, 1);
    immune->AddStatusModifier({CharacterStatusType::CanTakeDamage, false});
    AttackOnce(rig, hero);

    // The event counts the immune hero too, while damage and the hit effect are left to the one
    // who can be hurt.
    EXPECT_EQ(swings, std::vector<std::size_t>{2});
    EXPECT_EQ(rig.Lost(*inside), 100);
    EXPECT_EQ(rig.Lost(*beside) + rig.Lost(*beyond) + rig.Lost(hero), 0);
    EXPECT_EQ(rig.shown, Ids{"blade_hit_vfx"});
}

TEST(ArenaAttack, CritsMultiplyBeforeDefenceAndEvadedHitsShowNothing) {
    AttackRig rig(Blade());
    ArenaHero& hero =
        rig.Armed([](auto& stats) { stats.CritRate = 0.5f, stats.CritDmgRate = 1.5f, stats.AttackSpeed = 3; });
    // With 9000 health the target outlives all 20 blows, which take 2400 at most.
    ArenaHero& target = rig.Hero({.at = {0, 0, 1}, .stats = {{.HP = 9000, .DEF = 30, .EvadeRate = 0.5f}}});
    for (int i = 0; i < 20; ++i) AttackOnce(rig, hero);

    std::set<std::pair<bool, bool>> kinds;
    float dealt = 0;
    for (const TakeDamageData& hit : rig.hits) {
        // A crit makes 150 of 100 and then loses 30 to defence, leaving 120; defence first would
        // give 105. An evaded hit still reports the damage it would have done.
        EXPECT_EQ(hit.damage, hit.isCrit ? 120 : 70);
        kinds.emplace(hit.isCrit, hit.isMissed);
        if (!hit.isMissed) dealt += hit.damage;
    }
    // Crit and evasion are drawn independently, so each of their four combinations has to turn up.
    EXPECT_EQ(kinds.size(), 4u);
    EXPECT_EQ(rig.Lost(target), dealt);
    EXPECT_EQ(std::ssize(rig.shown), std::ranges::count(rig.hits, false, &TakeDamageData::isMissed));
}

TEST(ArenaAttack, AnInterruptedCastNeitherStrikesNorKeepsItsLocks) {
    AttackRig rig(Blade());
    ArenaHero& hero = rig.Armed();
    rig.Hero({0, 0, 1});
    hero.Attack(ahead);
    // Halfway to the moment of the hit, which comes at 200 ms.
    rig.Run(0.1);
    hero.InterruptCurrentActions();
    EXPECT_TRUE(rig.IsFree(hero));
    // The interrupted attack still costs its full cooldown, counted from the interruption.
    EXPECT_EQ(rig.Until([&] { return AttackOf(hero).CanCast(); }), 600);
    EXPECT_TRUE(rig.hits.empty());

    // Cancelling an attack that is ready leaves it ready and starts no cooldown.
    AttackOf(hero).Cancel();
    EXPECT_TRUE(AttackOf(hero).CanCast());
}

TEST(ArenaAttack, SwingsTakeTurnsAtTheOwnersSpeed) {
    AttackRig rig(Blade() + R"(, "castAnimation": "attack", "additionalCastAnimations": ["", "thrust"])");
    ArenaHero& hero = rig.Armed([](auto& stats) { stats.AttackSpeed = 1.5f; });
    // The animation is checked on a client's copy of the hero, so the choice of swing and its
    // speed have to travel there.
    const auto* animator = rig.Join().Mirror(hero)->Model()->GetComponent<engine::Animator>();
    for (const std::string swing : {"attack", "thrust", "attack"}) {
        hero.Attack(ahead);
        // At 1.5 times the speed the cast lasts 267 ms, so 150 ms is in the middle of the swing.
        // Cast and cooldown together take 667, and the 750 that pass in each round let the next
        // attack start.
        rig.Run(0.15);
        EXPECT_EQ(animator->CurrentState(), swing);
        EXPECT_EQ(animator->Number(swing + "_speed"), 1.5f);
        rig.Run(0.6);
    }
}

TEST(ArenaAttack, SlashesPassThroughAndOnlyTheyReportKills) {
    AttackRig rig(FrozenBlade());
    ArenaHero& hero = rig.Armed();
    auto& blade = AttackOf<LyAttackSpell>(hero);
    int kills = 0;
    blade.onKillEnemy = [&] { ++kills; };
    // With 50 health one blow of 100 kills.
    const auto weakAt = [&](float z) { return &rig.Hero({.at = {0, 0, z}, .stats = {{.HP = 50}}}); };

    ArenaHero* near = weakAt(1);
    AttackOnce(rig, hero);
    EXPECT_TRUE(near->IsDead());
    // The blade itself killed this one, and such a kill is not reported.
    EXPECT_EQ(kills, 0);

    // At 3 it is out of the blade's reach of 2, so only the slash can kill it. The strong hero
    // behind it is hit by the same slash, which therefore does not stop at its first victim.
    weakAt(3);
    ArenaHero& strong = rig.Hero({0, 0, 6});
    blade.SetEnhanced(true);
    AttackOnce(rig, hero);
    EXPECT_EQ(kills, 1);
    EXPECT_EQ(rig.Lost(strong), 100);
}

TEST(ArenaAttack, FrostComesWithTheFirstSwingAfterARest) {
    AttackRig rig(FrozenBlade());
    ArenaHero& hero = rig.Armed();
    rig.Hero({0, 0, 1});
    rig.AddProp({1, 0, 2});
    // Clears the list first, so that only the slows of this one attack are counted.
    const auto slowsAfter = [&](double rest) {
        rig.Run(rest);
        rig.shown.clear();
        AttackOnce(rig, hero);
        return std::ranges::count(rig.shown, "slow_buff");
    };
    // A fresh blade counts as rested. The prop stands within reach and gets no slow, or there
    // would be 2.
    EXPECT_EQ(slowsAfter(0), 1);
    EXPECT_EQ(slowsAfter(0), 0);
    // The cooldown of 600 ms is part of the rest: 600 + 300 = 900 stays below the 1000 needed, and
    // 600 + 500 = 1100 in the next line exceeds it.
    EXPECT_EQ(slowsAfter(0.3), 0) << "every swing starts the rest anew";
    EXPECT_EQ(slowsAfter(0.5), 1);

    // Only the slash reaches 5, so the second slow shows that it carries the frost as well.
    rig.Hero({0, 0, 5});
    AttackOf<LyAttackSpell>(hero).SetEnhanced(true);
    EXPECT_EQ(slowsAfter(0.5), 2);
    EXPECT_EQ(slowsAfter(0), 0);
}

TEST(ArenaGun, AnEmptyMagazineRefillsInBatchesThatClientsSee) {
    // The first shot leaves 2 of 6, and the second, which would cost 4, uses up these and leaves
    // 0. Batches of 2 then fill up to 6. Batches of 4 end at 8, since the last batch is not cut at
    // the maximum.
    for (const auto& [batch, counts] : {std::pair{2, std::vector{2, 0, 2, 4, 6}}, {4, {2, 0, 4, 8}}}) {
        AttackRig rig(Gun(fmt::format(R"("bulletPerLaunch": 1, "bulletCost": 4, "bulletPerReload": {})", batch)));
        ArenaHero& hero = rig.Armed();
        auto& gun = AttackOf<RangeAttackSpell>(hero);
        std::vector<int> seen;
        rig.Join().On(gun, [&](RangeAttackSpell& mirror) {
            // A wrong maximum is noted as -1, so that it spoils the comparison of the counts
            // below.
            mirror.onBulletChanged.Add(&mirror,
                                       [&](int count, int maximum) { seen.push_back(maximum == 6 ? count : -1); });
        });

        AttackOnce(rig, hero);
        hero.Attack(ahead);
        EXPECT_EQ(rig.Until([&] { return gun.CurrentState() == RangeAttackSpellState::Reload; }), 100);
        // Each batch takes 500 ms: three of them for 2, 4, 6 and two for 4, 8.
        EXPECT_EQ(rig.Until([&] { return gun.CanCast(); }), batch == 2 ? 1500 : 1000);
        rig.Settle();
        EXPECT_EQ(seen, counts);
        // A client that joins only now has seen none of the changes and must still get the count.
        EXPECT_EQ(rig.Join().On(gun, &RangeAttackSpell::CurrentBulletCount), counts.back());
    }
}

TEST(ArenaGun, CancelledAfterItsLastBulletItReloadsAndLeavesTheSlotToOthers) {
    AttackRig rig(Gun(R"("bulletPerLaunch": 1, "bulletCost": 6, "bulletPerReload": 6)"));
    ArenaHero& hero = rig.Armed();
    // The spell of a second hero serves as the other one that holds the first hero's casting slot
    // during the reload.
    AArenaSpell* another = rig.Hero({.weapon = "tried", .at = {5, 0, 0}}).GetNormalAttackSpell();
    auto& gun = AttackOf<RangeAttackSpell>(hero);
    hero.Attack(ahead);
    // The bullet leaves before the cast ends, so the cancel falls between the last shot and the
    // reload.
    rig.Until([&] { return gun.CurrentBulletCount() == 0; });
    gun.Cancel();
    EXPECT_TRUE(rig.IsFree(hero));

    hero.SetCastingSpell(another);
    rig.Run(0.2, 0.02);
    gun.Interrupt();
    // The reload of 500 ms has run for 200 and goes on through the interruption, so 300 remain.
    EXPECT_EQ(rig.Until([&] { return gun.CanCast(); }), 300);
    // Neither the interruption nor the end of the reload may clear a slot that belongs to another
    // spell.
    EXPECT_EQ(hero.CastingSpell(), another);
}

TEST(ArenaGun, AFanIsNotCentredAndTakesTheOwnersBonuses) {
    AttackRig rig(Gun(R"("bulletPerLaunch": 3, "recoil": 30)"));
    ArenaHero& hero = rig.Armed();
    hero.Attributes().SetPercentProjectileSpeedBonus(0.5f);
    hero.Attributes().SetFlatProjectileLifeTimeBonus(100);
    // The length of 7 must not change the speed or the starting point of the bullets.
    hero.Attack(ahead * 7.0f);
    // Stops in the frame in which the bullets appear, while their life time is still whole: 500 +
    // 100 = 600. Their speed is 20000 raised by half.
    rig.Until([&] { return !rig.Projectiles().empty(); });

    std::multiset<float> angles;
    for (ArenaProjectile* bullet : rig.Projectiles()) {
        angles.insert(std::round(engine::Rotation::YawOf(bullet->FaceDirection())));
        EXPECT_EQ(bullet->CurrentSpeed(), 30000);
        EXPECT_EQ(bullet->CurrentLifeTime(), 600);
        EXPECT_NEAR(glm::distance(bullet->Position(), {0, 0.6f, 0}), 0.5f, 0.001f);
    }
    // The spread of 30 is cut into three steps of 10, starting at -15. A centred fan would be -10,
    // 0, 10.
    EXPECT_EQ(angles, (std::multiset<float>{-15, -5, 5}));
    // One sound and one muzzle effect for the launch, not one for each bullet.
    EXPECT_EQ(rig.shown, (Ids{"shot_sfx", "muzzle_vfx"}));
}

TEST(ArenaGun, ABurstOutlastsItsOwnersDeath) {
    AttackRig rig(Gun(R"("bulletPerLaunch": 3, "delayPerBullet": 100)"));
    ArenaHero& hero = rig.Armed();
    ArenaHero& target = rig.Hero({0, 0, 5});
    hero.Attack(ahead);
    // Waits for the first bullet only, so the owner dies with two of the three still to come.
    rig.Until([&] { return rig.Projectiles().size() == 1; });
    rig.Hit(hero, 5000);
    rig.Run(1);
    EXPECT_EQ(rig.Lost(target), 300);
}

TEST(ArenaGun, WhatStopsABulletDependsOnTheGun) {
    struct Case {
        const char* spell;
        bool propStopsBullets;
        std::size_t hits;
        int hitEffects;
    };
    // Without a blocking prop, the first two guns hit one hero and differ in the hit effect. A
    // blocking prop ends the shotgun's bullet, with an effect but no hit, while the last gun's
    // bullet passes through it and all three heroes.
    for (const Case& gun : {Case{"RangeAttackSpell", false, 1, 0},
                            {"GunAttackSpell", false, 1, 1},
                            {"ShotgunAttackSpell", true, 0, 1},
                            {"TripleFurryAttackSpell", true, 3, 3}}) {
        SCOPED_TRACE(gun.spell);
        AttackRig rig(Gun(R"("bulletPerLaunch": 1)", gun.spell));
        ArenaHero& hero = rig.Armed();
        rig.AddProp({0, 0, 2}, gun.propStopsBullets);
        for (glm::vec3 at : {glm::vec3(-0.42f, 0, 5), {0.42f, 0, 5}, {0, 0, 8}}) rig.Hero(at); // two are met at once
        AttackOnce(rig, hero);
        EXPECT_EQ(rig.hits.size(), gun.hits);
        EXPECT_EQ(std::ranges::count(rig.shown, "bullet_hit_vfx"), gun.hitEffects);
    }
}

TEST(ArenaGun, AnEvadedBulletFliesOn) {
    AttackRig rig(Gun(R"("bulletPerLaunch": 9)"));
    ArenaHero& hero = rig.Armed();
    ArenaHero& nimble = rig.Hero({.at = {0, 0, 3}, .stats = {{.HP = 1000, .EvadeRate = 0.6f}}});
    ArenaHero& behind = rig.Hero({0, 0, 6});
    AttackOnce(rig, hero);
    EXPECT_GT(rig.Lost(behind), 0);
    // Each of the 9 bullets does its 100 to exactly one of the two: one that is evaded goes on to
    // the hero behind and is not lost. The nimble hero has 1000 health, so it cannot die on the
    // way.
    EXPECT_EQ(rig.Lost(nimble) + rig.Lost(behind), 900);
}

TEST(ArenaWeapons, EachFellsAStandingHeroInSomeSecondsAndHasAnAimMark) {
    AttackRig rig;
    std::vector<std::pair<ArenaHero*, ArenaHero*>> duels;
    for (const auto& weapon : engine::Assets::LoadFolder<ScriptableBaseEquipmentData>(records::equipment.folder)) {
        if (weapon->graphicCode.empty()) continue;
        // Pairs stand 12 apart and opponents 2 apart, so an attack without a direction turns to
        // its own opponent.
        const glm::vec3 at{static_cast<float>(duels.size()) * 12 - 70, 0, 0};
        const ArenaHero& hero = *duels.emplace_back(&rig.Hero({.weapon = weapon->ID(), .at = at}), nullptr).first;
        if (!hero.GetNormalAttackSpell()) {
            // Equipment without an attack is no weapon. Taking the pair out again lets the next
            // one use the same place.
            duels.pop_back();
            continue;
        }
        duels.back().second = &rig.Hero({.at = at + ahead * 2.0f, .stats = {{.HP = 1100, .DEF = 10}}});
    }
    // Keeps the test from passing because hardly any weapon was loaded.
    ASSERT_GE(duels.size(), 8u);

    std::map<ArenaHero*, double> times;
    for (int frame = 0; frame < 14 * 30; ++frame) {
        for (const auto& [hero, target] : duels) {
            // Once the target is dead its time is no longer updated, so times keeps the second of
            // the last attack that was needed.
            if (target->IsDead()) continue;
            target->SetPosition(hero->Position() + ahead * 2.0f); // knock-backs part them
            hero->Attack({});
            times[hero] = frame / 30.0;
        }
        rig.Frame(1.0 / 30);
    }
    ArenaRig::Client& client = rig.Join();
    for (const auto& [hero, target] : duels) {
        SCOPED_TRACE(hero->EquippedWeaponData()->equipmentName);
        EXPECT_TRUE(target->IsDead());
        // The lower bound is this one; the upper is the 14 seconds of the loop, after which the
        // target has to be dead.
        EXPECT_GT(times[hero], 3);
        EXPECT_TRUE(rig.IsFree(*hero));
        EXPECT_NE(client.On(AttackOf(*hero), &AArenaSpell::GetIndicator), nullptr);
    }
    // The duels end at different times, so by now nothing should be in the air any more.
    EXPECT_TRUE(rig.Projectiles().empty());
    EXPECT_EQ(rig.Mistakes(), "");
}

} // namespace
