#pragma once
#include "engine/assets/Reference.h"
#include "engine/data/Vectors.h"
#include "game/content/FieldCheck.h"
#include "game/content/TargetFilter.h"
#include "game/content/rows/HitEffectData.h"
#include "game/content/rows/HitStackData.h"
#include "game/content/rows/SpellRangeIndicator.h"
#include "game/content/rows/SpellTypes.h"
#include "game/core/AdditionalKeyValue.h"

#include <string>
#include <vector>

namespace game {

class RowReport;

/// One spell of a hero, monster or weapon. Lengths of time are seconds, angles degrees. Fields called "...SfxID" name
/// rows of `SfxPlayDatas`, "...VfxIDs" rows of `VfxDatas` and lists of buffs rows of `SpellBuffAddDatas`.
struct SpellData {
    int SpellID = 0;
    game::SpellType SpellType{};
    bool IsEquipmentSpell = false;
    std::string Name;
    std::string Description;
    std::string Icon;
    std::string note; // for designers

    float Cooldown = 0;
    bool CanReduceCooldown = false; // by the stats of its owner
    float SpellCost = 0;
    game::SpellSlotType SpellSlotType{};
    bool UseNormalAttackLogic = false; // it is the unit's normal attack: critical hits, ammunition by its stats
    bool UseAttackCastPoint = false;   // its cast is as fast as its owner attacks
    bool CanExecuteWhenStunned = false;

    // Who and where
    float CastRange = 0;
    TargetFilter TargetFilterFlags{};
    CastingType CastingTypeFlags{};
    bool UseFaceDirectionDefault = false; // a cast without target or direction goes ahead
    bool AutoFindTarget = false;          // the nearest one in range
    bool UseRaycastFindTarget = false;    // and in sight

    // Aiming
    std::string SpellIndicatorPath;                        // of the mark that the player aims with
    bool IsSupportHoldingLogic = false;                    // cast on press, aimed anew while held
    bool NonTargetingIndicate = false;                     // no mark while aiming
    bool IsIndicatorRotate = false;                        // warnings turn with the caster
    std::vector<SpellRangeIndicator> RangeIndicatorConfig; // warnings on the ground, in the order of their start

    // What it does
    SpellActionFlag ActionFlags{};
    game::ApplyEffectType ApplyEffectType{};
    std::string SpellActionData;
    std::string CustomSpellAction;
    std::string OverrideLogicScript; // the class that casts it; without one it works as these fields say
    std::vector<AdditionalKeyValue> AdditionalDatas; // for that class
    float SpellPhysicDamageBonus = 0;
    float SpellBasePhysicDamageMultiply = 0; // share of its owner's attack
    float SpellMagicDamageBonus = 0;
    float SpellBaseMagicDamageMultiply = 0;
    bool AlwaysCrit = false;
    bool AlwaysHit = false;
    std::vector<int> NormalAttackBuffs; // for whoever its normal attack damages
    std::vector<int> CastBuffIds;
    std::vector<int> ChannelBuffIds;
    std::vector<int> HitBuffIds;
    std::vector<int> HitVfxIDs;
    int HitSfxID = 0;
    engine::Ref<game::HitStackData> HitStackData;
    engine::Ref<game::HitEffectData> HitEffectData;

    // Channelling, before the cast
    float ChannelDuration = 0; // 0: the cast begins at once
    float MinChannelTime = 0;  // from then on a second press ends it
    std::string ChannelAnimation;
    float ChannelAnimationSpeed = 0;
    bool ChannelLockRotation = false;
    bool ChannelCancelMovement = false;
    bool CastImmediatelyAfterChannel = false;
    bool CastAfterChannel = false; // on another press
    bool CantCancelWhileChanneling = false;
    std::vector<int> ChannelingVfxIDs;
    int ChannelSfxID = 0;

    // The cast
    std::string CastAnimation;
    float CastAnimationSpeed = 0;
    std::string FinishCastAnimation;
    float FinishCastAnimationSpeed = 0;
    float AnimationCastPoint = 0;       // when it takes effect
    float AnimationCastCancelPoint = 0; // when it ends
    bool CastLockRotation = false;
    bool CastCancelMovement = false;
    bool ForceFaceToDirect = false;
    float AfterCastSoftLockRotationTime = 0;
    bool CantCancelWhileCasting = false;
    std::vector<int> CastingVfxIDs;
    int CastSfxID = 0;

