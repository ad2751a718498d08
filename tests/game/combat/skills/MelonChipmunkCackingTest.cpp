/*
 * Sets one boss at a time against a hero with health to spare, and checks how often its skills
 * hit, what they leave on the ground, and which locks they take and give back. A Duel makes the
 * pair, waits until the boss has appeared and records the damage. To make an effect visible or
 * easy to count, a test copies a shipped row with RowWith, changes it and hands it to Teach before
 * casting. The last test checks that broken rows are refused when the spell is made.
 */
#include "game/combat/core/projectiles/SpellProjectile.h"
#include "game/combat/core/records/DamageInfo.h"
#include "game/combat/core/spells/Spell.h"
#include "game/combat/core/spells/SpellCreator.h"
#include "game/content/ContentManager.h"
#include "game/core/events/RunEventData.h"
#include "tests/Heard.h"
#include "tests/game/combat/BattleRig.h"

#include <gtest/gtest.h>

using namespace game;

namespace {

constexpr int melon = 505070, chipmunk = 505071, cacking = 505072;
constexpr int slices = 5601, spin = 5602, juiceLine = 5604, tide = 5605;
constexpr int tailAndMallet = 5620, barrage = 5621;
constexpr int oneTwo = 5641, bristle = 5642;

/// A boss at the origin that casts along z when told to, and a hero who stands still and survives it.
class Duel : public BattleRig {
public:
    // The BattleRig base is complete by now, so its Hero and Monster can be called here. Members
    // are made in the order of their declaration, which puts the recorder after both units.
    Duel(int bossId, glm::vec3 heroPosition) : hero(Hero(heroPosition)), boss(Monster(bossId, {})) {
        hero->AddStatModifier({{StatModifier{.StatID = static_cast<int>(BaseStatDefinitions::hp), .BaseBonus = 1e5}}});
        // Fills him up to the raised maximum, so that the extra health is there from the first
        // hit.
        hero->Stats().CurrentHealthPoint = MaxHealth(*hero);
        Run(1.5); // until the boss has appeared
    }

    Unit hero, boss;
    Heard<DamageInfo> hits{EventID::TakeDamageEvent};

