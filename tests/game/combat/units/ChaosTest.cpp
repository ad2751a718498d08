#include "engine/core/Random.h"
#include "game/combat/core/buffs/CharacterBuffs.h"
#include "tests/game/combat/units/UnitRig.h"

using namespace game;

namespace {

void ExpectUntouched(const AttackableUnit& unit) {
    const CharacterStatus& status = unit.Status();
    for (const auto* flag : {&status.Stun, &status.IgnoreDamage, &status.IgnoreStun, &status.IgnoreKnockBack,
                             &status.LockMovement, &status.LockRotation}) {
        EXPECT_TRUE(flag->Modifiers().empty());
    }
    EXPECT_TRUE(unit.CharacterBuff()->Buffs.empty() && unit.Equipments().empty());
    EXPECT_TRUE(unit.CanRotate() && !unit.CurrentSpell);
    EXPECT_EQ(Health(unit), 100);
}

} // namespace

// The sanitizers find what is touched after its end.
TEST(Pooling, UnitsMayEndAtAnyMomentOfTheirCastsDashesAndLoads) {
    constexpr const char* bodies[]{"AttackableUnit", "DragonFruitPhase1", "MonsterCactus4Elite", "MonsterPumme",
                                   "PineTreeBoss"};
    constexpr int attacks[]{1, 5011, 5012, 5013, 5014, 5015, 5016};
    TestDash dash(3);
    dash.parameter.DashMetaData = nullptr;
    UnitRig battle;
    auto pick = [](const auto& all) { return all[engine::Random::Range(0, static_cast<int>(std::size(all)))]; };
    auto hero = battle.Hero(UnitRig::plainHero);
    hero->IsUndying = true;
    hero->ManualPoolRelease = true;

    const std::function<void(AttackableUnit&)> deeds[]{
        [&](AttackableUnit& unit) { battle.Cast(unit, pick(attacks), {1, 0, 0}, hero.Get()); },
        [&](AttackableUnit& unit) { battle.Cast(*hero, pick(attacks), {1, 0, 0}, &unit); },
        [&](AttackableUnit& unit) { unit.DashToDirection(dash.parameter, true); },
        [&](AttackableUnit& unit) { battle.Hit(unit, 60, hero.Get()); },
        [&](AttackableUnit& unit) { battle.Buff(unit, 1011); },
        [&](AttackableUnit& unit) { battle.Equip(unit, UnitRig::plainGun, 4); },
        [&](AttackableUnit& unit) { unit.ChangeModel("BuNhin_00"); },
        [&](AttackableUnit& unit) { unit.Appear(unit.Position(), {1, 0, 0, 0}); },
        [&](AttackableUnit& unit) { unit.IgnoreAll(true); },
        [&](AttackableUnit& unit) { unit.KillSelf(); },
        [&](AttackableUnit& unit) { battle.Objects().RemoveObject(&unit, true); },
    };
    BattleRig::Unit units[4];
    for (int turn = 0; turn < 1500; ++turn) {
        auto& unit = units[turn % std::size(units)];
        if (!unit) {
            unit = battle.Dummy({engine::Random::Range(-4.0f, 4.0f), 0, 2}, UnitRig::Row(pick(bodies)));
            ExpectUntouched(*unit);
        }
        pick(deeds)(*unit);
        battle.Frame(0.03);
    }
    EXPECT_EQ(battle.Mistakes(), "");
}
