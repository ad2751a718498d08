#include "game/combat/core/records/BuffInfo.h"
#include "game/combat/core/spells/SpellHelper.h"
#include "tests/game/combat/core/spells/SpellRig.h"

#include <gtest/gtest.h>

using namespace game;

namespace {

// The tests listen for the requests; which buff they grant does not matter.
constexpr std::string_view grants = R"({"Scriptable/GameConfig/BuffAddConfigs": [
    {"ID": 900001, "BuffID": 1003, "BuffAddType": "Owner"},
    {"ID": 900002, "BuffID": 1003, "BuffAddType": "Target"},
    {"ID": 900003, "BuffID": 1003, "BuffAddType": "Both", "Delay": 0.5}]})";
constexpr int toOwner = 900001, toTarget = 900002, toBothLater = 900003;

SpellData AreaSkill(SpellAoeType shape) {
    SpellData row = SpellRig::Skill();
    row.Cooldown = 0;
    row.AoeType = shape;
    row.AoeCircleRadius = 3;
    row.AoeConeAngle = 90;
    row.AoeRectSizes = {2, 2, 6};
    row.AOEApplyType = SpellAOEApplyType::OnStartCast;
    row.ApplyEffectType = ApplyEffectType::OnAOE;
    return row;
}

void CastOnce(SpellRig& battle, Spell& spell, glm::vec3 direction = SpellRig::ahead) {
    spell.Execute(nullptr, direction);
    battle.Frames(2);
}

} // namespace

TEST(SpellAim, FollowsTheStickElseTheNearestEnemyElseTheFace) {
    SpellRig battle;
    SpellData row = SpellRig::Skill();
    row.CastingTypeFlags = CastingType::Location;
    row.AutoFindTarget = row.UseFaceDirectionDefault = true;
    const auto spell = battle.Learn(row);

    spell->Execute(nullptr, {0.5f, 0, 0});
    EXPECT_AT(spell->castInfo->TargetPosition, 2, 0, 0);
    spell->Execute(nullptr, {});
    EXPECT_AT(spell->castInfo->TargetPosition, 0, 0, 8);

    battle.Dummy({-3, 0, 4});
    spell->Execute(nullptr, {});
    EXPECT_AT(spell->castInfo->TargetPosition, -3, 0, 4);
    EXPECT_AT(spell->castInfo->CastDirection, -0.6f, 0, 0.8f);
}

TEST(SpellAim, ATargetedSpellNeedsSomebodyInRange) {
    SpellRig battle;
    SpellData row = SpellRig::Skill();
    row.CastingTypeFlags = CastingType::Target;
    row.ApplyEffectType = ApplyEffectType::OnCast;
    row.AutoFindTarget = true;
    const auto spell = battle.Learn(row);
    const auto far = battle.Dummy({0, 0, 8.1f});

    EXPECT_FALSE(spell->Execute(nullptr, {}));
    EXPECT_FALSE(spell->Execute(far.Get(), {}));
    EXPECT_EQ(spell->State, SpellState::Ready);

    const auto near = battle.Dummy({7.9f, 0, 0});
    CastOnce(battle, *spell, {});
    EXPECT_EQ(battle.HitsOn(near), 1);
}

TEST(SpellDamage, IsFixedWhenTheCastIsAimed) {
    SpellRig battle;
    SpellData row = SpellRig::Skill();
    row.SpellPhysicDamageBonus = 10;
    row.SpellBasePhysicDamageMultiply = 2;
    const auto spell = battle.Learn(row);
    spell->AddPhysicDamageBonus(5);
    spell->AddPhysicBaseDamagePercent(50);
    spell->Execute(nullptr, battle.ahead);
    spell->AddPhysicDamageBonus(1000);
    EXPECT_FLOAT_EQ(spell->castInfo->Damage, (15 + 2 * battle.hero->Stats().Total(BaseStatDefinitions::atk)) * 1.5f);
}

TEST(SpellAreas, HoldWhoStandsInTheirShape) {
    using enum SpellAoeType;
    const struct {
        SpellAoeType shape;
        glm::vec3 direction, offset, inside, outside;
    } areas[]{
        {AoeCircle, {0, 0, 1}, {}, {3.3f, 0, 0}, {3.6f, 0, 0}},
        {AoeCone, {0, 0, 1}, {}, {1, 0, 1}, {1, 0, 0.9f}},
        {AoeRect, {1, 0, 0}, {}, {3.2f, 0, 0}, {0, 0, 1.6f}},
        {AoeCircle, {0, 0, 2}, {0, 0, 2}, {0, 0, 5.3f}, {0, 0, 5.6f}},
        {AoeRect, {0, 0, 1}, {2, 0, 0}, {-2, 0, 0}, {2, 0, 0}}, // a positive offset goes left
        {AoeCircle, {0, 0, 1}, {0, 10, 0}, {2, 0, 0}, {4, 0, 0}},
    };
    SpellRig battle;
    const auto dummy = battle.Dummy({0, 0, 5});
    for (const auto& area : areas) {
        SpellData row = AreaSkill(area.shape);
        row.AoeOffset = area.offset;
        const auto spell = battle.Learn(row);
        for (const bool isInside : {true, false}) {
            battle.hits.all.clear();
            dummy->SetPosition(isInside ? area.inside : area.outside);
            CastOnce(battle, *spell, area.direction);
            EXPECT_EQ(battle.hits.all.size(), isInside ? 1u : 0u) << "area " << &area - areas;
            EXPECT_EQ(spell->IsAoeMiss, !isInside);
        }
    }
    EXPECT_THROW(battle.Learn(AreaSkill(None))->ApplyAoe({}, battle.ahead, {}), std::invalid_argument);
}

