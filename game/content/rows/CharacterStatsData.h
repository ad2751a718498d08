#pragma once
#include "engine/data/Reflect.h"
#include "game/content/FieldCheck.h"

#include <vector>

namespace game {

class RowReport;
class Stat;

/// What a character's stats start from.
struct CharacterStatsData {
    int CharID = 0;
    float MaxHP = 0;
    float Attack = 0;
    float Defend = 0;
    float EvadeRate = 0;
    float CritRate = 0;
    float CritDamageRate = 0;
    float MoveSpeed = 0;
    float AttackSpeed = 0;
    float HpRegen = 0; // in a second
    float ReloadSpeed = 0;
    float MaxBullet = 0;
    float HeroSkillCooldownReduction = 0;
    float WeaponSkillCooldownReduction = 0;
    float HpGain = 0;
    float AttackGain = 0;
    float DefendGain = 0;

    REFLECT(CharacterStatsData, CharID, MaxHP, Attack, Defend, EvadeRate, CritRate, CritDamageRate, MoveSpeed,
            AttackSpeed, HpRegen, ReloadSpeed, MaxBullet, HeroSkillCooldownReduction, WeaponSkillCooldownReduction,
            HpGain, AttackGain, DefendGain)
    static constexpr FieldCheck checks[]{
        {.fields = "CharID", .linksTo = "CharacterDatas", .min = 0},
        {.fields = "AttackSpeed", .needed = true},
        {.fields = "EvadeRate CritRate", .min = 0, .max = 1},
    };
    void Check(RowReport& report) const;

    /// New stats for a unit, one for each of `BaseStatDefinitions`.
    std::vector<Stat> GetBaseStats() const;
    /// The same for `AdditionalStatDefinitions`, which start alike for everybody.
    static std::vector<Stat> GetAdditionalStats();
};

} // namespace game
