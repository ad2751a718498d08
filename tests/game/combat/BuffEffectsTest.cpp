#include "game/combat/scripts/effects/DamageEffects.h"
#include "game/combat/scripts/effects/GrantEffects.h"
#include "game/combat/scripts/effects/HealEffects.h"
#include "game/combat/scripts/effects/StatEffects.h"
#include "tests/game/combat/BuffRig.h"

using namespace engine;
using namespace game;
using enum BuffStackType;

namespace {

constexpr int pushed = 1005, stunned = 1001;

struct BuffEffects : BuffRig {
    static BuffData Stacking(BuffData row = {}) {
        row.StackTypeSameSource = row.StackTypeDiffSource = Stackable;
        row.StackLevelMaxSameSource = row.StackLevelMaxDiffSource = 5;
        return row;
    }
    void Tick(float seconds) { carrier.CharacterBuff()->OnUpdate(seconds); }
    float AttackStat() const { return carrier.Stats().Total(BaseStatDefinitions::atk); }

    AttackableUnit& carrier = Dummy({6, 0, 6});
    AttackableUnit& source = Dummy({4, 0, 6});
};

const BuffEffectData tenAttack{.Cookie1 = 2, .Cookie2 = 10, .ScriptName = "StatAdjustBuff"};
const BuffEffectData burn{.AdditionalData = {{"init_damage_percent", "0"},
                                             {"init_damage_flat", "7000"},
                                             {"total_percent_bonus", "20000"},
                                             {"total_flat_bonus", "1000"}},
                          .ScriptName = "DOTBuff"};

} // namespace

TEST_F(BuffEffects, AStatGrowsWithEachStackAndGetsBackNoMoreThanWasApplied) {
    int id = Define(Stacking(), {tenAttack});
    for (int i = 0; i < 3; ++i) Grant(id, &source, carrier);
    EXPECT_EQ(AttackStat(), 130);
    carrier.EndBuff(id);
    EXPECT_EQ(AttackStat(), 100);

    int late = Define(Stacking({.TriggerType = BuffEventType::NewLevel}), {tenAttack});
    for (int i = 0; i < 3; ++i) Grant(late, &source, carrier);
    for (int time = 0; time < 2; ++time) { // the second time the buff has ended and has no stacks
        carrier.CharacterBuff()->ProcessEvents(BuffEventType::NewLevel);
        EXPECT_EQ(AttackStat(), 110);
        carrier.EndBuff(late);
        EXPECT_EQ(AttackStat(), 100);
    }
}

TEST_F(BuffEffects, DamageOverTimeFollowsStacksAndAttackAndOutlivesItsSource) {
    int id = Define(Stacking({.BuffTickTime = 1000}), {burn});
    Grant(id, &source, carrier);
    Tick(1);
    Grant(id, &source, carrier);
    source.Stats().GetBaseStat(BaseStatDefinitions::atk)->SetBaseValue(200);
    Tick(1);
    Remove(source);
    Tick(1);
    EXPECT_EQ(DamageTo(carrier), (std::vector{28.f, 28.f, 82.f, 82.f}));
}

TEST_F(BuffEffects, EachKindOfDamageHasItsOwnMeasure) {
    BuffEffectCreator::Add<DamageBuffEffect>();
    carrier.Stats().GetBaseStat(BaseStatDefinitions::def)->SetBaseValue(5);
    const std::vector<AdditionalKeyValue> ofHealth{{"flat_damage", "100"}, {"percent_damage", "2.5"}};
    struct Case {
        BuffEffectData effect;
        std::vector<float> hits; // at the grant and at one tick
    };
    for (const Case& c : {
             Case{{.AdditionalData = ofHealth, .ScriptName = "DOTTileBuff"}, {350, 350}},
             {{.AdditionalData = ofHealth, .ScriptName = "DOTByHpBuff"}, {100, 100}},
             {{.AdditionalData = {{"flat_bonus", "8000"}, {"percent_bonus", "50000"}},
               .ScriptName = "TriggerDamageEffect"},
              {53}},
             {{.Cookie1 = 1, .Cookie2 = 2, .Cookie3 = 0.01f, .ScriptName = "DamageBuffEffect"}, {296, 296}},
         }) {
        hits.clear();
        int id = Define({.BuffTickTime = 1000}, {c.effect});
        Grant(id, &source, carrier);
        Tick(1);
        carrier.EndBuff(id);
        EXPECT_EQ(DamageTo(carrier), c.hits) << c.effect.ScriptName;
    }
}

