// Buck, Bufeno, Luna and Ly.
#include "engine/core/Rotation.h"
#include "engine/physics/Layers.h"
#include "game/arena/abilities/heroes/BuckSkills.h"
#include "game/arena/abilities/heroes/BufenoSkills.h"
#include "game/arena/abilities/heroes/LunaSkills.h"
#include "game/arena/abilities/heroes/LySkills.h"
#include "game/arena/abilities/heroes/SkillProjectiles.h"
#include "game/arena/abilities/weapons/MeleeAttacks.h"
#include "game/arena/entities/LyHero.h"
#include "game/arena/entities/components/CharacterAttributeController.h"
#include "tests/game/arena/abilities/HeroSkillTest.h"
#include "tests/game/arena/world/ArenaMapRig.h"

using namespace arena;

namespace {

// The leap takes its hero off this layer while it channels, and has to give it back at its end.
bool IsOnCharacterLayer(const ArenaHero& hero) {
    return hero.GetObject().Layer() == engine::Layers::Find(Const::DEFAULT_CHARACTER_LAYER);
}

// Buck

class ArenaBuck : public HeroSkillTest {
protected:
    // Height of the model's holder, not of the hero: the arc of the leap is looked for on a
    // client's mirror.
    static float HopOf(ArenaHero& mirror) { return mirror.GraphicHolder()->GetTransform().Position().y; }