TEST(SpellAreas, HitAtEachMomentThatTheRowNames) {
    using enum SpellAOEApplyType;
    const struct {
        SpellAOEApplyType moment;
        int hits;
    } moments[]{
        {OnChanneling, 5}, {OnProjectileHit, 1}, {OnProjectileReachTarget, 1}, {OnStopDashing, 1}, {OnCasting, 0}};
    const ProjectileData plank{.Path = "Projectiles/Bullet",
                               .FlyType = SpellProjectileFlyType::OnDirection,
                               .ColliderType = ProjectileColliderType::Box,
                               .LifeTime = 0.2f,
                               .Speed = 10,
                               .HitTargetTimeLimitation = ProjectileData::noLimit,
                               .BoxSize = {2, 1, 0.2f},
                               .Scale = {1, 1, 1}};
    SpellRig battle;
    battle.Dummy({1.2f, 0, 1.5f}); // grazed by the plank
    const auto bystander = battle.Dummy({-2.2f, 0, 1.5f});

    for (const auto& [moment, hits] : moments) {
        SpellData row = AreaSkill(SpellAoeType::AoeCircle);
        row.AOEApplyType = moment;
        row.ChannelDuration = 0.09f;
        row.CastImmediatelyAfterChannel = row.DashSelfUseOnly = true;
        row.ProjectilePerLaunch = 1;
        row.DashDistance = 1;
        row.DashSpeed = 10;
        battle.hits.all.clear();
        battle.hero->TeleportTo({});
        battle.Learn(row, plank)->Execute(nullptr, battle.ahead);
        battle.Run(1);
        EXPECT_EQ(battle.HitsOn(bystander), hits) << engine::EnumName(moment);
    }
}

TEST(SpellAreas, OfAnElectricMeleeAttackHitTheNearestFirst) {
    SpellRig battle;
    CharacterData brawler = battle.hero->CharData();
    brawler.AttackType = AttackType::Melee;
    battle.hero->LoadCharacterData(brawler);
    battle.Dummy({0, 0, 3});
    const auto nearest = battle.Dummy({1, 0, 0}), next = battle.Dummy({-2, 0, 0});
    SpellData row = AreaSkill(SpellAoeType::AoeCircle);
    row.SpellSlotType = SpellSlotType::NormalAttackSlot;
    const auto attack = battle.Learn(row);
    attack->SetFlag("electro", true);

    CastOnce(battle, *attack);
    ASSERT_EQ(battle.hits.all.size(), 3u);
    EXPECT_EQ(battle.hits.all[0].TargetUnit, nearest);
    EXPECT_EQ(battle.hits.all[1].TargetUnit, next);
}

TEST(SpellBuffs, GoToWhomTheirRowsSayInTheirPhaseAndAfterTheirDelay) {
    SpellRig battle(grants);
    const auto dummy = battle.Dummy({0, 0, 2});
    SpellData row = AreaSkill(SpellAoeType::AoeCircle);
    row.ActionFlags = SpellActionFlag::Buff;
    row.CastBuffIds = {toTarget, 12345678, toBothLater};
    row.ChannelBuffIds = row.HitBuffIds = {toOwner};
    Heard<TakeBuffParameters> requests(EventID::BuffEvent);

    CastOnce(battle, *battle.Learn(row));
    battle.Run(0.4);
    ASSERT_EQ(requests.all.size(), 1u);
    EXPECT_EQ(requests.all[0].Target, dummy);
    battle.Run(0.2);
    ASSERT_EQ(requests.all.size(), 3u);
    EXPECT_EQ(requests.all[1].Target, battle.hero);
    EXPECT_EQ(requests.all[2].Target, dummy);
}

TEST(SpellBuffs, FollowANormalAttackUnlessItMisses) {
    SpellRig battle(grants);
    const auto dummy = battle.Dummy({0, 0, 2});
    SpellData row = AreaSkill(SpellAoeType::AoeCircle);
    row.UseNormalAttackLogic = true;
    row.NormalAttackBuffs = {toTarget};
    const auto attack = battle.Learn(row);
    Heard<TakeBuffParameters> requests(EventID::BuffEvent);

    CastOnce(battle, *attack);
    EXPECT_EQ(requests.all.size(), 1u);

    dummy->Stats().GetBaseStat(BaseStatDefinitions::evade_rate)->ApplyStatModifier({.BaseBonus = 1});
    for (int i = 0; i < 20; ++i) CastOnce(battle, *attack);
    const auto landed = std::ranges::count(battle.hits.all, false, &DamageInfo::IsMissed);
    EXPECT_LT(landed, std::ssize(battle.hits.all));
    EXPECT_EQ(std::ssize(requests.all), landed);
}

