/*
 * Checks health, shields, bonuses and status flags on stats that are made without a fight.
 * `StatsOf` chooses the handler type, so the classic and the component set can be held to the same
 * or to different results. Health changes are read from the event that the stats post, which also
 * shows when nothing was posted.
 */
#include "game/combat/core/stats/CharacterHandlers.h"
#include "game/core/events/RunEventData.h"
#include "tests/game/combat/BuffRig.h"

using namespace engine;
using namespace game;

namespace {

struct UnitStats : BuffRig {
    UnitStats() { APIEventManager::Dispatcher().RegisterListener(EventID::CharacterHpChange, this, &UnitStats::Hear); }
    void Hear(const CharacterHpChangeEventData& change) { posted.push_back(change.newHp); }

    template <class Handler>
    CharacterStats& StatsOf(const CharacterStatsData& row) {
        CharacterStats& stats = SceneObject::Create("Stats").AddComponent<Handler>().GetCharacterStats();
        stats.InitCharacterStats(Dummy(), row);
        // Drops whatever the setup posted, since `Hear` does not look at whose health changed.
        posted.clear();
        return stats;
    }

    std::vector<float> posted;
};

} // namespace

// Half a second at 5 per second adds 2.5: 50 becomes 52.5, and 99 stops at 100. The dead and the
// unhurt post nothing.
TEST_F(UnitStats, OnlyTheHurtAndLivingRegenerateAndNeverBeyondTheirMaximum) {
    CharacterStats& stats = StatsOf<ClassicCharacterStatHandler>({.MaxHP = 100, .HpRegen = 5});
    for (auto [before, after] : {std::pair{99.f, 100.f}, {50.f, 52.5f}, {0.f, 0.f}, {100.f, 100.f}}) {
        stats.CurrentHealthPoint = before;
        stats.OnUpdate(0.5f);
        EXPECT_FLOAT_EQ(stats.CurrentHealthPoint, after);
    }
    EXPECT_EQ(posted, (std::vector{100.f, 52.5f}));

    // The first bonus regenerates a tenth of the maximum, 10, and the second doubles the sum.
    stats.AddModifier({{{.StatID = 1001, .BaseBonus = 0.1f}, {.StatID = 1003, .BaseBonus = 1}}});
    stats.CurrentHealthPoint = 50;
    stats.OnUpdate(1);
    EXPECT_FLOAT_EQ(stats.CurrentHealthPoint, 50 + (5 + 10) * 2);
}

TEST_F(UnitStats, AHigherMaximumHealsNothingAndALowerOneClamps) {
    CharacterStats& stats = StatsOf<CharacterStatHandlerComponent>({.MaxHP = 100});
    // No stat has id 77, so that part is passed over and the rest still applies.
    const CharacterStatsModifier armour{{{.StatID = 77, .FlatBonus = 1}, {.StatID = 1, .FlatBonus = 50}}};
    stats.AddModifier(armour);
    stats.SetCurrentPercentHP(1);
    stats.RemoveModifier(armour);
    EXPECT_EQ(posted, (std::vector{100.f, 150.f, 100.f}));
    EXPECT_EQ(stats.GetBaseStatByID(77), nullptr);
    EXPECT_EQ(stats.Total(AdditionalStatDefinitions::weapon_ammo_bonus), 1);
}

// The second grant raises the maximum from 50 to 80. The classic set fills up to it, and the
// component makes 20 + 30 = 50.
TEST_F(UnitStats, TheClassicSetRefillsAShieldAndTheComponentAddsToIt) {
    auto afterSecondGrant = [](CharacterStats& stats) {
        EXPECT_EQ(stats.AddHpVirtualByPercent(0.5f), 50);
        stats.CurrentHpVirtual = 20;
        stats.AddHpVirtualByValue(30);
        return std::pair{stats.CurrentHpVirtual, stats.MaxHpVirtual};
    };
    EXPECT_EQ(afterSecondGrant(StatsOf<ClassicCharacterStatHandler>({.MaxHP = 100})), std::pair(80.f, 80.f));
    EXPECT_EQ(afterSecondGrant(StatsOf<CharacterStatHandlerComponent>({.MaxHP = 100})), std::pair(50.f, 80.f));
}

TEST(StatusFlag, HoldsUntilItsLastVoteIsGone) {
    CharacterSingleStatus stun;
    for (bool vote : {true, false, true}) stun.AddModifier(vote);
    stun.RemoveModifier(true);
    EXPECT_TRUE(stun.GetValue());
    stun.RemoveModifier(true);
    // One removal too many does no harm.
    stun.RemoveModifier(true);
    EXPECT_FALSE(stun.GetValue());

    stun.SetBaseValue(true, LogicalOperation::And);
    EXPECT_FALSE(stun.GetValue()); // the false vote is still there
    stun.SetBaseValue(true, LogicalOperation::Undefined);
    EXPECT_TRUE(stun.GetValue());
}