    ArenaHero& buck = rig.Hero({.id = "105001"});
    AArenaSpell& leap = SkillOf(buck, 1);
};

TEST_F(ArenaBuck, TheBuffComesAtTheTriggerAndNotAfterAStun) {
    const float attack = buck.GetAttackDamage();
    buck.CastSpell(0, {});
    // Comes before the trigger, so the skill goes straight to its cooldown and the half second
    // after it must bring no buff.
    buck.InterruptCurrentActions();
    EXPECT_EQ(SkillOf(buck, 0).CurrentState(), BaseSpellState::Cooldown);
    rig.Run(0.5);
    EXPECT_EQ(buck.GetAttackDamage(), attack);

    MakeReady(SkillOf(buck, 0));
    buck.CastSpell(0, {});
    rig.Run(0.5);
    EXPECT_GT(buck.GetAttackDamage(), attack);
}

TEST_F(ArenaBuck, TheLeapGoesAsFarAsTheStickAndRewardsOnlyAHit) {
    const ArenaHero& target = rig.Hero({1, 0, 9});
    const auto& record = RecordOf<BuckSkill2Data>(buck, 1);
    // Half a stick gives half the range. This leap ends at z = 3, far from the target at z = 9,
    // and earns nothing; the next one has the full stick, covers 6 more and lands one unit beside
    // the target.
    buck.CastSpell(1, ahead * 0.5f);
    UntilState(leap, BaseSpellState::Cooldown);
    EXPECT_NEAR(buck.Position().z, 3, 0.001f);
    EXPECT_EQ(Count(record.vulnerableBuffId), 0);

    MakeReady(leap);
    buck.CastSpell(1, ahead);
    UntilState(leap, BaseSpellState::Channeling);
    EXPECT_FALSE(IsOnCharacterLayer(buck));
    EXPECT_NEAR(UntilState(leap, BaseSpellState::Cooldown), 500, 20);
    EXPECT_NEAR(rig.Lost(target), DamageOf(buck, 1), 0.01f);
    EXPECT_EQ(Count(record.vulnerableBuffId), 1);
    EXPECT_EQ(Count(record.buffEffectId), 1);
    EXPECT_TRUE(rig.IsFree(buck) && IsOnCharacterLayer(buck));
}

TEST_F(ArenaBuck, ALeapOfNoLengthLandsInItsFirstStep) {
    // Start, landing and another hero share one point here. The leap has no direction to take from
    // a zero stick, yet must end after one frame; a position of NaN would fail the last check too,
    // as no comparison with it is true.
    rig.Hero(buck.Position());
    buck.CastSpell(1, {});
    UntilState(leap, BaseSpellState::Channeling);
    rig.Frame();
    EXPECT_EQ(leap.CurrentState(), BaseSpellState::Cooldown);
    EXPECT_LT(glm::length(buck.Position()), 0.001f);
}

TEST_F(ArenaBuck, AStunStartsTheLeapOrDropsHimAndDeathStartsNone) {
    ArenaRig::Client& client = rig.Join();
    rig.Hero({1, 0, 3});
    buck.CastSpell(1, ahead);
    // A stun during the cast doesn't cancel the leap but starts it at once.
    buck.InterruptCurrentActions();
    EXPECT_EQ(leap.CurrentState(), BaseSpellState::Channeling);
    rig.Run(0.25);
    // A quarter of a second is half of the leap's 500 ms, so the model is about 2 up and he is
    // about 3 along his way of 6.
    EXPECT_NEAR(client.On(buck, HopOf), 2, 0.1f);
    // This second stun meets him in the air and drops him where he is. The hero one unit beside
    // that spot must stay unhurt, since a leap cut short deals no damage.
    buck.InterruptCurrentActions();
    rig.Settle();
    EXPECT_EQ(client.On(buck, HopOf), 0);
    EXPECT_NEAR(buck.Position().z, 3, 0.21f);
    EXPECT_TRUE(rig.hits.empty());

    MakeReady(leap);
    buck.CastSpell(1, ahead);
    // Kills him during the cast. Unlike the stun above, death leads to the cooldown without a
    // leap, and he must not be left on the layer of the leap.
    rig.Hit(buck, 9999);
    EXPECT_EQ(leap.CurrentState(), BaseSpellState::Cooldown);
    EXPECT_TRUE(IsOnCharacterLayer(buck));
}

TEST_F(ArenaBuck, KnivesFanOutAndEachEndsInTheFirstThingThatStopsIt) {
    buck.CastSpell(2, ahead);
    rig.Until([&] { return !rig.Projectiles().empty(); });
    std::vector<long> angles;
    // The facing is a unit vector, so the arcsine of its x is the angle away from +z. Rounding and
    // sorting make the list independent of float noise and of the order in which the knives are
    // found.
    for (const ArenaProjectile* knife : rig.Projectiles())
        angles.push_back(std::lround(glm::degrees(std::asin(knife->FaceDirection().x))));
    std::ranges::sort(angles);
    // Six knives stand 8 degrees apart and one of them flies straight, so the fan reaches 24
    // degrees to one side but 16 to the other.
    EXPECT_EQ(angles, (std::vector<long>{-24, -16, -8, 0, 8, 16}));
    rig.Until([&] { return rig.Projectiles().empty(); });

    rig.AddProp({0, 0, 2}, false);
    const ArenaHero& near = rig.Hero({0, 0, 5});
    const ArenaHero& behind = rig.Hero({0, 0, 6});
    // The first throw passes the prop at z = 2, and one knife ends in the hero at 5. The prop then
    // put at 3 stops the second throw, so his loss stays at a single hit. The hero at 6 is covered
    // both times.
    for (int throws = 0; throws < 2; ++throws) {
        MakeReady(SkillOf(buck, 2));
        buck.CastSpell(2, ahead);
        rig.Run(0.8);
        EXPECT_NEAR(rig.Lost(near), DamageOf(buck, 2), 0.01f);
        rig.AddProp({0, 0, 3});
    }
    EXPECT_EQ(rig.Lost(behind), 0);
}

// Bufeno

class ArenaBufeno : public HeroSkillTest {
protected:
    ArenaHero& bufeno = rig.Hero({.id = "104001"});
    AArenaSpell& charge = SkillOf(bufeno, 2);
};

TEST_F(ArenaBufeno, TheStrikeHitsItsBoxOnly) {
    const ArenaHero& inside = rig.Hero({4.5f, 0, 1});
    // The strike goes along +x, and each of these stands beyond another side of its box: 6 is too
    // far, 2 too far aside and -1.2 behind him. A single hit in the list then proves that all
    // three were spared.
    for (const glm::vec3 outside : {glm::vec3(6, 0, 0), {2, 0, 2}, {-1.2f, 0, 0}}) rig.Hero(outside);
    bufeno.CastSpell(0, {1, 0, 0});
    UntilState(SkillOf(bufeno, 0), BaseSpellState::Cooldown);
    EXPECT_EQ(rig.hits.size(), 1u);
    EXPECT_NEAR(rig.Lost(inside), DamageOf(bufeno, 0), 0.01f);
    EXPECT_FALSE(inside.CanMove());
}

TEST_F(ArenaBufeno, TheShieldComesFirstAndTheBlastPushesOutwards) {
    const ArenaHero& left = rig.Hero({-2, 0, 0});
    const ArenaHero& front = rig.Hero({0, 0, 2});
    bufeno.CastSpell(1, {});
    rig.Run(0.8);
    const auto& record = RecordOf<BufenoSkill2Data>(bufeno, 1);
    // Compares places in the log of what was shown. Had the shield never come, its search would
    // give the end of the list and the check would fail.
    EXPECT_LT(std::ranges::find(rig.shown, record.shieldBuffId), std::ranges::find(rig.shown, record.knockBackBuffId));
    // Both started 2 away, one to the left and one in front, and each is pushed along its own line
    // from him rather than along his facing.
    EXPECT_LT(left.Position().x, -3.5f);
    EXPECT_GT(front.Position().z, 3.5f);
    EXPECT_NEAR(rig.Lost(front), DamageOf(bufeno, 1), 0.01f);
}

TEST_F(ArenaBufeno, TheChargeReachesItsTopSpeedWhateverSlowsHimAndHurtsOnlyMeanwhile) {
    const ArenaHero& target = rig.Hero({0, 0, 3});
    rig.AddProp({0, 0, 5}).isWalkable = true;
    // Read before the slow buff is put on, because the charge has to reach the speed of the hero
    // without it. The scale counts thousandths: 2500 would mean 2.5 times his speed.
    const float topSpeed = SpeedOf(bufeno) * FromThousandths(RecordOf<BufenoSkill3Data>(bufeno, 2).maxSpeedScale);
    rig.Buff(bufeno, "slow_buff");
    // The stick points along +x, yet everything below is measured along z: the aim of the cast
    // doesn't turn the charge.
    bufeno.CastSpell(2, {1, 0, 0});
    UntilState(charge, BaseSpellState::Channeling);
    rig.Frame(0.02);
    // At top speed a step of 0.02 s would cover topSpeed * 0.02. The first one must stay below a
    // tenth of that, which shows that the speed builds up.
    EXPECT_LT(bufeno.Position().z, topSpeed * 0.002f);
    rig.Run(0.9, 0.02);
    const float before = bufeno.Position().z;
    rig.Frame(0.02);
    EXPECT_NEAR(bufeno.Position().z - before, topSpeed * 0.02f, 0.001f);
    UntilState(charge, BaseSpellState::Cooldown);
    // He ran through the target at z = 3 during the charge. Standing on it now must add nothing,
    // so the loss is still one hit.
    bufeno.SetPosition(target.Position());
    rig.Run(0.1);
    EXPECT_NEAR(rig.Lost(target), DamageOf(bufeno, 2), 0.01f);
}

// Luna

class ArenaLuna : public HeroSkillTest {
protected:
    static float AttackSpeedOf(const ArenaHero& hero) { return hero.Stats().GetStatTotal(CharacterStatType::AtkSpeed); }