TEST_F(BuffEffects, RegenerationIsSpreadOverWholeTicks) {
    const BuffEffectData regen{.AdditionalData = {{"flat_heal", "50000"}, {"percent_heal", "0"}},
                               .ScriptName = "QuickRegenBuffEffect"};
    float& health = carrier.Stats().CurrentHealthPoint = 1;
    Grant(Define({.BuffTime = 5000}, {regen}), &source, carrier);
    EXPECT_EQ(health, 1);
    Grant(Define({.BuffTime = 5000, .BuffTickTime = 1000}, {regen}), &source, carrier);
    EXPECT_EQ(health, 11);
    for (int frame = 0; frame < 40; ++frame) Tick(0.25f);
    EXPECT_EQ(health, 61);
}

TEST_F(BuffEffects, AHealThatFoundItsCarrierWellComesWithTheNextStack) {
    int id = Define(Stacking(), {{.Cookie1 = 10, .Cookie2 = 10, .ScriptName = "HealingAdjustBuff"}});
    Grant(id, &source, carrier);
    carrier.Stats().CurrentHealthPoint = 500;
    Grant(id, &source, carrier);
    EXPECT_FLOAT_EQ(carrier.Stats().CurrentHealthPoint, 1500);
}

TEST_F(BuffEffects, StunsAndImmunitiesTakeBackExactlyTheirOwnVotes) {
    for (auto [script, flag] : {std::pair{"StunEffect", &CharacterStatus::Stun},
                                {"VulnerableBuff", &CharacterStatus::IgnoreDamage},
                                {"VulnerableBuffEffect", &CharacterStatus::IgnoreDamage}}) {
        SCOPED_TRACE(script);
        CharacterSingleStatus& status = carrier.Status().*flag;
        int stacked = Define(Stacking(), {{.ScriptName = script}});
        int ticking = Define({.BuffTickTime = 100}, {{.ScriptName = script}});
        for (int i = 0; i < 3; ++i) Grant(stacked, &source, carrier);
        Grant(ticking, &source, carrier);
        carrier.EndBuff(stacked);
        EXPECT_TRUE(status.GetValue());
        Tick(0.1f);
        carrier.EndBuff(ticking);
        EXPECT_FALSE(status.GetValue());

        Grant(stacked, &source, carrier);
        status.ClearModifier();
        Grant(ticking, &source, carrier);
        carrier.EndBuff(stacked);
        EXPECT_TRUE(status.GetValue());
        carrier.EndBuff(ticking);
    }
}

TEST_F(BuffEffects, AStunSparesTheImmuneAndEndsWithTheFloor) {
    source.Status().IgnoreStun.AddModifier(true);
    for (AttackableUnit* unit : {&carrier, &source}) Grant(stunned, nullptr, *unit);
    EXPECT_FALSE(carrier.CanMove());
    EXPECT_TRUE(source.CanMove());
    APIEventManager::Dispatcher().PostEvent(EventID::GameStateChanged, GameStates::LevelCleared);
    EXPECT_FALSE(carrier.Status().Stun.GetValue());
}

TEST_F(BuffEffects, APushComesFromWhoeverGaveItLast) {
    auto pushBy = [&](AttackableUnit* from) {
        carrier.TeleportTo({6, 0, 6});
        carrier.SetRotation(glm::vec3(0));
        Grant(pushed, from, carrier);
        Run(0.5);
        return glm::round(carrier.Position() - glm::vec3(6, 0, 6));
    };
    EXPECT_EQ(pushBy(&source), glm::vec3(2, 0, 0));
    EXPECT_EQ(pushBy(&Dummy({6, 0, 3})), glm::vec3(0, 0, 2));
    EXPECT_EQ(pushBy(nullptr), glm::vec3(0, 0, -2));

    carrier.TeleportTo({6, 0, 6});
    Grant(pushed, nullptr, carrier);
    Run(0.05);
    carrier.SetRotation(glm::vec3(0, 90, 0)); // which must not bend the way that was found free
    Run(0.5);
    EXPECT_EQ(glm::round(carrier.Position()), glm::vec3(6, 0, 4));
    carrier.Status().IgnoreKnockBack.AddModifier(true);
    EXPECT_EQ(pushBy(&source), glm::vec3(0));
}

