// Stats, statuses and hit points: the server's rules, and what clients learn of them.
#include "engine/core/Loop.h"
#include "game/arena/entities/components/CharacterAttributeController.h"
#include "tests/game/arena/ArenaRig.h"

#include <gtest/gtest.h>

using namespace arena;
using Stat = CharacterStatType;
using Status = CharacterStatusType;

// Flat amounts are added before the percentage: 10 defence with 5 and 20 percent gives (10 + 5) *
// 1.2 = 18. Crit rate and reload speed ignore the percentage, and reload speed takes its amount
// off: 1 - 0.25 = 0.75. Limits apply at the end, so a crit rate of 0.25 + 1 becomes 0.8 and a move
// speed of 0 becomes 0.5.
TEST(ArenaStats, AModifierFollowsTheFormulaOfItsStatAndLeavesNoTrace) {
    struct Case {
        CharacterStatModifier modifier;
        float total;
    };
    ArenaRig rig;
    const CharacterBaseStatData base{
        .HP = 150, .DEF = 10, .CritRate = 0.25f, .MoveSpeed = 4, .ReloadSpeed = 1, .HeroSkillCdRate = 1};
    // All cases share one controller. Each modifier is removed before the next is added, so that
    // they do not pile up.
    CharacterStatsController& stats = rig.Hero({.stats = base}).Stats();
    for (const Case& c : {Case{{Stat::DEF, 0, 5, 20}, 18}, Case{{Stat::DEF, 10, 0, 50}, 30},
                          Case{{Stat::HP, 0, -200}, 0}, Case{{Stat::CritRate, 0, 0.25f, 100}, 0.5f},
                          Case{{Stat::CritRate, 0, 1}, 0.8f}, Case{{Stat::MoveSpeed, 0, 0, -100}, 0.5f},
                          Case{{Stat::Reload_Speed, 0, 0.25f, 100}, 0.75f}, Case{{Stat::Reload_Speed, 0, 1}, 0.1f},
                          Case{{Stat::SkillCdRate, 0, 0.5f}, 1}, Case{{Stat::Undefined, 1, 1, 1}, 0}}) {
        SCOPED_TRACE(static_cast<int>(c.modifier.stat));
        const float before = stats.GetStatTotal(c.modifier.stat);
        stats.AddStatModifier(c.modifier);
        EXPECT_FLOAT_EQ(stats.GetStatTotal(c.modifier.stat), c.total);
        stats.RemoveStatModifier(c.modifier);
        // Compares exactly, unlike the check of the total, so that even a rounding error left by
        // adding and removing would be noticed.
        EXPECT_EQ(stats.GetStatTotal(c.modifier.stat), before);
    }
}

// Each pair names the value that wins: one stun is enough to stun, and one ban is enough to stop
// damage or healing. The opposite modifier goes in first and must yield as long as one winning
// modifier is left.
TEST(ArenaStatuses, AStatusHoldsUntilItsLastModifierIsGone) {
    ArenaRig rig;
    CharacterStatusesController& statuses = rig.Hero().Statuses();
    for (auto [status, value] :
         {std::pair{Status::Stun, true}, {Status::CanTakeDamage, false}, {Status::CanTakeHeal, false}}) {
        statuses.AddStatusModifier({status, !value});
        EXPECT_EQ(statuses.GetStatusValue(status), !value);
        statuses.AddStatusModifier({status, value});
        statuses.AddStatusModifier({status, value});
        statuses.RemoveStatusModifier({status, value});
        EXPECT_EQ(statuses.GetStatusValue(status), value);
        statuses.RemoveStatusModifier({status, value});
        statuses.RemoveStatusModifier({status, value}); // one too many is not owed later
        EXPECT_EQ(statuses.GetStatusValue(status), !value);
        // If the surplus removal had brought the count to -1, this modifier would just lift it to
        // 0 and have no effect.
        statuses.AddStatusModifier({status, value});
        EXPECT_EQ(statuses.GetStatusValue(status), value);
    }
}