    std::shared_ptr<Spell> BossCasts(int spellId) { return Cast(*boss, spellId, {0, 0, 1}, hero.Get()); }
    /// The boss learns a row that the test has changed, in place of the shipped one.
    void Teach(const SpellData& row) {
        // Both spells carry the same SpellID, and casts look a skill up by that number, so the old
        // one goes first. Fetch a spell after teaching, since a pointer taken before would still
        // mean the old one.
        boss->RemoveSpell(row.SpellID);
        boss->AddSpell(SpellCreator::CreateSpell(boss.Get(), &row), false);
    }
    std::vector<SpellProjectile*> Projectiles(int rowId) const {
        auto found = All<SpellProjectile>();
        // Finished projectiles can still turn up in the list, so those no longer alive are left
        // out.
        std::erase_if(found, [&](auto* one) { return one->Data.ProjectileID != rowId || !one->IsAlive(); });
        return found;
    }
    float Total(const Unit& unit, BaseStatDefinitions stat) const { return unit->Stats().Total(stat); }
};

// Works on a copy, which leaves the shared content alone. Each label must already be in the row,
// because its value is replaced and never added.
SpellData RowWith(int spellId, std::initializer_list<std::pair<std::string, std::string>> labels = {}) {
    SpellData row = *ContentManager::Instance()->GetSpellData(spellId);
    for (const auto& [label, value] : labels) {
        std::ranges::find(row.AdditionalDatas, label, &AdditionalKeyValue::label)->value = value;
    }
    return row;
}

TEST(Melon, TwoSlashesCutAConeAndTheThirdALongBox) {
    const struct {
        glm::vec3 hero;
        std::size_t hits;
    } cases[]{{{0, 0, 2.5}, 3}, {{2, 0, 2}, 2}, {{0, 0, 6}, 1}, {{2, 0, 6}, 0}};
    for (const auto& [place, hits] : cases) {
        Duel duel(melon, place);
        const auto spell = duel.BossCasts(slices);
        duel.Run(3);
        EXPECT_EQ(duel.hits.all.size(), hits) << place.x << ", " << place.z;

        spell->SetCurrentCooldown(0);
        duel.Run(0.1);
        duel.BossCasts(slices);
        duel.Run(3);
        // Counts the hits of both channels. Were the slashes not reset for the second one, the
        // total would stay at its first value.
        EXPECT_EQ(duel.hits.all.size(), 2 * hits) << "the next channel slashes again";
    }
}

TEST(Melon, SpinsPastStunsLeavesPoolsAndRestsWithItsLocksOn) {
    Duel duel(melon, {0, 0, 1.8});
    SpellData row = RowWith(spin);
    // Makes the channel lock movement, so that the test can see how long the lock is held.
    row.ChannelCancelMovement = true;
    duel.Teach(row);
    // A reference to the live status, so each check below reads the value of that moment.
    const CharacterStatus& status = duel.boss->Status();

    const auto spell = duel.BossCasts(spin);
    duel.Run(1.5);
    EXPECT_EQ(duel.hits.all.size(), 2u) << "a pulse at once, and one 400 ms later";
    duel.Buff(*duel.boss, 1001, duel.hero.Get());
    // A second cast during the channel must neither restart it nor end it.
    duel.BossCasts(spin);
    duel.Run(3);
    EXPECT_EQ(spell->State, SpellState::Channeling);
    EXPECT_GT(duel.Projectiles(5601).size(), 4u);

    duel.Run(1);
    // After 5.5 seconds the spin is over and the rest has begun: the immunity to stuns is gone,
    // but the movement lock stays until the cooldown starts.
    EXPECT_EQ(spell->State, SpellState::Unknown);
    EXPECT_FALSE(status.IgnoreStun.GetValue());
    EXPECT_TRUE(status.LockMovement.GetValue());
    duel.Run(2);
    EXPECT_EQ(spell->State, SpellState::Cooldown);
    EXPECT_FALSE(status.LockMovement.GetValue());
}

TEST(Melon, ItsPoolTicksOnlyWhileSomebodyStandsInIt) {
    Duel duel(melon, {0, 0, 3});
    SpellData row = RowWith(tide);
    // With damage as its sole action the row gives no buffs, whose ticks would add to the count.
    row.ActionFlags = SpellActionFlag::Damage;
    duel.Teach(row);
    duel.BossCasts(tide);
    duel.Run(1.7);
    EXPECT_TRUE(duel.hits.all.empty()) << "entering doesn't hurt";
    duel.Run(1.5);
    EXPECT_EQ(duel.hits.all.size(), 2u);
    // Five metres or more from where he stood, and so out of the pool: the count has to stay at
    // two.
    duel.hero->TeleportTo({8, 0, 3});
    duel.Run(3);
    EXPECT_EQ(duel.hits.all.size(), 2u);
}

TEST(Melon, ItsLineIsOfTouchingSpheresAndSlowsUntilTheLevelIsCleared) {
    Duel duel(melon, {0, 0, 4});
    // Makes the third sphere twice as large as the others, to tell touching spheres from evenly
    // spaced ones.
    SpellData row = RowWith(juiceLine, {{"scale_3", "2000"}});
    row.ProjectilePerLaunch = 3;
    row.OffsetByCastDirect = 0;
    duel.Teach(row);
    const float speed = duel.Total(duel.hero, BaseStatDefinitions::move_spd);

    duel.BossCasts(juiceLine);
    duel.Run(1.2);
    // The hero stands 4 metres away, inside the third sphere alone: it spans 3.5 - 1.4 = 2.1 to
    // 4.9, and the second ends at 2.1.
    EXPECT_EQ(duel.hits.all.size(), 1u);
    duel.Run(2);
    const auto line = duel.Projectiles(5603);
    ASSERT_EQ(line.size(), 3u);
    // Each centre lies one old and one new radius further on: 0.7 + 0.7 = 1.4, then 1.4 + 0.7 +
    // 1.4 = 3.5.
    const float distances[]{0, 1.4f, 3.5f}; // of radii 0.7, 0.7 and 1.4
    for (int i = 0; i < 3; ++i) EXPECT_NEAR(line[i]->Position().z - duel.boss->Position().z, distances[i], 0.01);
    EXPECT_NEAR(duel.hits.all.size(), 5, 2) << "the poison ticks, but not in every step";
    EXPECT_LT(duel.Total(duel.hero, BaseStatDefinitions::move_spd), speed);

    APIEventManager::Dispatcher().PostEvent(EventID::GameLevelCleared, LevelClearEventData{});
    // No time passes after the event, so the slow must be lifted while it is being handled.
    EXPECT_EQ(duel.Total(duel.hero, BaseStatDefinitions::move_spd), speed);
}

TEST(Chipmunk, AlternatesItsBlowsWhileTheyHitAndStartsOverAfterAMiss) {
    Duel duel(chipmunk, {0, 0, 2});
    // Each turn gives whether the hero is in reach, the blow expected and the cooldown it earns. A
    // hit passes the turn to the other blow. After the missed mallet the order starts again with
    // the tail, and a missed tail is followed by the tail once more.
    const struct {
        bool hits;
        const char* animation;
        float cooldown;
    } turns[]{{true, "tail_whip", 3}, {true, "mallet", 6},     {true, "tail_whip", 3},
              {false, "mallet", 4},   {false, "tail_whip", 2}, {true, "tail_whip", 3}};
    const float attack = duel.Total(duel.boss, BaseStatDefinitions::atk);
    for (const auto& [hits, animation, cooldown] : turns) {
        duel.hero->TeleportTo({0, 0, hits ? 2 : 8});
        const auto spell = duel.BossCasts(tailAndMallet);
        duel.Run(1.6);
        EXPECT_EQ(spell->SpellData.CastAnimation, animation);
        // The narrow tolerance also checks the timing: 1.6 seconds after the cast, the cooldown
        // must have only just begun.
        EXPECT_NEAR(spell->CurrentCooldown, cooldown, 0.1);
        if (cooldown == 6) EXPECT_GT(duel.Total(duel.boss, BaseStatDefinitions::atk), attack) << "the second buff";
        duel.Run(cooldown);
    }
}

TEST(Chipmunk, ItsBarrageShieldsItLocksItsOtherSkillsAndHastensTheFirst) {
    Duel duel(chipmunk, {0, 0, 3});
    SpellData row = RowWith(barrage);
    // Keeps the boss from being pushed back by its own shots, so the distance to the hero stays
    // the same.
    row.RecoilPerProjectileLaunch = 0;
    duel.Teach(row);
    const auto first = duel.SpellOf(*duel.boss, tailAndMallet);
    first->SwitchState(SpellState::Cooldown);
    first->SetCurrentCooldown(100);

    duel.BossCasts(barrage);
    duel.Run(1);
    EXPECT_TRUE(duel.boss->Status().IgnoreDamage.GetValue());
    EXPECT_EQ(first->Status, SpellStatus::Locked);
    duel.Run(3);
    EXPECT_FALSE(duel.boss->Status().IgnoreDamage.GetValue());
    EXPECT_EQ(first->Status, SpellStatus::Activated);
    ASSERT_FALSE(duel.hits.all.empty());
    // Four seconds have passed and each hit takes off one more: five hits, for example, would
    // leave 100 - 4 - 5 = 91.
    EXPECT_NEAR(first->CurrentCooldown, 100.0 - 4 - duel.hits.all.size(), 0.1);
}

TEST(Cacking, StaysCastingThroughThePauseBetweenItsTwoCasts) {
    for (const bool isInterrupted : {false, true}) {
        // The boss fires north and the hero stands south of it, so no shot is used up on him and
        // all can be counted.
        Duel duel(cacking, {0, 0, -8});
        duel.Teach(RowWith(oneTwo, {{"time_delay_between_anim", "1000"}}));
        CharacterSingleStatus& rooted = duel.boss->Status().LockMovement;
        const auto spell = duel.BossCasts(oneTwo);
        // Ends inside the pause, which the row above stretches to 1000 ms: the first six shots are
        // out and the boss is free to move, yet the spell still counts as casting.
        duel.Run(1.6);
        EXPECT_EQ(spell->State, SpellState::Casting);
        EXPECT_FALSE(rooted.GetValue());
        EXPECT_EQ(duel.Projectiles(5641).size(), 6u);

        // A lock of the test's own, set while the spell holds none. The spell may take back its
        // own locks later, but not this one.
        rooted.AddModifier(true);
        if (isInterrupted) spell->Interrupt();
        duel.Run(1.8);
        // By now the shots of the first cast are gone. Six are those of the second cast, which an
        // interrupt in the pause must prevent.
        EXPECT_EQ(duel.Projectiles(5641).size(), isInterrupted ? 0u : 6u);
        EXPECT_EQ(spell->State, SpellState::Cooldown);
        EXPECT_TRUE(rooted.GetValue()) << "somebody else's lock";
    }
}

TEST(Cacking, FiresOneRingAFrameWithRaysAtBothEnds) {
    Duel duel(cacking, {0, 0, -18});
    duel.Teach(RowWith(
        bristle, {{"angle_per_bullet_ray", "45"}, {"spill_bullet_time_1", "900"}, {"spill_bullet_time_2", "9000"}}));
    // Aimed east while the rings are expected to start north, which shows that they ignore the
    // boss's facing.
    duel.Cast(*duel.boss, bristle, {1, 0, 0});
    duel.Run(3);
    const auto spikes = duel.Projectiles(5640);
    // Steps of 45 degrees with a ray at both 0 and 360 make 360 / 45 + 1 = 9 spikes a ring, so two
    // rings make 18. Spikes 0 and 8 therefore share a direction, and spike 2, at 90 degrees,
    // points east.
    ASSERT_EQ(spikes.size(), 18u) << "the third ring is due after the channel";
    EXPECT_NEAR(spikes[0]->StartDirection.z, 1, 1e-4) << "whatever the boss faces";
    EXPECT_NEAR(spikes[2]->StartDirection.x, 1, 1e-4);
    EXPECT_NEAR(spikes[8]->StartDirection.z, 1, 1e-4);
    // Spike 0 opens the first ring and spike 9 the second. Their lifetimes differ because the
    // rings don't leave in the same instant.
    EXPECT_LT(spikes[0]->CurrentLifeTime(), spikes[9]->CurrentLifeTime());
}

TEST(MelonAndCacking, RefuseRowsThatWouldHang) {
    Duel duel(melon, {0, 0, 8});
    // Each row has one value that a loop or timer of the skill can't work with: a step of 0
    // degrees, for example, would never get round to 360.
    std::vector rows{RowWith(spin), RowWith(spin), RowWith(juiceLine),
                     RowWith(bristle, {{"angle_per_bullet_ray", "0"}}),
                     RowWith(bristle, {{"spill_bullet_turn_count", "0"}})};
    rows[0].ChannelDuration = 0;
    rows[1].MaxAmmoCount = 3;
    rows[2].ProjectilePerLaunch = 7; // one more than it has scales
    for (const SpellData& row : rows)
        EXPECT_THROW(SpellCreator::CreateSpell(duel.boss.Get(), &row), std::invalid_argument);
}

} // namespace
