/*
 * Lets single monsters use their skills on a hero to their north, and checks where shots, summons
 * and bodies come down, when damage falls, and what an interrupt or a cleared floor takes away.
 * Duel places the two, Attack casts at the hero, and Run moves the clock to the phase of interest.
 * Its recorders gather damage and summons from the start. Expected places are level coordinates,
 * so they depend on where the duel is set.
 */
#include "game/combat/core/projectiles/SpellProjectile.h"
#include "game/combat/core/records/CreationParameters.h"
#include "game/combat/core/records/DamageInfo.h"
#include "game/combat/core/spells/Spell.h"
#include "game/core/GameHelper.h"
#include "game/core/events/SpellEventData.h"
#include "tests/Heard.h"
#include "tests/game/combat/BattleRig.h"

#include <gtest/gtest.h>

using namespace game;

namespace {

constexpr int bananaBoss = 505020, cococopter = 505021, dragonFruit = 505022, unseenDragon = 505023;
constexpr int eliteOrange = 505027, eliteBanana = 44, miniBanana = 43;

/// A monster without a will, and the hero some metres north of it.
struct Duel : BattleRig {
    // The distance is added along z: with the default place, a distance of 5 puts the hero at {10,
    // 0, 10}.
    Duel(int monsterId, float distance, glm::vec3 place = {10, 0, 5})
        : hero(Hero(place + glm::vec3(0, 0, distance))), monster(Monster(monsterId, place)) {}

    std::shared_ptr<Spell> Attack(int spellId) { return Cast(*monster, spellId, {0, 0, 1}, hero.Get()); }
    std::vector<SpellProjectile*> Shots() const { return All<SpellProjectile>(); }

    Unit hero, monster;
    Heard<DamageInfo> hits{EventID::AfterTakeDamageEvent};
    Heard<SpawnMonsterParameter> summons{EventID::SpawnMonster};
};

// Compares places on the ground alone and leaves the height out.
void ExpectAt(const glm::vec3& place, float x, float z, float slack = 0.05f) {
    EXPECT_NEAR(place.x, x, slack);
    EXPECT_NEAR(place.z, z, slack);
}

} // namespace

TEST(BananaSkills, TheFanWidensFromTheMiddleAndAnInterruptEndsItAndTheImmunity) {
    Duel duel(bananaBoss, 14);
    const auto fan = duel.Attack(5201);
    duel.Run(1.1);
    std::vector<int> angles;
    for (const auto* shot : duel.Shots()) {
        // The remainder folds angles into -180 to 180, so 338 becomes -22 and the two sides of the
        // fan can be read as pairs.
        angles.push_back(static_cast<int>(std::lround(std::remainder(GameHelper::Angle(shot->StartDirection), 360))));
    }
    EXPECT_EQ(angles, (std::vector{0, -22, 22, -44, 44}));
    EXPECT_TRUE(duel.monster->Status().IgnoreStun.GetValue());

    fan->Interrupt();
    duel.Run(1.2);
    // The five shots already out fly on, and no sixth has joined them in 1.2 seconds.
    EXPECT_EQ(duel.Shots().size(), 5u);
    EXPECT_FALSE(duel.monster->Status().IgnoreStun.GetValue());
    EXPECT_FALSE(duel.monster->Status().IgnoreKnockBack.GetValue());
}

TEST(BananaSkills, TheFirstHighThrowFallsOnTheHeroAndTheOthersAroundTheBossUntilTheFloorIsCleared) {
    Duel duel(bananaBoss, 9);
    duel.Attack(5202);
    duel.Run(1.9);
    const auto shots = duel.Shots();
    ASSERT_GE(shots.size(), 3u);
    // Starts at 1 because shot 0 is the one aimed at the hero. The others must come down 5 metres
    // from the boss, in whatever direction.
    for (std::size_t i = 1; i < shots.size(); ++i) {
        EXPECT_NEAR(glm::distance(shots[i]->TargetPosition, duel.monster->Position()), 5, 0.1);
    }
    duel.Run(1.1);
    EXPECT_EQ(duel.hits.all.size(), 1u);

    // Makes sure that something is still in the air, or the check after the event would prove
    // nothing.
    ASSERT_FALSE(duel.Shots().empty());
    APIEventManager::Dispatcher().PostEvent(EventID::AllMonsterDied);
    EXPECT_TRUE(duel.Shots().empty());
}

