/*
 * Gives the hero skill tests a rig and shorthands that read a hero's skill, record, damage and
 * speed from the hero itself, so that expectations follow the loaded records. A test casts, waits
 * with UntilState and calls MakeReady before it casts the same skill again. TearDown then fails
 * the test if the rig has noted mistakes.
 */
#pragma once
#include "game/arena/abilities/framework/ActiveSpell.h"
#include "tests/game/arena/abilities/AttackRig.h"

/// For tests of the heroes' skills with the rows that ship.
class HeroSkillTest : public testing::Test {
protected:
    static constexpr glm::vec3 ahead = AttackRig::ahead;

    template <class Skill = arena::AArenaSpell>
    static Skill& SkillOf(const arena::ArenaHero& hero, int slot) {
        // The cast to a reference throws when the slot holds another class.
        return dynamic_cast<Skill&>(*hero.GetActiveSpellByIndex(slot));
    }
    template <class Record>
    static const Record& RecordOf(const arena::ArenaHero& hero, int slot) {
        return dynamic_cast<const Record&>(*SkillOf(hero, slot).SpellData());
    }
    static float DamageOf(const arena::ArenaHero& hero, int slot) {
        // The scale is a percentage: 150 on an attack of 200 gives 300.
        return hero.GetAttackDamage() * SkillOf(hero, slot).SpellData()->damageScale / 100;
    }
    static float SpeedOf(const arena::ArenaHero& hero) {
        return hero.Stats().GetStatTotal(arena::CharacterStatType::MoveSpeed);
    }

    int UntilState(const arena::AArenaSpell& skill, int state) {
        const int time = rig.Until([&] { return skill.CurrentState() == state; });
        EXPECT_EQ(skill.CurrentState(), state);
        return time;
    }
    void MakeReady(arena::AArenaSpell& skill) {
        skill.SetCooldown(0, true);
        rig.Frame();
    }
    int Count(std::string_view id) const { return static_cast<int>(std::ranges::count(rig.shown, id)); }
    void TearDown() override { EXPECT_EQ(rig.Mistakes(), ""); }

    AttackRig rig;
};
