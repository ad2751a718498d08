#pragma once
#include "game/content/FieldCheck.h"
#include "game/content/rows/ObjectData.h"
#include "game/core/Flags.h"

#include <string>
#include <vector>

namespace game {

enum class SpellProjectileFlyType {
    Custom = 1,
    OnDirection = 2,
    ToDestination = 4,
    FollowTarget = 8,
    ByPath = 16,
    Static = 32,
    FollowIfFoundTarget = 64,
    ThroughObstacle = 128,
};
REFLECT_ENUM(SpellProjectileFlyType, Custom, OnDirection, ToDestination, FollowTarget, ByPath, Static,
             FollowIfFoundTarget, ThroughObstacle)
template <>
inline constexpr bool isFlags<SpellProjectileFlyType> = true;

enum class ProjectileColliderType { None, Box, Sphere };
REFLECT_ENUM(ProjectileColliderType, None, Box, Sphere)

class RowReport;

/// One kind of projectile that spells launch.
struct ProjectileData : ObjectData {
    static constexpr float livesForever = -1; // as a life time
    static constexpr int noLimit = -1;

    int ProjectileID = 0;
    std::string Path; // of its model
    std::string Name;
    std::string ProjectileScript; // moves it; without one it flies as FlyType says
    SpellProjectileFlyType FlyType{};
    ProjectileColliderType ColliderType{};
    float LifeTime = 0; // seconds
    float Speed = 0;
    float TurnRate = 0;
    float DelayDeadTime = 0; // seconds that its object stays after the end
    bool AllowHitSameTarget = false;
    bool CanPierceWall = false;
    bool CanBounce = false;
    bool FaceToFlyDirection = false;
    int HitTargetTimeLimitation = 0; // it ends with this hit
    int ThroughWallTimeLimitation = 0;
    int BounceTimeLimitation = 0;
    float SphereRadius = 0;
    std::vector<float> BoxSize;
    std::vector<float> PositionOffset; // x, y, z; missing ones are 0
    std::vector<float> Scale;

    REFLECT_DERIVED(ProjectileData, ObjectData, ProjectileID, Path, Name, ProjectileScript, FlyType, ColliderType,
                    LifeTime, Speed, TurnRate, DelayDeadTime, AllowHitSameTarget, CanPierceWall, CanBounce,
                    FaceToFlyDirection, HitTargetTimeLimitation, ThroughWallTimeLimitation, BounceTimeLimitation,
                    SphereRadius, BoxSize, PositionOffset, Scale)
    static constexpr FieldCheck checks[]{
        {.fields = "Path LifeTime HitTargetTimeLimitation Scale", .needed = true},
        {.fields = "SphereRadius", .min = 0},
        {.fields = "ProjectileScript", .script = ScriptKind::Projectile},
        {.fields = "Path", .assetIn = ""},
    };

    void Check(RowReport& report) const;

    const std::string& GetModelName() const { return Path; }
    /// Text tables name models by the last part of their path.
    void OnReadFromCsv() { Path = "Graphics/Projectiles/" + Path; }
};

} // namespace game
