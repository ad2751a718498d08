#pragma once
#include "engine/data/Reflect.h"

#include <cstdint>

namespace game {

// The ids of all stats; both enumerations share one range.

enum class BaseStatDefinitions : std::int32_t {
    hp = 1,
    atk,
    def,
    evade_rate,
    crit_rate,
    move_spd,
    attack_spd,
    hp_gen,
    reload_spd,
    max_bullet,
    hero_skill_cd_rate,
    crit_dmg_rate,
    weapon_skill_cd_rate,
};
REFLECT_ENUM(BaseStatDefinitions, hp, atk, def, evade_rate, crit_rate, move_spd, attack_spd, hp_gen, reload_spd,
             max_bullet, hero_skill_cd_rate, crit_dmg_rate, weapon_skill_cd_rate)

/// Stats that no row gives a character; spells, buffs and equipment raise them.
enum class AdditionalStatDefinitions : std::int32_t {
    max_hp_percent_regen = 1001,
    life_steal,
    healing_modify,
    weapon_ammo_bonus,
    hp_virtual,
    bullet_speed,
    bullet_lifetime,
    decrease_debuff_time,
};
REFLECT_ENUM(AdditionalStatDefinitions, max_hp_percent_regen, life_steal, healing_modify, weapon_ammo_bonus, hp_virtual,
             bullet_speed, bullet_lifetime, decrease_debuff_time)

} // namespace game
