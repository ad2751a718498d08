/*
 * Plays the skills of three heroes and some of their projectiles in a simulated arena, and checks
 * damage, cooldowns, locks and what joined clients see. A test usually casts, runs frames until
 * the skill reaches a state, and then reads the rig's `hits` and `shown` or the heroes themselves.
 * Both lists keep growing, so tests that count after earlier events clear them first. A skill has
 * to be made ready before it is cast again within a test. Where a client's view matters, one
 * client may join before the cast and another after it, so that both changes and existing state
 * are covered.
 */
#include "engine/animation/Animator.h"
#include "engine/core/Rotation.h"
#include "engine/physics/Layers.h"
#include "game/arena/abilities/heroes/ArthurSkills.h"
#include "game/arena/abilities/heroes/FireFoxSkills.h"
#include "game/arena/abilities/heroes/JackSkills.h"
#include "game/arena/abilities/heroes/SkillProjectiles.h"
#include "game/arena/entities/ArthurHero.h"
#include "game/arena/entities/components/EntityAnimator.h"
#include "game/arena/entities/objects/ArenaEquipment.h"
#include "tests/game/arena/abilities/HeroSkillTest.h"

using namespace arena;

namespace {

// Arthur

class ArenaArthur : public HeroSkillTest {
protected:
    // Returns only when no projectile is left, so every hit of the shot has been noted and no
    // bullet carries over into the next one. The cooldown already runs while the bullets fly,
    // which is why callers compare it with a wide tolerance.
    void Shoot(double aimingTime) {
        arthur.AimSpell(0, ahead);
        rig.Run(aimingTime, 0.02);
        arthur.CastSpell(0, ahead);
        UntilState(shot, BaseSpellState::Cooldown);
        rig.Until([&] { return rig.Projectiles().empty(); });
    }

