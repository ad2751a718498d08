/*
 * Checks the rows that describe spells, buffs, effects and perks: how they are read from JSON and
 * CSV, how they behave when copied, and what the content checks say about them. For the checks, a
 * test starts from a row without mistakes, or brings one to that state, and changes a few fields
 * at a time. MistakesOf gives the findings as text, and an empty text means there are none. The
 * exact wording and order of the findings are compared, so rephrasing a message means changing it
 * here, too.
 */
#include "game/content/BaseStatDefinitions.h"
#include "game/content/Scripts.h"
#include "game/content/rows/BuffData.h"
#include "game/content/rows/BuffEffectData.h"
#include "game/content/rows/NFTSpellPassiveData.h"
#include "game/content/rows/SpellData.h"
#include "game/content/rows/StatDefinition.h"
#include "game/content/rows/VfxData.h"
#include "tests/game/content/ContentRig.h"
#include "tests/game/content/RowHelpers.h"

using namespace game;

TEST(SpellRows, ACopyChangesAloneAndSharesItsHitStack) {
    ContentRig rig;
    // The spell refers to its hit stack by the asset's full path, which ends in the key "Dagger".
    rig.Add(R"({"Scriptable/GameConfig/HitStackData": {
                    "Dagger": {"Id": 1, "MaxStack": 3, "BuffIds": [], "LastHitData": {"percentLastHit": 0.1}}},
                "Scriptable/GameConfig/SpellData": [
                    {"SpellID": 900019, "TargetFilterFlags": "Enemy|AffectDead", "SpellSlotType": "NormalAttackSlot",
                     "HitStackData": "Scriptable/GameConfig/HitStackData/Dagger", "CastAnimation": "Stab",
                     "AoeRectSizes": [1, 2, 3], "RangeIndicatorConfig": [{"ShapeType": "Cone", "ConeAngle": 60}]}]})");
    const SpellData* row = rig.Load().GetSpellData(900019);
    ASSERT_TRUE(row && row->HitStackData) << rig.log;
    EXPECT_EQ(row->TargetFilterFlags, TargetFilter::Enemy | TargetFilter::AffectDead);
    EXPECT_EQ(row->AoeRectSizes, glm::vec3(1, 2, 3));
    EXPECT_EQ(row->RangeIndicatorConfig.at(0).ConeAngle, 60);
    // The JSON doesn't mention this field, so the value from the class stays. A CSV row differs
    // here: it gives false.
    EXPECT_TRUE(row->UseCalculatedDashDistance);

    // Copying duplicates plain fields such as the animation name, but the hit stack is held by
    // pointer. Both rows therefore see the same one, and a change made through either would show
    // in both.
    SpellData mine = *row;
    mine.CastAnimation = "Throw";
    EXPECT_EQ(row->CastAnimation, "Stab");
    EXPECT_EQ(mine.HitStackData->LastHitData->percentLastHit, 0.1f);
    EXPECT_EQ(mine.HitStackData, row->HitStackData);
}

TEST(SpellRows, ChecksFindSpellsThatCannotWork) {
    EXPECT_EQ(MistakesOf(SpellData{}), "");
    EXPECT_EQ(MistakesOf(SpellData{.AnimationCastPoint = 0.5f, .AnimationCastCancelPoint = 0.3f}),
              "Row: AnimationCastPoint lies behind AnimationCastCancelPoint, so it never takes effect");
    // Two actions and no moment give three findings: one for Heal, one for Buff without buffs, and
    // one for the missing moment. Naming a moment and giving that moment a buff clears them all.
    SpellData idle{.ActionFlags = SpellActionFlag::Heal | SpellActionFlag::Buff};
    EXPECT_EQ(MistakesOf(idle), "Row: ActionFlags has Heal, but spells heal by their buffs\n"
                                "Row: ActionFlags has Buff, but there are none for the moments in ApplyEffectType\n"
                                "Row: ActionFlags does nothing without a moment in ApplyEffectType");
    idle.ActionFlags = SpellActionFlag::Buff;
    idle.ApplyEffectType = ApplyEffectType::OnCast;
    idle.CastBuffIds = {1};
    EXPECT_EQ(MistakesOf(idle), "");
    // The radius alone isn't enough for a cone: without an angle its area counts as having no
    // size.
    SpellData cone{.ActionFlags = SpellActionFlag::Damage,
                   .ApplyEffectType = ApplyEffectType::OnAOE,
                   .AOEApplyType = SpellAOEApplyType::OnStartCast,
                   .AoeType = SpellAoeType::AoeCone,
                   .AoeCircleRadius = 3};
    EXPECT_EQ(MistakesOf(cone), "Row: ActionFlags has Damage, which is 0\nRow: its area has no size");
    // With a logic script of its own the row is no longer held to these two rules.
    cone.OverrideLogicScript = "ConeOfItsOwn";
    EXPECT_EQ(MistakesOf(cone), "");
    cone.RangeIndicatorConfig = {{.Duration = 1}};
    EXPECT_EQ(MistakesOf(cone), "Row: its CastingTypeFlags let no warning appear (see SpellData.cpp)");
    // A range indicator needs casting flags that let it appear; this pair does.
    cone.CastingTypeFlags = CastingType::AOE | CastingType::SelfDirection;
    EXPECT_EQ(MistakesOf(cone), "");
}

