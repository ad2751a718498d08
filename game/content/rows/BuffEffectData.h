/*
 * Holds one effect of a buff as a table row: a script name, numeric cookies and a list of extra
 * values. The field table checks the script name and the labels of the extra values, while Check
 * looks at cookies, since their rules change with the script.
 */
#pragma once
#include "engine/data/Reflect.h"
#include "game/content/FieldCheck.h"
#include "game/core/AdditionalKeyValue.h"

#include <string>
#include <vector>

namespace game {

// Numbers run on from None = 0, so an entry put in the middle shifts those after it.
enum class BuffEffectType {
    None,
    Damage,
    Heal,
    SummonNpc,
    Reloading,
    ResistBuff,
    ResistBuffType,
    StatAdjust,
    CastSkill,
    Undead,
    Cooldown,
    ModelSwap,
    Knock,
    AddBuff,
    Aura,
    SkillSwap,
    Invisible,
    CastBullet,
    AddNewSpell,
    WeaponAttachment,
    NormalAttackVfxAttachment,
    KnockBack,
    Stun,
    // Both are 22, so code can't tell them apart by value, and a switch can't have a case for
    // each.
    UpgradeSpell = Stun, // stored as the same number
};
REFLECT_ENUM(BuffEffectType, None, Damage, Heal, SummonNpc, Reloading, ResistBuff, ResistBuffType, StatAdjust,
             CastSkill, Undead, Cooldown, ModelSwap, Knock, AddBuff, Aura, SkillSwap, Invisible, CastBullet,
             AddNewSpell, WeaponAttachment, NormalAttackVfxAttachment, KnockBack, Stun, UpgradeSpell)

enum class BuffEffectTimeType { Moment = 1, Continued = 2 };
REFLECT_ENUM(BuffEffectTimeType, Moment, Continued)

class RowReport;

/// One thing that a buff does. `ScriptName` names the class that does it and gives the cookies their meaning; type,
/// time and name only help designers.
struct BuffEffectData {
    int ID = 0;
    BuffEffectType EffectType{};
    // Starts as 0, which is neither Moment nor Continued, as the enum begins at 1.
    BuffEffectTimeType TimeType{};
    std::string note;
    std::string EffectName;
    // Check cuts this to an int where it stands for a row or a stat. A float holds whole numbers
    // exactly up to 16,777,216.
    float Cookie1 = 0;
    float Cookie2 = 0;
    float Cookie3 = 0;
    float Cookie4 = 0;
    float Cookie5 = 0;
    float Cookie6 = 0;
    std::vector<AdditionalKeyValue> AdditionalData;
    std::string ScriptName;

    REFLECT(BuffEffectData, ID, EffectType, TimeType, note, EffectName, Cookie1, Cookie2, Cookie3, Cookie4, Cookie5,
            Cookie6, AdditionalData, ScriptName)
    static constexpr FieldCheck checks[]{
        {.fields = "ScriptName", .needed = true},
        {.fields = "ScriptName", .script = ScriptKind::BuffEffect, .labelsIn = "AdditionalData"},
    };
    void Check(RowReport& report) const;
};

} // namespace game