TEST_F(BuffEffects, ATossLiftsOnlyTheModelAndDeathOrThePoolPutItDown) {
    int id = Define(
        {.EndType = BuffEventType::Immediately},
        {{.AdditionalData = {{"height", "2000"}, {"duration", "1000"}}, .ScriptName = "KnockInAirborneBuffEffect"}});
    Transform& model = carrier.GraphicHolder().GetTransform();
    Transform& pooledModel = source.GraphicHolder().GetTransform();
    for (AttackableUnit* unit : {&carrier, &source}) Grant(id, nullptr, *unit);
    Run(0.4);
    EXPECT_NEAR(model.LocalPosition().y, 2, 0.05);
    EXPECT_NEAR(carrier.Position().y, 0, 0.05);
    carrier.KillSelf();
    Remove(source);
    EXPECT_EQ(model.LocalPosition().y, 0);
    EXPECT_EQ(pooledModel.LocalPosition().y, 0);
}

TEST_F(BuffEffects, ARevivedHeroBecomesTheSourceOfItsBuffsButMonstersKeepTheirOwn) {
    int ward = Define({}, {{.ScriptName = "VulnerableBuff"}});
    int fire = Define({.BuffTickTime = 1000}, {burn});
    AttackableUnit& fallen = Hero();
    Grant(ward, &source, source);
    Grant(fire, &fallen, carrier);
    Remove(fallen);
    AttackableUnit& revived = Hero();
    revived.Stats().GetBaseStat(BaseStatDefinitions::atk)->SetBaseValue(1000);
    APIEventManager::Dispatcher().PostEvent(EventID::HeroRevived, &revived);

    Tick(1);
    EXPECT_FLOAT_EQ(DamageTo(carrier).back(), 8 + revived.Stats().Total(BaseStatDefinitions::atk) / 5);
    EXPECT_EQ(source.CharacterBuff()->GetBuffWithID(ward)->BuffEffects.front()->TargetUnit, &source);
    source.EndBuff(ward);
    EXPECT_FALSE(source.Status().IgnoreDamage.GetValue());
}

TEST_F(BuffEffects, AProjectileOverrideRestoresTheOneBeforeIt) {
    int twice = Define({}, {{.Cookie1 = 1, .Cookie2 = 2, .ScriptName = "BounceAdjustBuff"}});
    int never = Define({}, {{.Cookie1 = 0.9f, .ScriptName = "BounceAdjustBuff"}});
    const CharacterStats& stats = carrier.Stats();
    Grant(twice, nullptr, carrier);
    Grant(never, nullptr, carrier);
    EXPECT_EQ(stats.overrideBounce, false);
    carrier.EndBuff(never);
    EXPECT_EQ(stats.overrideBounce, true);
    EXPECT_EQ(stats.overrideBounceLimit, 2);
    EXPECT_FALSE(stats.overridePierce.has_value());
}

TEST_F(BuffEffects, AGrantedSpellComesAndGoesWithItsBuffAndCooldownsShrinkByTheStack) {
    BuffEffectCreator::Add<CooldownBuffEffect>();
    constexpr int spit = 5013;
    AttackableUnit& hero = Hero();
    int gift = Define({}, {{.Cookie1 = spit, .ScriptName = "AddSpellEffect"}});
    for (int time = 0; time < 2; ++time) {
        hero.EndBuff(gift);
        EXPECT_FALSE(hero.HasSpell(spit));
        Grant(gift, &hero, hero);
        ASSERT_TRUE(hero.HasSpell(spit));
    }

    int haste = Define(Stacking({.TriggerType = BuffEventType::NewLevel}),
                       {{.Cookie1 = 1, .Cookie2 = 10, .ScriptName = "CooldownBuffEffect"}});
    for (int i = 0; i < 2; ++i) Grant(haste, &hero, hero);
    hero.GetSpellByID(spit)->SetCurrentCooldown(10);
    hero.CharacterBuff()->ProcessEvents(BuffEventType::NewLevel);
    EXPECT_FLOAT_EQ(hero.GetSpellByID(spit)->CurrentCooldown, 6);
}