    ArthurHero& arthur = dynamic_cast<ArthurHero&>(rig.Hero({.id = "101003", .weapon = "201001"}));
    AArenaSpell& shot = SkillOf(arthur, 0);
};

TEST_F(ArenaArthur, TheShotGrowsWhileAimedAndWeakensFromTargetToTarget) {
    const std::vector targets{&rig.Hero({0, 0, 5}), &rig.Hero({0, 0, 7}), &rig.Hero({0, 0, 9})};
    // Each pair is the aiming time in seconds and the damage factor that it earns.
    for (const auto& [aimingTime, factor] : {std::pair{0.0, 1.5f}, {1.7, 2.5f}, {3.3, 3.5f}}) {
        rig.hits.clear();
        Shoot(aimingTime);
        ASSERT_EQ(rig.hits.size(), 3u);
        // The shares follow the order of the hits, from the nearest target to the farthest. After
        // 1.7 s of aiming the third target takes 2.5 * 0.3 = 0.75 of the base damage.
        for (int hit = 0; const float share : {1.0f, 0.7f, 0.3f})
            EXPECT_NEAR(rig.hits[hit++].damage, DamageOf(arthur, 0) * factor * share, 0.1f);
        // Three targets were hit, yet 5000 ms come off the cooldown just once.
        EXPECT_NEAR(shot.CurrentCoolDown(), shot.GetCooldown() - 5000, 500);
        MakeReady(shot);
    }
}

TEST_F(ArenaArthur, AHitShortensTheRestHoweverNearItWas) {
    ArenaHero& target = rig.Hero();
    // The distance decides how soon after the launch the hit comes. The cooldown has to lose its
    // 5000 ms both for a hit at point-blank range and for one that comes later.
    for (float distance : {0.9f, 2.0f, 8.0f}) {
        target.SetPosition({0, 0, distance});
        rig.Frame();
        arthur.AimSpell(0, ahead);
        arthur.CastSpell(0, ahead);
        UntilState(shot, BaseSpellState::Cooldown);
        EXPECT_NEAR(UntilState(shot, BaseSpellState::Idle), shot.GetCooldown() - 5000, 40) << distance;
    }
}

TEST_F(ArenaArthur, KillsHastenTheBlinkOnceAShot) {
    // Leaves both heroes so weak that one shot passing through them kills the two.
    for (float z : {5, 7}) rig.Hit(rig.Hero({0, 0, z}), 990);
    AArenaSpell& blink = SkillOf(arthur, 2);
    // Starts the cooldown by hand, without a blink, so that there is something to shorten.
    blink.ChangeState(BaseSpellState::Cooldown);
    Shoot(0);
    // Two kills take off 10000 ms, not 20000. The tolerance covers the time that the shot itself
    // runs.
    EXPECT_NEAR(blink.CurrentCoolDown(), blink.GetCooldown() - 10000, 1000);
}

TEST_F(ArenaArthur, OnlyAimingSlowsAndAnUnreleasedShotFiresByItself) {
    const float speed = SpeedOf(arthur);
    arthur.AddStatModifier({.stat = CharacterStatType::MoveSpeed, .percentBonus = -50}); // below the cap on speed
    // Turned towards the target on the x axis, because the cast below has a zero direction and
    // must go where he faces.
    arthur.SetRotation(engine::Rotation::FromYaw(90));
    const ArenaHero& target = rig.Hero({5, 0, 0});
    arthur.CastSpell(0, glm::vec3(0));
    UntilState(shot, BaseSpellState::Cooldown);
    rig.Run(0.5);
    EXPECT_GT(rig.Lost(target), 0);
    // Half the speed is what the modifier alone leaves, so the cast without aiming has added no
    // slowdown of its own.
    EXPECT_FLOAT_EQ(SpeedOf(arthur), speed / 2);

    arthur.RemoveStatModifier({.stat = CharacterStatType::MoveSpeed, .percentBonus = -50});
    MakeReady(shot);
    // Aiming again must not stack the slowdown: three calls leave 1/2 of the speed, not 1/8.
    for (int aim = 0; aim < 3; ++aim) arthur.AimSpell(0, ahead);
    EXPECT_FLOAT_EQ(SpeedOf(arthur), speed / 2);
    EXPECT_FALSE(arthur.CanCastSpell(arthur.GetActiveSpellByIndex(1)));
    EXPECT_FALSE(arthur.CanCastSpell(nullptr));
}

TEST_F(ArenaArthur, AStunBetweenReleaseAndLaunchLosesTheShot) {
    const ArenaHero& target = rig.Hero({0, 0, 3});
    const float speed = SpeedOf(arthur);
    arthur.AimSpell(0, ahead);
    arthur.CastSpell(0, ahead);
    // The stun has to come in this state, after the release and before a bullet exists.
    UntilState(shot, ArthurSkill1State::ExecuteShoot);
    EXPECT_FALSE(arthur.CanRotate());
    rig.Buff(arthur, "stun_buff");
    // Long enough for the stun to end as well, so the checks below show that neither the rotation
    // lock nor the aiming slowdown outlives the lost shot.
    rig.Run(1.2);
    EXPECT_EQ(rig.Lost(target), 0);
    EXPECT_TRUE(rig.IsFree(arthur));
    EXPECT_EQ(SpeedOf(arthur), speed);
}

TEST_F(ArenaArthur, ClientsSeeTheSniperInPlaceOfTheWeaponAndTheStrafing) {
    const auto& withCane = dynamic_cast<ArthurHero&>(rig.Hero({.id = "101003", .weapon = "201011", .at = {9, 0, 0}}));
    ArenaRig::Client& client = rig.Join();
    // Joins the names of what is visible, so a result of "cane" also proves that the weapon is
    // hidden. If both were shown, it would be "caneweapon".
    const auto held = [](ArthurHero& mirror) {
        return std::string(mirror.CaneWeapon()->IsActive() ? "cane" : "") +
               (mirror.EquippedWeapon()->GetModel()->IsActive() ? "weapon" : "");
    };
    EXPECT_EQ(client.On(arthur, held), "weapon");
    EXPECT_EQ(client.On(withCane, held), "cane");

    arthur.AimSpell(0, {1, 0, 0});
    arthur.SetMoving(ahead);
    // Joins while he is already aiming, so this client has to learn of it from the state it gets
    // on joining, whereas the first one saw the change.
    ArenaRig::Client& late = rig.Join();
    EXPECT_TRUE(late.On(arthur, &ArthurHero::IsAimingSkill1));
    for (ArenaRig::Client* each : {&client, &late}) {
        EXPECT_EQ(each->On(arthur, held), "cane");
        EXPECT_EQ(each->On(arthur, [](ArthurHero& mirror) { return mirror.Animator()->Animator()->CurrentState(); }),
                  "gather");
    }
    EXPECT_NEAR(client.On(arthur, [](ArthurHero& mirror) { return mirror.Animator()->Animator()->Number("move_x"); }),
                -1, 0.001f); // to the left of the aim

    // The stun ends the aiming without a shot: the weapon comes back into view and no projectile
    // appears.
    rig.Buff(arthur, "stun_buff");
    rig.Settle();
    EXPECT_EQ(client.On(arthur, held), "weapon");
    EXPECT_TRUE(rig.Projectiles().empty());
}

TEST_F(ArenaArthur, ATrapWaitsForAnEnemyStunsAllNearAndGoesWithItsOwner) {
    ArenaHero& walker = rig.Hero({0, 0, 4});
    const ArenaHero& bystander = rig.Hero({2, 0, 0});
    // Stands one unit from the first trap, which must not take it for an enemy.
    rig.AddProp({0, 0, -1});
    // Lays one trap at the origin and one at x = -6, far enough away to stay when the first goes
    // off. Arthur ends up beside the second.
    for (float x : {0, -6}) {
        arthur.SetPosition({x, 0, 0});
        arthur.CastSpell(1, glm::vec3(0));
        UntilState(SkillOf(arthur, 1), BaseSpellState::Cooldown);
        MakeReady(SkillOf(arthur, 1));
    }
    // The bystander, 2 units from the first trap, hasn't set it off. It is stunned below all the
    // same, so the stun reaches farther than the trigger.
    EXPECT_EQ(rig.Projectiles().size(), 2u);

    walker.SetMoving(-ahead);
    rig.Run(1);
    EXPECT_FALSE(walker.CanMove());
    EXPECT_FALSE(bystander.CanMove());
    EXPECT_EQ(Count(RecordOf<ArthurSkill2Data>(arthur, 1).trapStunBuffId), 2);
    EXPECT_EQ(rig.Projectiles().size(), 1u);

    // The owner's death has to remove the trap that is still waiting.
    rig.Hit(arthur, 9999);
    rig.Run(0.1);
    EXPECT_TRUE(rig.Projectiles().empty());
}

TEST_F(ArenaArthur, TheBlinkGoesAsFarAsTheStickAndNothingTouchesItMeanwhile) {
    AArenaSpell& blink = SkillOf(arthur, 2);
    const float range = blink.SpellData()->castRange;
    arthur.CastSpell(2, ahead * 0.5f);
    // Waits for the part of the blink in which he can't be targeted. The damage and the stun that
    // follow must both have no effect.
    rig.Until([&] { return !arthur.CanBeTargeted(); });
    rig.Hit(arthur, 100);
    rig.Buff(arthur, "stun_buff");
    UntilState(blink, BaseSpellState::Cooldown);
    EXPECT_NEAR(arthur.Position().z, range / 2, 0.01f);
    EXPECT_EQ(rig.Lost(arthur), 0);
    EXPECT_TRUE(rig.IsFree(arthur) && arthur.CanTakeDamage());

    MakeReady(blink);
    // A zero stick means the full range. Added to the half range of the first blink, that makes
    // 1.5 ranges from the origin.
    arthur.CastSpell(2, glm::vec3(0));
    UntilState(blink, BaseSpellState::Cooldown);
    EXPECT_NEAR(arthur.Position().z, range * 1.5f, 0.01f);
}

// Fire Fox

class ArenaFireFox : public HeroSkillTest {
protected:
    ArenaHero& fox = rig.Hero({.id = "101001"});
    AArenaSpell& dash = SkillOf(fox, 1);
};

TEST_F(ArenaFireFox, TheDashPassesHeroesAndItsTrailBurnsEachOnceATick) {
    const auto& data = RecordOf<FoxSkill1Data>(fox, 1);
    const ArenaHero& target = rig.Hero({0, 0, 2});
    fox.CastSpell(1, glm::vec3(0));
    UntilState(dash, BaseSpellState::Cooldown);
    // With a zero stick the fox dashes where it faces, straight through the hero who stands at 2.
    EXPECT_NEAR(fox.Position().z, data.castRange, 0.35f);
    EXPECT_FALSE(fox.CanAttack());
    // The division drops the remainder, so any wait from 100 to 149 ms passes.
    EXPECT_EQ(rig.Until([&] { return rig.IsFree(fox); }) / 50, 2);

    rig.shown.clear();
    // Burns from the dash itself are cleared first. These are 60 frames of 20 ms, and a burn in
    // every third makes 20. The fox gets none from its own trail.
    rig.Run(1.2, 0.02);
    EXPECT_EQ(Count(data.burnBuffID), 20); // every third frame
    EXPECT_GE(rig.Lost(target), 60);
    EXPECT_EQ(rig.Lost(fox), 0);
}

TEST_F(ArenaFireFox, AStunInTheCastStartsTheDashButDeathDoesNot) {
    fox.CastSpell(1, ahead);
    // The first stun cuts the cast short and moves the skill on to the dash. The second one,
    // during the dash, ends it.
    rig.Buff(fox, "stun_buff");
    EXPECT_EQ(dash.CurrentState(), BaseSpellState::Channeling);
    rig.Buff(fox, "stun_buff");
    EXPECT_EQ(dash.CurrentState(), BaseSpellState::Cooldown);

    rig.Until([&] { return rig.IsFree(fox); });
    MakeReady(dash);
    fox.CastSpell(1, ahead);
    // Death during the cast skips the dash, and the layer must still be the default one
    // afterwards.
    rig.Hit(fox, 9999);
    EXPECT_EQ(dash.CurrentState(), BaseSpellState::Cooldown);
    EXPECT_EQ(fox.GetObject().Layer(), engine::Layers::Find(Const::DEFAULT_CHARACTER_LAYER));
}

TEST_F(ArenaFireFox, TheBlastThrowsBackAllNearAndReportsItsBuff) {
    const ArenaHero& near = rig.Hero({-2, 0, 0});
    const ArenaHero& far = rig.Hero({5, 0, 0});
    ArenaRig::Client& client = rig.Join();
    float reported = 0;
    // Subscribes on the client's copy of the skill, so `reported` shows what reached the client
    // and not what the server knows.
    client.On(SkillOf<FireFoxSkill2>(fox, 0), [&](FireFoxSkill2& mirror) {
        mirror.onSelfBuffDurationUpdate.Add(&rig, [&](float, float total) { reported = total; });
    });

    fox.CastSpell(0, glm::vec3(0));
    rig.Until([&] { return rig.Lost(near) > 0; });
    // True only if both movement and rotation are locked at the moment the blast does its damage.
    EXPECT_FALSE(fox.CanMove() || fox.CanRotate());
    rig.Run(0.5);
    EXPECT_TRUE(rig.IsFree(fox));
    EXPECT_FLOAT_EQ(rig.Lost(near), DamageOf(fox, 0));
    // The hero started at x = -2, so it was pushed more than 1.5 units away from the fox.
    EXPECT_LT(near.Position().x, -3.5f);
    EXPECT_EQ(rig.Lost(far), 0);
    EXPECT_GT(fox.Stats().GetStatTotal(CharacterStatType::AtkSpeed), 1);
    EXPECT_EQ(reported, 4);
}

TEST_F(ArenaFireFox, ABlastCutShortLeavesTheLocksOfOthers) {
    rig.Buff(fox, "freeze_buff");
    fox.CastSpell(0, glm::vec3(0));
    // Interrupting may release only the locks that the blast itself took. The freeze still holds
    // the fox afterwards, and the exact list below shows that the blast posted no effect, sound or
    // buff.
    fox.InterruptCurrentActions();
    rig.Run(0.7);
    EXPECT_FALSE(fox.CanMove());
    EXPECT_EQ(rig.shown, std::vector<std::string>{"freeze_buff"});
}

TEST_F(ArenaFireFox, TheBombLandsWhereTheStickOrTheNearestEnemySays) {
    const float range = SkillOf(fox, 2).SpellData()->castRange;
    const ArenaHero& nearest = rig.Hero({3, 0, 0});
    const ArenaHero& aimedAt = rig.Hero({0, 0, range / 2});
    // Half a stick aims at half the range, where `aimedAt` stands, and a zero stick picks the
    // nearest enemy. One hit is expected each time, so the two must stand too far apart for one
    // bomb to reach both.
    for (const auto& [stick, victim] : {std::pair{ahead * 0.5f, &aimedAt}, {glm::vec3(0), &nearest}}) {
        rig.hits.clear();
        fox.CastSpell(2, stick);
        rig.Run(1);
        ASSERT_EQ(rig.hits.size(), 1u);
        EXPECT_EQ(rig.hits[0].target.Get(), victim);
        EXPECT_FLOAT_EQ(rig.hits[0].damage, DamageOf(fox, 2));
        MakeReady(SkillOf(fox, 2));
    }
}

// Jack

class ArenaJack : public HeroSkillTest {
protected:
    JackHero& jack = dynamic_cast<JackHero&>(rig.Hero({.id = "101002"}));
    BaseJackSkill& circling = SkillOf<BaseJackSkill>(jack, 0);
    BaseJackSkill& sticky = SkillOf<BaseJackSkill>(jack, 1);
};

TEST_F(ArenaJack, TheCirclingHeadChangesItsRingWithEachCastAndLocksTheThrow) {
    const ArenaHero& target = rig.Hero({-1.6f, 0, 0});
    const auto& rings = RecordOf<JackSkill1Data>(jack, 0).orbitDistances;
    // Goes one cast past the end of the list to see it start over: with three rings the casts
    // expect rings 0, 1, 2 and 0.
    for (std::size_t cast = 0; cast <= rings.size(); ++cast) {
        jack.CastSpell(0, glm::vec3(0));
        rig.Run(cast == 0 ? 1.2 : 0.5);
        // Jack stands at the origin, so the head's distance from him is the length of its
        // position. The record gives it in thousandths of a unit.
        EXPECT_NEAR(glm::length(rig.Projectiles().at(0)->Position()) * 1000, rings[cast % rings.size()], 1);
    }
    EXPECT_GE(rig.Lost(target), DamageOf(jack, 0));
    EXPECT_TRUE(jack.IsHidingHead() && jack.CanAttack());
    EXPECT_FALSE(sticky.CanCast());
    EXPECT_TRUE(SkillOf(jack, 2).CanCast());

    // The skill stays castable while the head circles, since a new cast changes the ring. It stops
    // being so when the head turns back.
    rig.Until([&] { return !circling.CanCast(); });
    EXPECT_EQ(circling.CurrentState(), BaseSpellState::Channeling); // on its way back
    UntilState(circling, BaseSpellState::Cooldown);
    EXPECT_TRUE(sticky.CanCast() && !jack.IsHidingHead());
}

TEST_F(ArenaJack, TheThrownHeadClingsToTheFirstUnitUntilItsBuffEnds) {
    rig.AddProp({0, 0, 2});
    ArenaHero& first = rig.Hero({0, 0, 4});
    const ArenaHero& second = rig.Hero({0, 0, 5});
    jack.CastSpell(1, ahead);
    rig.Until([&] { return rig.Lost(first) > 0; });
    // Moves the victim aside to see whether the head follows. It has to stay 1.2 units short of
    // the victim, at z = 2.8, on the side it came from.
    first.SetPosition({3, 0, 4});
    rig.Frame();
    EXPECT_LT(glm::distance(rig.Projectiles().at(0)->Position(), {3, 0, 2.8f}), 0.01f);
    // The wait is the 2000 ms of clinging plus the way back to the neck.
    EXPECT_NEAR(UntilState(sticky, BaseSpellState::Cooldown), 2000 + RecordOf<JackSkill2Data>(jack, 1).goToNeckDuration,
                60);
    EXPECT_EQ(rig.Lost(second), 0);
}

TEST_F(ArenaJack, AHeadThatKillsAtOnceComesBackAndClingsAgainNextTime) {
    // Leaves the hero so weak that the head's first hit kills it.
    rig.Hit(rig.Hero({0, 0, 2}), 999);
    const ArenaHero& next = rig.Hero({0, 0, 4});
    jack.CastSpell(1, ahead);
    // With nobody to cling to, the head returns in under a second instead of staying for the 2000
    // ms of a living victim.
    EXPECT_LT(UntilState(sticky, BaseSpellState::Cooldown), 1000);
    MakeReady(sticky);
    jack.CastSpell(1, ahead);
    rig.Run(0.6);
    EXPECT_GT(rig.Lost(next), 0);
}

TEST_F(ArenaJack, FireballsSeekUnitsInRangeAndLockBothOtherSkills) {
    const auto& data = RecordOf<JackSkill3Data>(jack, 2);
    const ArenaHero& inRange = rig.Hero({0, 0, data.castRange - 0.5f});
    const ArenaHero& beyond = rig.Hero({0, 0, -data.castRange - 0.5f});
    jack.CastSpell(2, glm::vec3(0));
    rig.Run(1);
    EXPECT_TRUE(circling.IsLocked() && sticky.IsLocked());
    rig.Run(2.6);
    // One buff for each fireball means that all of them found the only unit in range.
    EXPECT_EQ(Count(data.applyBuffId), data.fireballCount);
    EXPECT_GT(rig.Lost(inRange), 0);
    EXPECT_EQ(rig.Lost(beyond), 0);
    EXPECT_TRUE(circling.CanCast() && !jack.IsHidingHead());
}

TEST_F(ArenaJack, HasOneHeadAndAllClientsKnowWhichSkillsWaitForIt) {
    ArenaRig::Client& early = rig.Join();
    AArenaSpell& fireballs = SkillOf(jack, 2);
    jack.CastSpell(0, glm::vec3(0));
    rig.Run(0.6);
    // Casts the second skill while the head is still out for the first. The fireballs finish
    // sooner, and their end must neither put the head back nor unlock the throw.
    jack.CastSpell(2, glm::vec3(0));
    UntilState(fireballs, BaseSpellState::Cooldown);
    ASSERT_EQ(circling.CurrentState(), BaseSpellState::Channeling);
    EXPECT_TRUE(jack.IsHidingHead() && circling.CanCast() && !sticky.CanCast());
    // One client was there when the lock was set and the other joins now, so the lock has to
    // travel both as a change and as initial state.
    for (ArenaRig::Client* client : {&early, &rig.Join()}) EXPECT_TRUE(client->On(sticky, &BaseJackSkill::IsLocked));

    UntilState(circling, BaseSpellState::Cooldown);
    EXPECT_TRUE(!jack.IsHidingHead() && sticky.CanCast());
    rig.Settle();
    EXPECT_FALSE(early.On(sticky, &BaseJackSkill::IsLocked));
}

// Projectiles

class SkillProjectiles : public HeroSkillTest {
protected:
    // Starts each projectile at (0, 1, 0) with no rotation and loads the same record whatever its
    // type, so tests set the speed they need in `Launch`.
    template <class P>
    static P& Create(std::string_view controller) {
        auto& projectile = ServiceLocator::GetService<ArenaEntityCreator>()->CreateProjectile<P>(controller, {0, 1, 0},
                                                                                                 glm::quat(1, 0, 0, 0));
        projectile.LoadProjectileData(*AContentProvider::Instance()->GetProjectileData("lucky_firecracker"));
        return projectile;
    }
};

TEST_F(SkillProjectiles, AnArcRisesByItsStartsHeightTooAndOneOfNoLengthLandsAtOnce) {
    auto& bomb = Create<ParabolaProjectile>("FireFoxSkill3Bomb");
    bomb.SetTargetPosition({10, 1, 0});
    bomb.Launch({.speed = 5000});
    // Speed is in thousandths of a unit per second: 10 units at 5 units a second take 2 s, so one
    // second is half of the way. The arc is then 3 above its two ends.
    bomb.Refresh(1);
    EXPECT_EQ(bomb.Position(), glm::vec3(5, 4, 0));
    EXPECT_FALSE(bomb.ShouldRemoved());
    bomb.Refresh(1);
    EXPECT_TRUE(bomb.ShouldRemoved());

    auto& dropped = Create<ParabolaProjectile>("FireFoxSkill3Bomb");
    dropped.SetTargetPosition(dropped.Position());
    // Distance, speed and time step are all zero here. A flight time taken as distance over speed
    // would be 0/0, yet the bomb has to land in its first refresh.
    dropped.Launch({.speed = 0});
    dropped.Refresh(0);
    EXPECT_TRUE(dropped.ShouldRemoved());
}

TEST_F(SkillProjectiles, TheRunningBombWaitsForItsOrderAndThenCatchesAWalker) {
    ArenaHero& walker = rig.Hero({4, 0, 0});
    auto& bomb = Create<LunaTikTikBomb>("LunaTikTikBomb");
    int landings = 0;
    // Stays empty while the bomb lives, and then holds its distance from the walker at the moment
    // it died.
    std::optional<float> missedBy;
    bomb.onWaitForCommand = [&] { ++landings; };
    bomb.onDie.Add(&rig, [&](ArenaProjectile&) { missedBy = glm::distance(bomb.Position(), walker.Position()); });
    bomb.SetTargetPosition({0, 0, 2});
    bomb.Launch({.speed = 8000});
    rig.Run(1);
    EXPECT_EQ(landings, 1);
    ASSERT_FALSE(missedBy);

    walker.SetMoving(ahead);
    // Gives the bomb time for the chase, after it has already waited for its order.
    bomb.SetCurrentLifeTime(4000);
    bomb.SetGoToTarget(&walker);
    rig.Run(2);
    // A bomb that never went off counts as 9 units away and fails the check.
    EXPECT_LE(missedBy.value_or(9), 0.1f);
}

TEST_F(SkillProjectiles, ALateClientSeesTheThrownSwordAsItsWeapon) {
    auto& sword = Create<LySwordProjectile>("LySwordProjectile");
    sword.SetModelCode("201007");
    sword.Launch({.lifeTime = 100, .speed = 5000});
    // A client without the model yields an empty name, so the comparison fails instead of
    // following a null pointer.
    const auto modelName = [](LySwordProjectile& mirror) { return mirror.Model() ? mirror.Model()->Name() : ""; };
    EXPECT_EQ(rig.Join().On(sword, modelName), "201007");
}

} // namespace