TEST(BananaSkills, SummonsBeyondTheEdgeLandInsideTheLevel) {
    // Near a corner of the level, so the usual landing places would lie outside it. The two
    // checked below are brought back to z 18.5.
    Duel duel(bananaBoss, 1.5f, {1, 0, 18});
    duel.Attack(5203);
    duel.Run(1);
    ASSERT_EQ(duel.summons.all.size(), 3u);
    EXPECT_EQ(duel.summons.all[0].MonsterID, eliteBanana);
    ExpectAt(duel.summons.all[0].Position, 1, 18.5f);
    ExpectAt(duel.summons.all[2].Position, 1.5f, 18.5f);
}

TEST(BananaSkills, SummonsJumpOverTheBossWithoutPushingIt) {
    Duel duel(bananaBoss, 9);
    duel.Attack(5203);
    duel.Run(1.5);
    // Summons start at the boss's own place; if they collided with it, they would shove it away
    // from {10, 5}.
    ExpectAt(duel.monster->Position(), 10, 5, 0.3f);
}

TEST(BananaSkills, TheEliteBurstsIntoFourMinisAndDies) {
    Duel duel(eliteBanana, 9);
    duel.Attack(5205);
    duel.Run(0.5);
    EXPECT_TRUE(duel.monster->Status().IgnoreStun.GetValue());
    duel.Run(0.5);
    EXPECT_TRUE(duel.monster->IsDead());
    EXPECT_EQ(std::ranges::count(duel.summons.all, miniBanana, &SpawnMonsterParameter::MonsterID), 4);

    duel.Run(5);
    // The handle turns false once the dead monster has been cleared away.
    EXPECT_FALSE(duel.monster);
    // Should the burst leave the body switched off, the next elite to be given it would stay
    // hidden.
    EXPECT_TRUE(duel.Monster(eliteBanana, {3, 0, 3})->GetObject().IsActiveSelf()) << "its body is used again";
}

TEST(BananaSkills, AMiniFollowsTheHeroWithItsAimAndOnlyTheExplosionHurts) {
    for (bool isBehindWall : {false, true}) {
        Duel duel(miniBanana, 4);
        // Stands between the mini at x 10 and the hero's new place at x 14, with faces at 13.2 and
        // 13.4.
        if (isBehindWall) duel.Wall({13.3f, 0, 5}, {0.2f, 2, 3});
        duel.Attack(5206);
        // Moves him from north to east after the cast, so a mini that kept its first aim would
        // miss. The single hit expected, with or without the wall, leaves no room for one by mere
        // contact.
        duel.hero->TeleportTo({14, 0, 5});
        duel.Run(2.5);
        ASSERT_EQ(duel.hits.all.size(), 1u) << isBehindWall;
    }
}

TEST(CococopterSkill, TheWashFollowsTheFuseAndHurtsAtIntervals) {
    Duel duel(cococopter, 2.5f);
    duel.Attack(5211);
    duel.Run(1.25);
    EXPECT_TRUE(duel.hits.all.empty());
    duel.Run(3);
    // One hit on entering and 2 / 0.5 = 4 at the intervals make five.
    EXPECT_EQ(duel.hits.all.size(), 5u) << "on entering, then every half of its two seconds";
}

TEST(DragonFruitSkills, PassesCrossTheMiddleOfTheLevel) {
    // The vec2 holds x and z. The hero stands at {10, 10}, which lies on both paths: the one
    // ending at {30, 10} and the one ending at {10, 30}.
    for (const auto& [spell, end] : {std::pair{5224, glm::vec2(30, 10)}, {5225, {10, 30}}}) {
        Duel duel(unseenDragon, 5);
        duel.Attack(spell);
        duel.Run(1.7);
        ASSERT_EQ(duel.Shots().size(), 1u);
        ExpectAt(duel.Shots()[0]->TargetPosition, end.x, end.y);
        duel.Run(2.5);
        EXPECT_EQ(duel.hits.all.at(0).TargetUnit, duel.hero);
        EXPECT_TRUE(duel.Shots().empty());
    }
}

