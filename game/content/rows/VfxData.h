#pragma once
#include "game/content/FieldCheck.h"
#include "game/content/rows/ObjectData.h"
#include "game/core/AdditionalKeyValue.h"

#include <string>
#include <vector>

namespace game {

enum class VfxAttachType { None, AttachToBone, FollowObject };
REFLECT_ENUM(VfxAttachType, None, AttachToBone, FollowObject)

enum class VfxAttachTarget { None, AttachOnCaster, AttachOnTarget, AttachOnProjectile };
REFLECT_ENUM(VfxAttachTarget, None, AttachOnCaster, AttachOnTarget, AttachOnProjectile)

enum class VfxRotationAttachType { None, FaceToActor, UseActorFaceDirection, IgnoreRotation };
REFLECT_ENUM(VfxRotationAttachType, None, FaceToActor, UseActorFaceDirection, IgnoreRotation)

/// One visual effect of the battle, and how it hangs on what it is shown for.
struct VfxData : ObjectData {
    int VfxID = 0;
    int VariantID = 0;
    std::string Name;
    std::string Path;       // of its model
    std::string PluginName; // a class that adds behaviour
    VfxAttachType AttachType{};
    VfxAttachTarget AttachTarget{};
    std::string AttachBoneName; // empty: the object itself
    float LifeTime = 0;         // seconds; 0: until it is removed
    float FollowSpeed = 0;
    float OffsetX = 0;
    float OffsetY = 0;
    float OffsetZ = 0;
    float RotationX = 0; // degrees
    float RotationY = 0;
    float RotationZ = 0;
    float ScaleX = 1;
    float ScaleY = 1;
    float ScaleZ = 1;
    bool IgnoreAttachModelScale = false;
    bool StopVisualizeWhenAttachObjectRemove = false;
    VfxRotationAttachType RotationAttachType{};
    float DelayDeadTime = 0;                         // seconds that its object stays after the end
    std::vector<AdditionalKeyValue> AdditionalDatas; // for the plugin

    REFLECT_DERIVED(VfxData, ObjectData, VfxID, VariantID, Name, Path, PluginName, AttachType, AttachTarget,
                    AttachBoneName, LifeTime, FollowSpeed, OffsetX, OffsetY, OffsetZ, RotationX, RotationY, RotationZ,
                    ScaleX, ScaleY, ScaleZ, IgnoreAttachModelScale, StopVisualizeWhenAttachObjectRemove,
                    RotationAttachType, DelayDeadTime, AdditionalDatas)
    static constexpr FieldCheck checks[]{
        {.fields = "Path ScaleX ScaleY ScaleZ", .needed = true},
        {.fields = "AttachTarget", .needed = true, .when = "AttachType"},
        {.fields = "PluginName", .script = ScriptKind::VfxPlugin, .labelsIn = "AdditionalDatas"},
        {.fields = "Path", .assetIn = ""},
    };

    const std::string& GetModelName() const { return Path; }
    bool HasBoneName() const { return !AttachBoneName.empty(); }
    /// Text tables name models by the last part of their path.
    void OnReadFromCsv() { Path = "Vfx/" + Path; }
};

} // namespace game