// The maximum falls from 1000 to 600, but the current points stay at 1000 until they are set
// again; then 900 is cut to 600. Virtual points have no such upper limit, as 5000 shows, yet they
// also stop at 0.
TEST(ArenaAttributes, HitPointsAreClampedOnlyWhenTheyAreSet) {
    ArenaRig rig;
    ArenaHero& hero = rig.Hero();
    CharacterAttributeController& attributes = hero.Attributes();
    hero.AddStatModifier({Stat::HP, 0, -400});
    EXPECT_EQ(attributes.CurrentHP(), 1000);
    attributes.SetCurrentHp(900);
    EXPECT_EQ(attributes.CurrentHP(), 600);
    attributes.SetCurrentHp(-5);
    EXPECT_EQ(attributes.CurrentHP(), 0);
    attributes.SetCurrentVirtualHp(5000);
    EXPECT_EQ(attributes.CurrentVirtualHP(), 5000);
    attributes.SetCurrentVirtualHp(-5);
    EXPECT_EQ(attributes.CurrentVirtualHP(), 0);
}

// The early client learns of the changes one by one, the late one gets them all on joining. Both
// must end up with the same state.
TEST(ArenaFighters, EarlyAndLateClientsShowTheServersState) {
    ArenaRig rig;
    ArenaHero& hero = rig.Hero();
    ArenaRig::Client& early = rig.Join();
    hero.AddStatModifier({Stat::ATK, 0, 0, 50});
    hero.AddStatusModifier(Const::STUN_STATUS);
    rig.Hit(hero, 300);
    hero.Attributes().SetCurrentVirtualHp(70);
    ArenaRig::Client& late = rig.Join();

    const CharacterStatSyncData stats = hero.Stats().CreateStatSyncData();
    const CharacterStatusSyncData statuses = hero.Statuses().CreateStatusSyncData();
    // The fixed sizes keep the comparisons below from passing with two empty lists. They have to
    // be raised when a stat or a status is added.
    EXPECT_EQ(stats.syncValue.size(), 16u);
    EXPECT_EQ(statuses.syncValue.size(), 13u);
    for (ArenaRig::Client* client : {&early, &late}) {
        client->On(hero, [&](ArenaHero& mirror) {
            EXPECT_EQ(mirror.Stats().CreateStatSyncData().syncValue, stats.syncValue);
            EXPECT_EQ(mirror.Statuses().CreateStatusSyncData().syncValue, statuses.syncValue);
            EXPECT_EQ(mirror.GetCurrentHp(), 700);
            EXPECT_EQ(mirror.Attributes().CurrentVirtualHP(), 70);

            // A modifier added on a client must change nothing, since the stats are the server's
            // to decide. Counting the extra 1000 would lift the damage far above 150.
            mirror.AddStatModifier({Stat::ATK, 0, 1000});
            EXPECT_EQ(mirror.GetAttackDamage(), 150);
        });
    }
    EXPECT_EQ(rig.Mistakes(), "");
}

// The first query is answered because the whole rig runs on. For the second just the client's loop
// runs, so no reply can come and the wait has to end by itself.
TEST(ArenaStatuses, AClientsQueryWaitsForTheFirstRecordButNotForEver) {
    ArenaRig rig;
    ArenaHero& hero = rig.Hero();
    ArenaRig::Client& client = rig.Join();
    // Starting the client side again makes the mirror wait for a first record once more, although
    // it had one already.
    auto askAnew = [](CharacterStatusesController& mirror) {
        mirror.OnClientStarted();
        return mirror.GetStatusValueAsync(Status::CanBeStun);
    };
    engine::Task<bool> answered = client.On(hero.Statuses(), askAnew);
    EXPECT_TRUE(answered.IsRunning());
    rig.Settle();
    EXPECT_TRUE(answered.IsDone() && answered.Result());

    engine::Task<bool> unanswered = client.On(hero.Statuses(), askAnew);
    // Each frame lasts a whole second. The query is still open after 9 of them and closed after
    // 11, so the time limit lies in between.
    auto runAlone = [&](int seconds) {
        for (int i = 0; i < seconds; ++i) client.app.GetLoop().RunFrame(1);
    };
    runAlone(9);
    EXPECT_TRUE(unanswered.IsRunning());
    runAlone(2);
    EXPECT_TRUE(unanswered.IsDone());
}