    ArenaHero& luna = rig.Hero({.id = "102001"});
};

TEST_F(ArenaLuna, TheFieldHastensHerOnceATickWhileSheStandsInIt) {
    const ArenaHero& enemy = rig.Hero({1, 0, 1});
    const std::string& buff = RecordOf<LunaSkill1Data>(luna, 0).effectBuffId;
    luna.CastSpell(0, ahead * 0.5f);
    rig.Until([&] { return Count(buff) > 0; });
    // Half a stick puts the field at half of its range of 2.5.
    EXPECT_NEAR(rig.Projectiles().at(0)->Position().z, 1.25f, 0.001f);
    rig.Run(0.6, 0.02);
    // One application ended the wait above and ten more come in 0.6 s, on average one in three
    // frames. They renew the buff but don't add up: her attack speed is 2 after eleven of them.
    // The enemy close to the field's middle gets none.
    EXPECT_EQ(Count(buff), 11);
    EXPECT_EQ(AttackSpeedOf(luna), 2);
    EXPECT_EQ(AttackSpeedOf(enemy), 1);

    luna.SetPosition({9, 0, 0});
    rig.Run(0.7);
    EXPECT_EQ(AttackSpeedOf(luna), 1);
}

TEST_F(ArenaLuna, EachBombSeeksItsOwnPreyOrGoesAstray) {
    const ArenaHero& prey = rig.Hero({3, 0, 7});
    const auto& record = RecordOf<LunaSkill2Data>(luna, 1);
    // One bomb is thrown towards the prey and one away from it, and both must still be in flight
    // after the second cast.
    for (const glm::vec3 way : {ahead, -ahead}) {
        luna.CastSpell(1, way);
        UntilState(SkillOf(luna, 1), BaseSpellState::Cooldown);
        MakeReady(SkillOf(luna, 1));
    }
    ASSERT_EQ(rig.Projectiles().size(), 2u);
    // How far the backward bomb ends from (0, 0, -7), the point at full range behind her. With no
    // prey there it has to miss that point, by at most 2 along x and 2 along z.
    glm::vec3 astray{0};
    for (ArenaProjectile* bomb : rig.Projectiles()) {
        bomb->onDie.Add(&rig, [&](ArenaProjectile& ended) {
            if (ended.Position().z < 0) astray = ended.Position() - glm::vec3(0, 0, -7);
        });
    }
    rig.Until([&] { return rig.Projectiles().empty(); });
    EXPECT_EQ(Count(record.bombExplodeVfxId), 2);
    // Both bombs explode, but only the one with prey hands out the buff and deals damage.
    EXPECT_EQ(Count(record.buffAffectId), 1);
    EXPECT_NEAR(rig.Lost(prey), DamageOf(luna, 1), 0.01f);
    EXPECT_GT(glm::length(astray), 0);
    EXPECT_LE(std::max(std::abs(astray.x), std::abs(astray.z)), 2);
}

TEST_F(ArenaLuna, NothingTouchesOrStopsTheBlink) {
    luna.CastSpell(2, ahead * 0.5f);
    // Unlike Buck's first skill, the blink goes on after an interruption in its cast.
    luna.InterruptCurrentActions();
    rig.Run(0.1);
    EXPECT_FALSE(luna.CanBeTargeted() || luna.CanTakeDamage());
    rig.Buff(luna, "knockback_buff");
    rig.Buff(luna, "stun_buff");
    // Drops what the two buffs have shown, so that the exact comparison below covers the blink's
    // own effects and their order.
    std::erase_if(rig.shown, [](const std::string& id) { return !id.starts_with("moon"); });
    UntilState(SkillOf(luna, 2), BaseSpellState::Cooldown);
    // Half of a range of 5.5, so the knockback hasn't moved her either.
    EXPECT_NEAR(luna.Position().z, 2.75f, 0.001f);
    EXPECT_TRUE(luna.CanBeTargeted() && luna.CanTakeDamage() && rig.IsFree(luna));
    EXPECT_EQ(rig.shown, (std::vector<std::string>{"moon_out_vfx", "moon_in_vfx", "moon_skip_sfx"}));
}

// Ly

class ArenaLy : public HeroSkillTest {
protected:
    float Shield() const { return ly.Attributes().CurrentVirtualHP(); }

