#pragma once
#include "game/combat/scripts/passives/BaseElementalSkill.h"
#include "game/content/Scripts.h"

// The four balls. Each has three levels; `TakeUpgrade` gets five numbers, which overwrite those of earlier upgrades.

namespace game {

class ElectroSpellScript;

/// Its shots leave a burning patch where they land.
class FireBall : public BaseElementalSkill {
public:
    static constexpr ScriptLabel labels[]{
        {"ball_obs_lv_1", "ProjectileDatas"},       "detect_angle",
        {"aoe_projectile_lv_1", "ProjectileDatas"}, {"aoe_projectile_lv_3", "ProjectileDatas"},
        {"ball_obs_lv_2", "ProjectileDatas"},       {"ball_obs_lv_3", "ProjectileDatas"}};

    /// More radius, more damage, the burn's row of `SpellBuffAddDatas`, the level.
    void TakeUpgrade(std::span<const float> values) override;
    float GetSpellAoeCircleRadius() const override;
    float GetSpellTotalDamage() const override;
    void OnSpellProjectileTriggerHitStay(CollisionDetector& detector, SpellProjectile& projectile) override;
    void OnSpellProjectileReachedDestination(bool isInterrupted, SpellProjectile& projectile) override;

private:
    void LoadAdditionalData(const game::SpellData& row) override;
    void InitializeListVfx(const game::SpellData& row) override;
    void DetectAndShootEnemy() override { ShootNearestEnemy(); }
    void ProjectileHitObstacle(IObstacle& obstacle, SpellProjectile& projectile) override;
    void ProjectileCollideObstacle(IObstacle& obstacle, const engine::Contact& contact,
                                   SpellProjectile& projectile) override;
    bool CheckIsAoeProjectile(const SpellProjectile& projectile) const;
    engine::Task<> LeavePatch(glm::vec3 position);

    const ProjectileData* aoeBlobDataLevel1 = nullptr; // the patch, also at level 2
    const ProjectileData* aoeBlobDataLevel3 = nullptr;
    float bonusAoeRadius = 0;
    float bonusFlatDamage = 0;
};

/// A ball whose shots and their hit effects change with its level.
class ShotUpgradingBall : public BaseElementalSkill {
public:
    static constexpr ScriptLabel labels[]{
        {"ball_obs_lv_1", "ProjectileDatas"},       "detect_angle",
        {"ball_obs_lv_2", "ProjectileDatas"},       {"ball_obs_lv_3", "ProjectileDatas"},
        {"projectile_hit_vfx_id_lv_2", "VfxDatas"}, {"projectile_hit_vfx_id_lv_3", "VfxDatas"},
        {"projectile_lv_2", "ProjectileDatas"},     {"projectile_lv_3", "ProjectileDatas"}};

protected:
    void LoadAdditionalData(const game::SpellData& row) override;
    /// A level whose row is missing has no shots.
    void UpgradeProjectile();
    /// Replaces the hit effects of the row and of the level before; those that buffs added stay.
    void UpgradeVfx();

    LevelIds upgradedHitVfxs;
    LevelIds upgradedShots;
};

/// Its hit buff slows.
class IceBall : public ShotUpgradingBall {
public:
    /// The slow's row of `SpellBuffAddDatas`, seconds added to the cooldown, more damage, the level.
    void TakeUpgrade(std::span<const float> values) override;
    float GetSpellTotalDamage() const override;
    float GetCoolDown() const override;

private:
    void DetectAndShootEnemy() override { ShootNearestEnemy(); }

    float flatBonusDamage = 0;
    float flatCooldownReduced = 0; // negative shortens it
};

/// Fires a ring of shots, the first along the world's z axis.
class PoisonBall : public ShotUpgradingBall {
public:
    /// More shots, the level, the poison's row of `SpellBuffAddDatas` or -1.
    void TakeUpgrade(std::span<const float> values) override;
    engine::Task<> LaunchProjectiles() override;
    using ShotUpgradingBall::CreateProjectileAsync;
    ProjectileTask CreateProjectileAsync(ProjectileData row, float yaw, int ricochets) override;

private:
    void DetectAndShootEnemy() override { Execute(nullptr, glm::vec3(0)); }
    int GetProjectilesPerLaunch() const override { return SpellData.ProjectilePerLaunch + bonusProjectilePerLaunch; }

    int bonusProjectilePerLaunch = 0;
};

/// Its shots leave from the owner, and lightning jumps on from whoever they hit.
class ShockBall : public ShotUpgradingBall {
public:
    static constexpr ScriptLabel labels[]{{"ball_obs_lv_1", "ProjectileDatas"},
                                          "detect_angle",
                                          "electro_damage_percent",
                                          "electro_damage_flat",
                                          "electro_shock_target_count",
                                          "electro_shock_range",
                                          "electro_delay",
                                          {"electro_shock_vfx_id", "VfxDatas"},
                                          {"electro_connect_vfx_id", "VfxDatas"},
                                          {"ball_obs_lv_2", "ProjectileDatas"},
                                          {"ball_obs_lv_3", "ProjectileDatas"},
                                          {"projectile_lv_2", "ProjectileDatas"},
                                          {"projectile_lv_3", "ProjectileDatas"},
                                          {"projectile_hit_vfx_id_lv_2", "VfxDatas"},
                                          {"projectile_hit_vfx_id_lv_3", "VfxDatas"}};

    void Active() override;
    void Disable() override;
    /// The level, and then for level 2: more shots, seconds between them. For level 3: more damage, flat and as a
    /// fraction, then the same two for the lightning.
    void TakeUpgrade(std::span<const float> values) override;
    float GetSpellTotalDamage() const override;
    using ShotUpgradingBall::CreateProjectileAsync;
    ProjectileTask CreateProjectileAsync(ProjectileData row, float recoil, int ricochets) override;

private:
    void LoadAdditionalData(const game::SpellData& row) override;
    int GetProjectilesPerLaunch() const override { return SpellData.ProjectilePerLaunch + projectilePerLaunchBonus; }
    float GetLaunchProjectileDelayEmission() const override;
    /// The rest of a salvo goes to the next enemy.
    void OnCharacterDie(const CharacterDieParameters& death);

    std::shared_ptr<ElectroSpellScript> electroScript; // attached while the spell is enabled
    float electroDamagePercent = 0;                    // a fraction
    float electroDamageFlat = 0;
    int projectilePerLaunchBonus = 0;
    std::optional<float> overrideProjectileDelayEmission;
    float flatBonusDamage = 0;
    float percentBonusDamage = 0; // a fraction
};

} // namespace game
