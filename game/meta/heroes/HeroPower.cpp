/*
 * Adds up health, defence and average damage, each weighed in health, into one rounded number.
 */
#include "game/meta/heroes/HeroPower.h"

#include "game/content/BaseStatDefinitions.h"
#include "game/content/Stat.h"
#include "game/content/rows/StatDefinition.h"

#include <algorithm>
#include <cmath>

namespace game {

// In health, of which heroes begin with ten times as much as they have attack.
static constexpr float worthOfDamage = 10;
static constexpr float worthOfDefence = 10;

int HeroPower(std::span<const Stat> stats) {
    // A stat that the hero lacks counts as 0.
    auto totalOf = [stats](BaseStatDefinitions id) {
        auto idOf = [](const Stat& stat) { return stat.StatData().ID; };
        auto found = std::ranges::find(stats, static_cast<int>(id), idOf);
        return found == stats.end() ? 0 : found->Total();
    };
    using enum BaseStatDefinitions;
    // The average gain from critical hits: a rate of 0.2 and a damage rate of 1.5 give 1 + 0.2 *
    // 0.5 = 1.1.
    const float luck = 1 + totalOf(crit_rate) * (totalOf(crit_dmg_rate) - 1);
    const float damage = totalOf(atk) * totalOf(attack_spd) * luck;
    // Health 100, defence 5 and damage 10 give 100 + 50 + 100 = 250.
    return static_cast<int>(std::lround(totalOf(hp) + worthOfDefence * totalOf(def) + worthOfDamage * damage));
}

} // namespace game
