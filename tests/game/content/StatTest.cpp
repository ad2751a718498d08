/*
 * Checks how a stat's total follows from its base value, its modifiers and a calculator, how a
 * definition rounds and bounds it, and how it is written on screen. Each test changes a stat step
 * by step and reads it again after each change.
 */
#include "game/content/Stat.h"
#include "game/content/rows/StatDefinition.h"

using namespace game;

TEST(Stat, TotalsFollowTheirCalculator) {
    const StatDefinition flat{.Max = 1000};
    Stat health(flat, BaseTotalCalculator, 100);
    health.ApplyStatModifier({.BaseBonus = 20, .PercentBaseBonus = 0.5f, .FlatBonus = 10, .PercentBonus = 0.1f});
    // (100 + 20) * 1.5 = 180, plus 10 is 190, times 1.1 is 209.
    EXPECT_FLOAT_EQ(health.Total(), 209);

    Stat critical(flat, TotalRateCalculator, 0.05f);
    critical.ApplyStatModifier({.BaseBonus = 0.1f, .FlatBonus = 0.3f, .PercentBonus = 1});
    // Rates only add the base bonus: 0.05 + 0.1. The flat and percent bonuses have no effect.
    EXPECT_FLOAT_EQ(critical.Total(), 0.15f);

    Stat reload(flat, TimeReductionCalculator, 2);
    reload.ApplyStatModifier({.BaseBonus = 1});
    // The bonus is the share of time taken away: 2 * (1 - 1) = 0.
    EXPECT_EQ(reload.Total(), 0);
    reload.RemoveStatModifier({.BaseBonus = 1});
    EXPECT_EQ(reload.Total(), 2);
}

TEST(Stat, DefinitionsRoundAndBoundTotals) {
    const StatDefinition whole{.ValueFormat = StatValueFormat::Int, .Min = 1, .Max = 100};
    Stat stat(whole, BaseTotalCalculator, 10.5f);
    // Halves go to the even number: 10.5 becomes 10 and 11.5 becomes 12.
    EXPECT_EQ(stat.Total(), 10);
    stat.SetBaseValue(11.5f);
    EXPECT_EQ(stat.Total(), 12);
    stat.SetBaseValue(0);
    EXPECT_EQ(stat.Total(), 1);
    stat.SetBaseValue(200);
    EXPECT_EQ(stat.Total(), 100);
}

TEST(Stat, ScreensShowSharesAsPercent) {
    const StatDefinition share{.ValueFormat = StatValueFormat::Float, .Max = 1};
    Stat critical(share, TotalRateCalculator, 0.25f);
    EXPECT_EQ(critical.TotalFormat(), "25.0% ");
    EXPECT_EQ(critical.GetDiffValueStringFormat(), "");
    critical.ApplyStatModifier({.BaseBonus = 0.125f});
    EXPECT_EQ(critical.TotalFormat(), "25.0% <color=#40AC1A>(+12.5%)");
    EXPECT_EQ(critical.GetTotalValueStringFormat(), "37.5%");
    EXPECT_EQ(critical.GetDiffValueStringFormat(), "(+12.50%)");

    const StatDefinition number{.Max = 1000};
    Stat attack(number, BaseTotalCalculator, 20);
    attack.ApplyStatModifier({.FlatBonus = 2.25f});
    // Here an exact half goes up, so 2.25 is shown as 2.3.
    EXPECT_EQ(attack.TotalFormat(), "20 <color=#40AC1A>(+ 2.3)");
    EXPECT_EQ(attack.GetTotalValueStringFormat(), "22.3");
    EXPECT_EQ(attack.GetDiffValueStringFormat(), "(+2.25)");
    // Despite its name this shows the total, 20 + 2.25.
    EXPECT_EQ(attack.BaseValueFormat(), "22.25");
}