TEST(DragonFruitSkills, TheBreathLeavesBothJawsAndEndsWithAnInterrupt) {
    Duel duel(dragonFruit, 4);
    const auto breath = duel.Attack(5221);
    duel.Run(1.4);
    const auto shots = duel.Shots();
    ASSERT_EQ(shots.size(), 2u);
    // The first shot comes from the western jaw and the second from the eastern one, and each
    // faces outwards on its own side.
    EXPECT_LT(shots[0]->Position().x, shots[1]->Position().x);
    EXPECT_LT(shots[0]->FaceDirection().x, -0.1);
    EXPECT_GT(shots[1]->FaceDirection().x, 0.1);
    EXPECT_FALSE(duel.hits.all.empty());

    breath->Interrupt();
    // The breath vanishes at once, without a Run, unlike the shots of the banana boss's fan, which
    // outlive their interrupt.
    EXPECT_TRUE(duel.Shots().empty());
}

TEST(DragonFruitSkills, TheLeapLandsWhereTheHeroStoodAtItsPeak) {
    Duel duel(dragonFruit, 4);
    duel.Attack(5223);
    duel.Run(1.5);
    EXPECT_NEAR(duel.monster->GraphicHolder().GetTransform().Position().y, 15, 0.1);
    // At the peak the leap still follows the hero. After the next 0.7 seconds its goal is fixed,
    // so the second teleport must not draw it along.
    duel.hero->TeleportTo({4, 0, 12});
    duel.Run(0.7);
    duel.hero->TeleportTo({8, 0, 12});
    duel.Run(1.5);
    ExpectAt(duel.monster->Position(), 4, 12);
    EXPECT_EQ(duel.monster->GraphicHolder().GetTransform().LocalPosition().y, 0);
    // He is now 4 metres from the landing place, out of its reach.
    EXPECT_TRUE(duel.hits.all.empty());
}

TEST(OrangeSkills, OneBouncesOnTwiceAndTheOtherSplitsOnce) {
    const struct {
        int spell;
        glm::vec2 first, second;
        float lastRadius;
    } cases[]{{5261, {10, 12.6f}, {10, 15.2f}, 1.6f * 0.8f}, {5262, {12.8f, 10}, {7.2f, 10}, 1.6f * 0.9f}};
    for (const auto& [id, first, second, lastRadius] : cases) {
        Duel duel(eliteOrange, 5);
        Heard<TriggerSpellIndicatorEventData> marks(EventID::TriggerShowSpellIndicator);
        const auto lob = duel.Attack(id);
        duel.Run(5);
        ASSERT_EQ(marks.all.size(), 3u);
        ExpectAt(marks.all[1].forcePosition.value(), first.x, first.y);
        ExpectAt(marks.all[2].forcePosition.value(), second.x, second.y);
        // Read after the last landing, when the radius has shrunk from 1.6 to 1.28 or 1.44.
        EXPECT_FLOAT_EQ(lob->GetSpellAoeCircleRadius(), lastRadius);
        // The later landings are at least 2.6 metres from him, beyond either radius, so the first
        // one alone hurts.
        EXPECT_EQ(duel.hits.all.size(), 1u);
    }
}

TEST(RingsOfShots, StrikeWhoeverStandsInTheirMiddleWithAFewAtMost) {
    constexpr int pipStorm = 5222, burstOfHair = 5016, wholeHarvest = 143, earlySpring = 5402, sprinkler = 5643;
    const struct {
        int monster, spell;
        std::size_t rings = 1;
    } cases[]{{dragonFruit, pipStorm},
              {501006, burstOfHair},
              {505010, wholeHarvest},
              {505041, earlySpring},
              {505072, sprinkler, 3}};
    for (const auto& [monster, ring, rings] : cases) {
        // From almost on top of the monster, where the shots of a ring are closest together, out
        // to where they have spread.
        for (float distance : {0.1f, 1.f, 3.2f}) {
            Duel duel(monster, distance);
            duel.Attack(ring);
            duel.Run(6);
            // The limit holds for each ring: 4 hits for a single one and 12 for the sprinkler's
            // three. Without it, a hero in the middle could be struck by a whole ring at once.
            EXPECT_LE(duel.hits.all.size(), 4 * rings) << ring << " from " << distance;
        }
    }
}
