#pragma once
#include "game/combat/core/GameplayHelper.h"
#include "game/combat/core/buffs/CharacterBuffs.h"
#include "game/combat/core/equipment/Equipment.h"
#include "game/combat/core/spells/Spell.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/BuffEffectData.h"
#include "game/content/rows/CharacterStatsData.h"
#include "game/core/events/APIEventManager.h"
#include "tests/game/combat/BattleRig.h"

#include <deque>
#include <gtest/gtest.h>

/// A fixture for tests that write their own buffs and try them on units with round numbers.
///
///     int rage = Define({.BuffTime = 3000}, {{.Cookie1 = 2, .Cookie2 = 10, .ScriptName = "StatAdjustBuff"}});
///     Grant(rage, nullptr, Dummy());
class BuffRig : public BattleRig, public engine::Watched, public testing::Test {
public:
    using BattleRig::Run;

    BuffRig();
    ~BuffRig() override;

    /// Adds a buff row and its effects, and returns its id. Left at their zeros, the trigger is `Immediately`, the
    /// chance 100 and the groups none.
    int Define(game::BuffData row, std::vector<game::BuffEffectData> effects = {});
    static void Grant(int buffId, game::AttackableUnit* from, game::AttackableUnit& target);

    /// A monster that stands still, with 10000 hit points, 100 attack and no defence.
    game::AttackableUnit& Dummy(glm::vec3 position = {2, 0, 2});
    /// At (2, 0, 2), with fists or a plain gun that never hit critically.
    game::AttackableUnit& Hero(game::AttackType type = game::AttackType::Melee);
    /// One normal attack along +z, and time for it to land.
    void Attack(game::AttackableUnit& hero);
    /// Back to the pool at once.
    void Remove(game::AttackableUnit& unit);
    void RemoveAll();

    /// The projectiles of that row, the oldest first.
    std::vector<game::SpellProjectile*> Flying(int projectileId) const;
    std::vector<float> DamageTo(const game::AttackableUnit& unit) const;
    std::vector<game::DamageInfo> hits;

private:
    void OnHit(const game::DamageInfo& hit) { hits.push_back(hit); }

    std::deque<game::BuffData> buffRows;
    std::deque<game::BuffEffectData> effectRows;
    game::Weapon weapon;
    int nextId = 9000000;
};