    // Throws if the id builds another class of hero. The song test relies on this weapon as well:
    // it casts her normal attack to LyAttackSpell.
    LyHero& ly = dynamic_cast<LyHero&>(rig.Hero({.id = "103001", .weapon = "201007"}));
    AArenaSpell& coat = SkillOf(ly, 1);
};

TEST_F(ArenaLy, TheSwordHitsGoingAndComingAndSheWaitsForIt) {
    const ArenaHero& target = rig.Hero({0, 0, 3});
    ly.CastSpell(0, ahead);
    UntilState(SkillOf(ly, 0), BaseSpellState::Channeling);
    EXPECT_FALSE(ly.CanAttack());
    // Comes while the sword is away. It must still fly back and hit a second time, hence twice the
    // damage.
    rig.Buff(ly, "stun_buff");
    UntilState(SkillOf(ly, 0), BaseSpellState::Cooldown);
    EXPECT_NEAR(rig.Lost(target), 2 * DamageOf(ly, 0), 0.01f);
    EXPECT_TRUE(rig.Projectiles().empty());
}

// She starts with 50 and loses 10 before the skill adds its 300, which makes 340. The hit of 120
// leaves 220 and counts against the skill's part, of which 180 remain. The end removes those 180,
// so the 40 she had before are left.
TEST_F(ArenaLy, TheShieldTakesAlongOnlyWhatIsLeftOfIt) {
    ly.Attributes().SetCurrentVirtualHp(50);
    ly.CastSpell(1, {});
    rig.Hit(ly, 10); // before it is up
    UntilState(coat, BaseSpellState::Channeling);
    EXPECT_EQ(Shield(), 340);
    EXPECT_TRUE(ly.CanAttack());
    rig.Hit(ly, 120);
    UntilState(coat, BaseSpellState::Cooldown);
    EXPECT_EQ(Shield(), 40);
}

TEST_F(ArenaLy, ABlowOrAStunInTheCastEndsTheShieldAndFreesHer) {
    for (const bool isBlow : {true, false}) {
        ly.CastSpell(1, {});
        rig.Until([&] { return Shield() > 0; });
        // The blow uses up exactly the 300 that the skill gave; the stun takes them away unspent.
        // Either way the spell must end at once and release its locks.
        isBlow ? rig.Hit(ly, 300) : ly.InterruptCurrentActions();
        EXPECT_EQ(coat.CurrentState(), BaseSpellState::Cooldown);
        EXPECT_EQ(Shield(), 0);
        EXPECT_TRUE(rig.IsFree(ly));
        MakeReady(coat);
    }
}

TEST_F(ArenaLy, KillsProlongTheSongUpToItsCapAndOnlyWhileItLasts) {
    auto& song = SkillOf<LySkill3>(ly, 2);
    const auto& attack = dynamic_cast<LyAttackSpell&>(*ly.GetNormalAttackSpell());
    std::vector<float> secondsLeft;
    rig.Join().On(song, [&](LySkill3& mirror) {
        mirror.onSelfBuffDurationUpdate.Add(&mirror, [&](float left, float total) {
            secondsLeft.push_back(left);
            EXPECT_EQ(total, 4);
        });
    });
    const float power = ly.GetAttackDamage();
    // No song is running, so this kill must neither be reported nor use up one of the
    // prolongations counted below.
    ly.RaiseNormalAttackKill();
    ly.CastSpell(2, {});
    UntilState(song, BaseSpellState::Channeling);
    EXPECT_TRUE(attack.isEnhanced && ly.GetAttackDamage() > power);
    // The channel time counts up, so a kill prolongs the song by setting it back: from 2500 to
    // 500, which is 2 s more. Three kills do this; the fourth meets the cap and leaves 2500 as it
    // is.
    for (const int timeAfterKill : {500, 500, 500, 2500}) {
        rig.Until([&] { return song.CurrentChannelTime() == 2500; }, 100);
        ly.RaiseNormalAttackKill();
        EXPECT_EQ(song.CurrentChannelTime(), timeAfterKill);
    }
    UntilState(song, BaseSpellState::Cooldown);
    EXPECT_FALSE(attack.isEnhanced || ly.IsAffectingSkill3());
    EXPECT_EQ(ly.GetAttackDamage(), power);
    // One report at the start and one for each of the three kills that counted. The kill at the
    // cap sends none.
    ASSERT_EQ(secondsLeft.size(), 4u);
    EXPECT_NEAR(secondsLeft[1], 3, 0.5f); // 3.5, or less when the clock's second has turned
}

// Walls

class ArenaSkillsAtAWall : public testing::Test {
protected:
    void TearDown() override { EXPECT_EQ(rig.Mistakes(), ""); }

