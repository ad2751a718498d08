#pragma once
#include "game/content/rows/ProjectileData.h"

#include <vector>

namespace game {

/// Asks for one projectile. The three numbers are the row's with the owner's bonuses.
struct CreateProjectileData {
    ProjectileData Data;
    float LifeTime = 0; // seconds
    float Speed = 0;
    float TurnRate = 0;
};

/// The shape with which a projectile hits.
struct ProjectileColliderData {
    ProjectileColliderType ColliderType{};
    float SphereRadius = 0;
    std::vector<float> BoxSize;      // x, y, z
    std::vector<float> CenterOffset; // x, y, z
};

inline ProjectileColliderData GetProjectileColliderData(const ProjectileData& row) {
    return {row.ColliderType, row.SphereRadius, row.BoxSize, row.PositionOffset};
}

} // namespace game