    // Its area
    SpellAOEApplyType AOEApplyType{};
    SpellAoeType AoeType{};
    float AoeCircleRadius = 0; // also the length of a cone
    float AoeConeAngle = 0;
    glm::vec3 AoeOffset{};    // left, up, ahead
    glm::vec3 AoeRectSizes{}; // across, up, ahead
    std::vector<int> AoeVfxIDs;
    int AoeSfxID = 0;

    // Projectiles
    int ProjectilePerLaunch = 0; // 0: none
    int ProjectileDataID = 0;
    float DelayPerEmission = 0;
    float RecoilPerProjectileLaunch = 0; // degrees between two of one launch
    bool UseRandomRecoil = false;
    std::vector<float> ProjectileStartPositionOffset; // left, up, ahead; missing ones are 0
    float OffsetByCastDirect = 0;
    std::vector<int> LaunchProjectileVfxIDs;
    std::vector<int> ProjectileHitVfxIDs;
    int LaunchProjectileSfxID = 0;
    int ProjectileHitSfxID = 0;

    // The dash at the cast point
    float DashDistance = 0; // 0: none
    float DashSpeed = 0;
    bool UseCalculatedDashDistance = true; // obstacles end it
    bool DashColliding = false;
    int DashLayer = 0;
    int MaxDashHitCount = 0; // below 0: no limit
    bool AllowDashHitSameTarget = false;
    bool DashSelfUseOnly = false; // the caster dashes, not the target
    bool DashVulnerable = false;  // true: whoever dashes takes no damage
    bool CantCancelWhileDashing = false;
    std::string DashAnimation;
    std::vector<int> DashVfxIDs;
    int DashSfxID = 0;

    // Ammunition
    int MaxAmmoCount = 0; // 0: it needs none
    int AmmoConsumePerCast = 0;
    int AmmoPerReload = 0;
    float ReloadTimePerAmmo = 0; // of one step, whatever it restores
    float AutoReloadTime = 0;    // after the last shot; 0: never by itself
    bool ForceFullReload = false;
    std::string ReloadAnimation;
    std::vector<int> ReloadVfxIDs;
    int ReloadSfxID = 0;