TEST(BuffRows, ChecksFindForgottenGroupsCookiesAndSeconds) {
    // Both groups need an explicit -1, because the default 0 is taken for a real group.
    const BuffData good{.GroupCooldownId = -1, .StackGroupId = -1};
    EXPECT_EQ(MistakesOf(good), "");
    EXPECT_EQ(MistakesOf(BuffData{}), "Row: cooldown group 0 has no time (-1 is no group)\n"
                                      "Row: stack group 0 has room for no buff (-1 is no group)");
    BuffData buff = good;
    // BuffTime is in milliseconds, so a value as small as 5 looks like seconds.
    buff.BuffTime = 5;
    buff.TriggerType = BuffEventType::Attack;
    buff.EndType = BuffEventType::BuffLost;
    // With BuffLost the cookies are IDs of other buffs, and 12 is looked up among them.
    buff.EndCookies = {12};
    buff.StackTypeDiffSource = BuffStackType::Overwrite;
    EXPECT_EQ(MistakesOf(buff), "Row: TriggerCookies has 0 values, and Attack needs 1\n"
                                "Row: EndCookies names 12, which BuffDatas doesn't have\n"
                                "Row: BuffTime is 5 milliseconds; were seconds meant?");
}

namespace {

// The script itself says which table its first cookie points into, so the check can follow cookies
// whose meaning depends on the script.
struct GrantsSpell {
    static constexpr std::string_view firstCookieLinksTo = "SpellDatas";
};

} // namespace

TEST(BuffRows, ChecksFindBuffsThatChangeNothing) {
    engine::App app{{.virtualTime = true}};
    scriptCatalog->Add<GrantsSpell>(ScriptKind::BuffEffect, "AddSpellEffect");
    ContentDataStorage storage;
    // The effect names its stat by Cookie1, so the storage needs a definition for that stat.
    const StatDefinition rate{.ID = static_cast<int>(BaseStatDefinitions::attack_spd)};
    storage.StatDefinitionDatas.Add({&rate});
    BuffEffectData faster{.Cookie1 = 7, .Cookie4 = 0.3f, .ScriptName = "StatAdjustBuff"};
    EXPECT_EQ(MistakesOf(faster, storage), "");
    // Cookie4 alone passed for this stat. A value in Cookie3 has no effect on it and is reported.
    faster.Cookie3 = 30;
    EXPECT_EQ(MistakesOf(faster, storage), "Row: Cookie3 never raises stat 7");
    EXPECT_EQ(MistakesOf(BuffEffectData{.Cookie1 = 19, .ScriptName = "AddSpellEffect"}, storage),
              "Row: Cookie1 names 19, which SpellDatas doesn't have");
}

TEST(BuffRows, OnlyDebuffsAreShortened) {
    // 5000 ms shortened by 0.3 leaves 5 * 0.7 = 3.5 s. The share is kept between 0 and 1: -0.5
    // doesn't lengthen the debuff and 1.7 leaves 0, not a negative time.
    const BuffData debuff{.BuffTime = 5000, .IsDebuff = true};
    EXPECT_FLOAT_EQ(debuff.GetBuffTimeUnderDebuffTime(0.3f), 3.5f);
    EXPECT_FLOAT_EQ(debuff.GetBuffTimeUnderDebuffTime(-0.5f), 5);
    EXPECT_FLOAT_EQ(debuff.GetBuffTimeUnderDebuffTime(1.7f), 0);
    EXPECT_FLOAT_EQ(BuffData{.BuffTime = 5000}.GetBuffTimeUnderDebuffTime(0.3f), 5);
}

TEST(ContentCsv, CombatRowsDifferFromTheirAssets) {
    // A CSV row doesn't keep the defaults of the class: a column that is absent reads as false or
    // 0.
    EXPECT_FALSE(ReadRow<SpellData>("SpellID,HitStackData,AoeOffset\n19,,").UseCalculatedDashDistance);
    EXPECT_EQ(ReadRow<VfxData>("VfxID\n19").ScaleX, 0);
    EXPECT_EQ(ReadRow<VfxData>("IdleAnimation,VfxID\nglow,19").IdleAnimation, "glow");
    // An offset has no form as a cell. Left empty it passes, as in the first line of this test,
    // but any value stops the reading.
    EXPECT_THROW(ReadRow<SpellData>("SpellID,AoeOffset\n19,1;2;3"), ContentError);
}

TEST(PerkRows, DescribeThemselvesByRarity) {
    NFTSpellPassiveData perk{.Description = "Heals {0}% each {1} s",
                             .sRarityValue = 2,
                             .ssrpRarityValue = 3.5f,
                             .yValueSRarity = 5,
                             .yValueSSSRRarity = 4};
    // Without a rarity the S values are used: 2 for {0} and 5 for {1}.
    EXPECT_EQ(perk.GetFinalDesc(TypeRarityNFT::None), "Heals 2% each 5 s");
    // ARTIFACT takes its two numbers from differently named fields, ssrpRarityValue and
    // yValueSSSRRarity.
    EXPECT_EQ(perk.GetFinalDesc(TypeRarityNFT::ARTIFACT), "Heals 3.5% each 4 s");
    // A second value of -1 does no harm when the text has no {1}.
    perk.yValueSRarity = -1;
    perk.Description = "Heals {0}%";
    EXPECT_EQ(perk.GetFinalDesc(TypeRarityNFT::S), "Heals 2%");
}