    // A single piece of wall around the origin, which the heroes approach from negative z.
    ArenaMapRig rig{{.rows = R"(["#"])"}};
};

TEST_F(ArenaSkillsAtAWall, TheChargeReboundsOnceAndKeepsOtherLocks) {
    ArenaHero& bufeno = rig.Hero({.id = "104001", .at = {0, 0, -4}});
    AArenaSpell& charge = *bufeno.GetActiveSpellByIndex(2);
    int cooldowns = 0;
    charge.onSpellFinished.Add(&charge, [&] { ++cooldowns; });
    // A lock that isn't the charge's own. It doesn't keep him from charging, and it must outlast
    // the locks that the charge puts on and takes off: he stays unable to move until the test
    // removes it.
    bufeno.AddStatusModifier(Const::LOCK_MOVEMENT_STATUS);
    bufeno.CastSpell(2, {});
    rig.Run(1.1);
    EXPECT_EQ(cooldowns, 1);
    // A hero can stand as near to the wall as -0.9, as the next test shows, so -1.8 means that he
    // was thrown back.
    EXPECT_LT(bufeno.Position().z, -1.8f);
    EXPECT_TRUE(IsOnCharacterLayer(bufeno) && !bufeno.CanMove());
    bufeno.RemoveStatusModifier(Const::LOCK_MOVEMENT_STATUS);
    EXPECT_TRUE(AttackRig::IsFree(bufeno));
}

TEST_F(ArenaSkillsAtAWall, LeapAndBlinkEndBeforeItOrCrossIt) {
    for (const auto& [id, slot] : {std::pair{"105001", 1}, {"102001", 2}}) {
        ArenaHero& hero = rig.Hero({.id = id, .at = {0, 0, -3}});
        AArenaSpell& skill = *hero.GetActiveSpellByIndex(slot);
        for (const float end : {-0.9f, 2.1f}) {
            // Dividing by the range makes both skills go exactly 3. From -3 that leads to 0,
            // inside the wall, and ends before it at -0.9. From -0.9 it leads to 2.1, which is
            // free, so the wall is crossed.
            hero.CastSpell(slot, {0, 0, 3 / skill.SpellData()->castRange});
            rig.Run(0.5);
            EXPECT_NEAR(hero.Position().z, end, 0.05f) << id;
            skill.SetCooldown(0, true);
            rig.Frame();
        }
        // Clears the way for the next hero, who starts from the same place.
        hero.SetPosition({9, 0, 0});
    }
}

} // namespace