    REFLECT(SpellData, SpellID, SpellType, IsEquipmentSpell, Name, Description, Icon, note, Cooldown, CanReduceCooldown,
            SpellCost, SpellSlotType, UseNormalAttackLogic, UseAttackCastPoint, CanExecuteWhenStunned, CastRange,
            TargetFilterFlags, CastingTypeFlags, UseFaceDirectionDefault, AutoFindTarget, UseRaycastFindTarget,
            SpellIndicatorPath, IsSupportHoldingLogic, NonTargetingIndicate, IsIndicatorRotate, RangeIndicatorConfig,
            ActionFlags, ApplyEffectType, SpellActionData, CustomSpellAction, OverrideLogicScript, AdditionalDatas,
            SpellPhysicDamageBonus, SpellBasePhysicDamageMultiply, SpellMagicDamageBonus, SpellBaseMagicDamageMultiply,
            AlwaysCrit, AlwaysHit, NormalAttackBuffs, CastBuffIds, ChannelBuffIds, HitBuffIds, HitVfxIDs, HitSfxID,
            HitStackData, HitEffectData, ChannelDuration, MinChannelTime, ChannelAnimation, ChannelAnimationSpeed,
            ChannelLockRotation, ChannelCancelMovement, CastImmediatelyAfterChannel, CastAfterChannel,
            CantCancelWhileChanneling, ChannelingVfxIDs, ChannelSfxID, CastAnimation, CastAnimationSpeed,
            FinishCastAnimation, FinishCastAnimationSpeed, AnimationCastPoint, AnimationCastCancelPoint,
            CastLockRotation, CastCancelMovement, ForceFaceToDirect, AfterCastSoftLockRotationTime,
            CantCancelWhileCasting, CastingVfxIDs, CastSfxID, AOEApplyType, AoeType, AoeCircleRadius, AoeConeAngle,
            AoeOffset, AoeRectSizes, AoeVfxIDs, AoeSfxID, ProjectilePerLaunch, ProjectileDataID, DelayPerEmission,
            RecoilPerProjectileLaunch, UseRandomRecoil, ProjectileStartPositionOffset, OffsetByCastDirect,
            LaunchProjectileVfxIDs, ProjectileHitVfxIDs, LaunchProjectileSfxID, ProjectileHitSfxID, DashDistance,
            DashSpeed, UseCalculatedDashDistance, DashColliding, DashLayer, MaxDashHitCount, AllowDashHitSameTarget,
            DashSelfUseOnly, DashVulnerable, CantCancelWhileDashing, DashAnimation, DashVfxIDs, DashSfxID, MaxAmmoCount,
            AmmoConsumePerCast, AmmoPerReload, ReloadTimePerAmmo, AutoReloadTime, ForceFullReload, ReloadAnimation,
            ReloadVfxIDs, ReloadSfxID)
    static constexpr FieldCheck checks[]{
        {.fields = "SpellType", .needed = true},
        {.fields = "HitVfxIDs ChannelingVfxIDs CastingVfxIDs AoeVfxIDs LaunchProjectileVfxIDs ProjectileHitVfxIDs "
                   "DashVfxIDs ReloadVfxIDs",
         .linksTo = "VfxDatas"},
        {.fields = "NormalAttackBuffs CastBuffIds ChannelBuffIds HitBuffIds", .linksTo = "SpellBuffAddDatas"},
        {.fields = "TargetFilterFlags", .needed = true, .when = "ActionFlags"},
        {.fields = "OverrideLogicScript", .script = ScriptKind::Spell, .labelsIn = "AdditionalDatas"},
        {.fields = "RangeIndicatorConfig.Duration", .needed = true},

        // A sound that is forgotten would be number 0.
        {.fields = "HitSfxID", .linksTo = "SfxPlayDatas", .when = "ActionFlags"},
        {.fields = "CastSfxID", .linksTo = "SfxPlayDatas", .when = "CastingTypeFlags"},
        {.fields = "ChannelSfxID", .linksTo = "SfxPlayDatas", .when = "ChannelDuration"},
        {.fields = "AoeSfxID", .linksTo = "SfxPlayDatas", .when = "AOEApplyType"},
        {.fields = "LaunchProjectileSfxID ProjectileHitSfxID",
         .linksTo = "SfxPlayDatas",
         .when = "ProjectilePerLaunch"},
        {.fields = "DashSfxID", .linksTo = "SfxPlayDatas", .when = "DashDistance"},
        {.fields = "ReloadSfxID", .linksTo = "SfxPlayDatas", .when = "MaxAmmoCount"},

        {.fields = "CastAnimationSpeed", .needed = true, .when = "CastAnimation"},
        {.fields = "FinishCastAnimationSpeed", .needed = true, .when = "FinishCastAnimation"},
        {.fields = "ChannelAnimationSpeed", .needed = true, .when = "ChannelAnimation"},
        {.fields = "ProjectileDataID", .linksTo = "ProjectileDatas", .when = "ProjectilePerLaunch"},
        {.fields = "ProjectileDataID", .linksTo = "ProjectileDatas", .zeroIsNone = true}, // scripts launch it, too
        {.fields = "DashSpeed", .needed = true, .when = "DashDistance"},
        {.fields = "DashLayer", .min = 0, .max = 31},
        {.fields = "AmmoConsumePerCast AmmoPerReload ReloadTimePerAmmo", .needed = true, .when = "MaxAmmoCount"},
        {.fields = "Icon", .assetIn = ""},
    };
    void Check(RowReport& report) const;

    bool HasChannelPhase() const { return ChannelDuration > 0; }
    bool HasDashPhase() const { return DashDistance > 0; }
    bool HasSpellProjectile() const { return ProjectilePerLaunch != 0; }
    bool HasAutoReload() const { return AutoReloadTime > 0 && MaxAmmoCount > 0; }

    static constexpr int noSfx = -1;
    bool HasHitSfx() const { return HitSfxID != noSfx; }
    bool HasCastingSfx() const { return CastSfxID != noSfx; }
    bool HasChannelingSfx() const { return ChannelSfxID != noSfx; }
    bool HasAoeSfx() const { return AoeSfxID != noSfx; }
    bool HasDashSfx() const { return DashSfxID != noSfx; }
    bool HasProjectileHitSfx() const { return ProjectileHitSfxID != noSfx; }
    bool HasReloadSfx() const { return ReloadSfxID != noSfx; }
    bool HasLaunchSfxId() const { return LaunchProjectileSfxID != noSfx; }
};

} // namespace game
