#pragma once
#include "engine/data/Reflect.h"
#include "game/content/FieldCheck.h"

#include <string>
#include <vector>

namespace game {

class RowReport;

/// What a grant does to a unit that carries the buff already.
enum class BuffStackType { UnStackable, Overwrite, Independent, Stackable };
REFLECT_ENUM(BuffStackType, UnStackable, Overwrite, Independent, Stackable)

/// What makes a buff fire or end. Cookies say more about some of them.
enum class BuffEventType {
    None,
    Immediately, // the grant itself
    BuffEnd,
    DelayTrigger,
    BuffAdded,    // cookies: ids of buffs
    BuffLost,     // the same
    BuffTypeAdd,  // cookie: a `BuffType`
    BuffTypeLost, // cookies: values of `BuffType`
    GotHurt,
    GotCrit,
    Blocked,
    Evaded,
    GotVitalHit,
    Attack, // cookie: a spell; below 0 any
    RangeAttackHit,
    AttackMissed,
    AttackCrit,
    Kill,
    KillCrit,
    KillPlayer,
    KillPlayerCrit,
    TookDmgPercent,
    Tick,
    BuffAddWithStack, // cookies: a buff and the number of its stacks
    CastSkill,
    NewLevel,
    OnCharacterDie,
    MeleeAttackHit,
    NormalAttackTriggerCast,
};
REFLECT_ENUM(BuffEventType, None, Immediately, BuffEnd, DelayTrigger, BuffAdded, BuffLost, BuffTypeAdd, BuffTypeLost,
             GotHurt, GotCrit, Blocked, Evaded, GotVitalHit, Attack, RangeAttackHit, AttackMissed, AttackCrit, Kill,
             KillCrit, KillPlayer, KillPlayerCrit, TookDmgPercent, Tick, BuffAddWithStack, CastSkill, NewLevel,
             OnCharacterDie, MeleeAttackHit, NormalAttackTriggerCast)

/// A change to a unit for a while, good or bad. Lengths of time are milliseconds, other than in spells.
struct BuffData {
    int ID = 0;
    std::string Name;
    int BuffType = 0; // a number that other buffs may wait for
    std::string Icon;
    std::string Description;
    std::string AcquiredTips;
    BuffEventType AddType{};
    int AddCondition = 0;
    BuffEventType TriggerType{}; // what makes it fire its effects; its time runs from then on
    int TriggerTimesMax = 0;
    int TriggerCondition = 0;
    std::vector<int> TriggerCookies;
    BuffEventType EndType{};
    int EndTimesMax = 0;
    int EndCondition = 0;
    std::vector<int> EndCookies;
    int BuffAddPercentage = 0; // chance to take hold
    bool IgnoreInvincible = false;
    std::string VfxMaterial;
    int VfxAdd = 0;
    std::string VfxAddPos;
    int VfxTriggered = 0; // below 1: none
    std::string VfxTriggeredPos;
    int VfxEnd = 0;
    std::string VfxEndPos;
    int VfxEndTime = 0;
    int BuffTime = 0; // 0: until its end event
    int BuffTimeRandom = 0;
    int BuffTickTime = 0; // between two firings; 0: it doesn't tick
    int DelayTime = 0;
    int Cooldown = 0;
    int GroupCooldownId = 0; // buffs of one group on one unit wait for each other; below 0: none
    int GroupCooldownTime = 0;
    int StackGroupId = 0; // buffs of one group on one unit share a limit; below 0: none
    int StackGroupLevelMax = 0;
    BuffStackType StackTypeSameSource{}; // for a grant by the same unit
    int StackLevelMaxSameSource = 0;
    BuffStackType StackTypeDiffSource{}; // by another
    int StackLevelMaxDiffSource = 0;     // of all sources together
    std::vector<int> EffectsID;
    bool IsDebuff = false;

    REFLECT(BuffData, ID, Name, BuffType, Icon, Description, AcquiredTips, AddType, AddCondition, TriggerType,
            TriggerTimesMax, TriggerCondition, TriggerCookies, EndType, EndTimesMax, EndCondition, EndCookies,
            BuffAddPercentage, IgnoreInvincible, VfxMaterial, VfxAdd, VfxAddPos, VfxTriggered, VfxTriggeredPos, VfxEnd,
            VfxEndPos, VfxEndTime, BuffTime, BuffTimeRandom, BuffTickTime, DelayTime, Cooldown, GroupCooldownId,
            GroupCooldownTime, StackGroupId, StackGroupLevelMax, StackTypeSameSource, StackLevelMaxSameSource,
            StackTypeDiffSource, StackLevelMaxDiffSource, EffectsID, IsDebuff)
    static constexpr FieldCheck checks[]{
        {.fields = "AddCondition TriggerCondition EndCondition", .linksTo = "BuffConditionDatas", .min = 0},
        {.fields = "TriggerType BuffAddPercentage", .needed = true},
        {.fields = "BuffAddPercentage", .min = 0, .max = 100},
        {.fields = "VfxTriggered", .linksTo = "VfxDatas", .zeroIsNone = true},
        {.fields = "EffectsID", .linksTo = "BuffEffectDatas", .min = 0},
        {.fields = "Icon", .assetIn = ""},
    };
    void Check(RowReport& report) const;

    /// Seconds that it lasts on a unit whose debuffs are shorter by that share.
    float GetBuffTimeUnderDebuffTime(float decreaseDebuff) const;
};

} // namespace game