TEST(HitStack, CountsEachCastThatHitsOnceAndIsLostByAMissWhenFullOrByARest) {
    SpellRig battle(grants);
    for (const float x : {0.0f, 1.0f}) battle.Dummy({x, 0, 2});
    HitStackData data;
    data.MaxStack = 2;
    data.BuffIds = {toOwner};
    SpellData row = AreaSkill(SpellAoeType::AoeCone);
    row.HitStackData = &data;
    const auto spell = battle.Learn(row);
    Heard<OnHitStackParam> shown(EventID::OnHitStack);
    Heard<TakeBuffParameters> requests(EventID::BuffEvent);

    const struct {
        bool hits;
        int count;
    } casts[]{{true, 1}, {false, 1}, {true, 2}, {true, 3}, {false, 0}, {true, 1}};
    for (const auto& cast : casts) {
        CastOnce(battle, *spell, cast.hits ? battle.ahead : -battle.ahead);
        EXPECT_EQ(spell->HitStack.Count, cast.count);
        EXPECT_EQ(shown.all.back().cur, cast.count);
    }
    EXPECT_EQ(requests.all.size(), 4u);

    battle.Run(4.8);
    EXPECT_EQ(spell->HitStack.Count, 1);
    battle.Run(0.3);
    EXPECT_EQ(spell->HitStack.Count, 0);
}

TEST(HitEffect, BuffsTheFirstVictimsAfterARestAndNeverTheCaster) {
    SpellRig battle(grants);
    const auto dummy = battle.Dummy({0, 0, 2});
    HitEffectData data;
    data.ResetInterval = 1;
    data.BuffIds = {toTarget};
    SpellData row = AreaSkill(SpellAoeType::AoeCircle);
    row.HitEffectData = &data;
    const auto spell = battle.Learn(row);
    Heard<TakeBuffParameters> requests(EventID::BuffEvent);

    for (const double rest : {0.7, 0.7, 0.7, 1.1}) {
        CastOnce(battle, *spell);
        battle.Run(rest);
    }
    ASSERT_EQ(requests.all.size(), 1u);
    EXPECT_EQ(requests.all[0].Target, dummy);
    CastOnce(battle, *spell);
    EXPECT_EQ(requests.all.size(), 2u);
}

TEST(Targets, AreThoseThatTheFilterNames) {
    BattleRig battle;
    const auto add = [&](TeamId team, CharacterType type) {
        const auto unit = battle.Monster(501001, {0, 0, 5});
        CharacterData row = unit->CharData();
        row.CharacterType = type;
        unit->LoadCharacterData(row);
        unit->SetTeam(team);
        return unit.Get();
    };
    const AttackableUnit* hero = battle.Hero().Get();
    const auto* friendly = add(TeamId::TeamA, CharacterType::Champion);
    const auto* rival = add(TeamId::TeamB, CharacterType::Champion);
    const auto* slime = add(TeamId::TeamMonster, CharacterType::NormalMonster);
    const auto* boss = add(TeamId::TeamMonster, CharacterType::BossMonster);
    const auto* merchant = add(TeamId::Neutral, CharacterType::Champion);
    auto* corpse = add(TeamId::TeamMonster, CharacterType::NormalMonster);
    corpse->KillSelf();

    using enum TargetFilter;
    const struct {
        TargetFilter filter;
        const AttackableUnit* target;
        bool isValid;
    } cases[]{
        {AffectSelfOnly, hero, true},
        {AffectSelfOnly, friendly, false},
        {AffectTeammate, friendly, true},
        {AffectTeammate, rival, false},
        {OppositeTeam, rival, true},
        {OppositeTeam, friendly, false},
        {OppositeTeam, slime, false},
        {Enemy, slime, true},
        {Enemy, corpse, false},
        {Enemy | AffectDead, corpse, true},
        {AffectNormalMonster, boss, false},
        {Monster, boss, true},
        {Monster, rival, false},
        {Enemy, merchant, false},
        {Enemy | AffectNeutral, merchant, true},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(SpellHelper::IsValidTarget(hero, c.target, c.filter), c.isValid) << "case " << &c - cases;
    }
    EXPECT_FALSE(SpellHelper::IsValidTarget(nullptr, hero, Enemy));
}

TEST(ShippedSpells, OfTheFirstMonstersHurtAHeroInFrontOfThem) {
    SpellRig battle;
    const auto monster = battle.Dummy({0, 0, 5});
    for (int spell = 5011; spell <= 5016; ++spell) {
        battle.hits.all.clear();
        battle.hero->Stats().SetCurrentPercentHP(1);
        battle.hero->TeleportTo({});
        monster->TeleportTo({0, 0, 1.2f});
        battle.Cast(*monster, spell, -battle.ahead, battle.hero.Get());
        battle.Run(2.5);
        EXPECT_GT(battle.HitsOn(battle.hero), 0) << "spell " << spell;
    }
    EXPECT_EQ(battle.Mistakes(), "");
}
