#include "game/combat/scripts/passives/ElementalBalls.h"

#include "engine/core/Loop.h"
#include "engine/core/Maths.h"
#include "engine/data/Numbers.h"
#include "game/combat/core/projectiles/SpellProjectile.h"
#include "game/combat/core/records/CastInfo.h"
#include "game/combat/core/records/DamageInfo.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/combat/scripts/effects/ChainLightning.h"
#include "game/content/ContentManager.h"
#include "game/content/LabelledValues.h"
#include "game/core/GameHelper.h"
#include "game/core/MathHelper.h"
#include "game/core/events/APIEventManager.h"

namespace game {

// ---- Fire

void FireBall::LoadAdditionalData(const game::SpellData& row) {
    BaseElementalSkill::LoadAdditionalData(row);
    const LabelledValues values(row.AdditionalDatas);
    aoeBlobDataLevel1 = ContentManager::Instance()->GetProjectileData(values.Whole("aoe_projectile_lv_1"));
    aoeBlobDataLevel3 = ContentManager::Instance()->GetProjectileData(values.Whole("aoe_projectile_lv_3"));
}

void FireBall::InitializeListVfx(const game::SpellData& row) {
    BaseElementalSkill::InitializeListVfx(row);
    if (AoeVfxIds.size() > 1) AoeVfxIds.resize(1); // the row lists one for each level
}

void FireBall::TakeUpgrade(std::span<const float> values) {
    bonusAoeRadius = values[0];
    bonusFlatDamage = values[1];
    SwapHitBuff(engine::RoundToInt(values[2]));
    upgradeLevel = engine::RoundToInt(values[3]);
    if (upgradeLevel >= 1 && upgradeLevel <= std::ssize(SpellData.AoeVfxIDs)) {
        AoeVfxIds = {SpellData.AoeVfxIDs[static_cast<std::size_t>(upgradeLevel - 1)]};
    }
    ballData ? UpLevelBall(upgradeLevel) : RemoveBall(false);
}

float FireBall::GetSpellAoeCircleRadius() const {
    return BaseElementalSkill::GetSpellAoeCircleRadius() + bonusAoeRadius;
}

float FireBall::GetSpellTotalDamage() const {
    return BaseElementalSkill::GetSpellTotalDamage() + bonusFlatDamage;
}

bool FireBall::CheckIsAoeProjectile(const SpellProjectile& projectile) const {
    const auto isOf = [&](const ProjectileData* row) {
        return row && row->ProjectileID == projectile.Data.ProjectileID;
    };
    return isOf(aoeBlobDataLevel1) || isOf(aoeBlobDataLevel3);
}

void FireBall::OnSpellProjectileReachedDestination(bool isInterrupted, SpellProjectile& projectile) {
    if (CheckIsAoeProjectile(projectile)) return RemoveProjectile(projectile);
    if (projectile.Data.ProjectileID != SpellData.ProjectileDataID) return;

    const glm::vec3 landing(projectile.Position().x, 0, projectile.Position().z);
    BaseElementalSkill::OnSpellProjectileReachedDestination(isInterrupted, projectile);
    engine::Start(LeavePatch(landing));
}

engine::Task<> FireBall::LeavePatch(glm::vec3 position) {
    co_await engine::EndOfFrame();
    const ProjectileData* row = upgradeLevel == 3 ? aoeBlobDataLevel3 : aoeBlobDataLevel1;
    if (!row) co_return;
    ProjectileData patch = *row;
    patch.SphereRadius = GetSpellAoeCircleRadius();
    co_await CreateProjectileAsync(std::move(patch), row->FlyType, position, castInfo, 0);
}

void FireBall::OnSpellProjectileTriggerHitStay(CollisionDetector& detector, SpellProjectile& projectile) {
    AttackableUnit* unit = UnitBehind(detector);
    if (!castInfo || !unit || !projectile.IsAlive() || !ValidateTarget(unit)) return;
    ApplyBuffs(GetListEffectBuffByPhase(castInfo->AffectBuffs, *this, ApplyEffectType::OnProjectileHit), Owner.Get(),
               unit);
}

void FireBall::ProjectileHitObstacle(IObstacle& obstacle, SpellProjectile& projectile) {
    if (!CheckIsAoeProjectile(projectile)) BaseElementalSkill::ProjectileHitObstacle(obstacle, projectile);
}

void FireBall::ProjectileCollideObstacle(IObstacle& obstacle, const engine::Contact& contact,
                                         SpellProjectile& projectile) {
    if (!CheckIsAoeProjectile(projectile)) BaseElementalSkill::ProjectileCollideObstacle(obstacle, contact, projectile);
}

// ---- Shots that change with the level

void ShotUpgradingBall::LoadAdditionalData(const game::SpellData& row) {
    BaseElementalSkill::LoadAdditionalData(row);
    const LabelledValues values(row.AdditionalDatas);
    upgradedHitVfxs = LevelIds::Read(values, "projectile_hit_vfx_id_lv_");
    upgradedShots = LevelIds::Read(values, "projectile_lv_");
}

void ShotUpgradingBall::UpgradeProjectile() {
    const auto id = upgradedShots.At(upgradeLevel);
    if (!id) return;
    const ProjectileData* row = ContentManager::Instance()->GetProjectileData(*id);
    projectileData = row ? std::optional(*row) : std::nullopt;
}

void ShotUpgradingBall::UpgradeVfx() {
    const auto id = upgradedHitVfxs.At(upgradeLevel);
    if (!id) return;
    RemoveOnce(ProjectileHitVfxIds, SpellData.ProjectileHitVfxIDs);
    if (upgradeLevel == 3) RemoveOnce(ProjectileHitVfxIds, {&upgradedHitVfxs.second, 1});
    ProjectileHitVfxIds.push_back(*id);
}

// ---- Ice

void IceBall::TakeUpgrade(std::span<const float> values) {
    SwapHitBuff(engine::RoundToInt(values[0]));
    flatCooldownReduced = values[1];
    flatBonusDamage = values[2];
    upgradeLevel = engine::RoundToInt(values[3]);
    UpgradeProjectile();
    UpgradeVfx();
    UpLevelBall(upgradeLevel);
}

float IceBall::GetSpellTotalDamage() const {
    return ShotUpgradingBall::GetSpellTotalDamage() + flatBonusDamage;
}

float IceBall::GetCoolDown() const {
    return ShotUpgradingBall::GetCoolDown() + flatCooldownReduced;
}

// ---- Poison

void PoisonBall::TakeUpgrade(std::span<const float> values) {
    bonusProjectilePerLaunch = engine::RoundToInt(values[0]);
    upgradeLevel = engine::RoundToInt(values[1]);
    SwapHitBuff(engine::RoundToInt(values[2]));
    ballData ? UpLevelBall(upgradeLevel) : RemoveBall(false);
    if (const auto id = upgradedHitVfxs.At(upgradeLevel)) ProjectileHitVfxIds = {*id};
    const auto shot = upgradedShots.At(upgradeLevel);
    if (shot && ContentManager::Instance()->GetProjectileData(*shot)) UpgradeProjectile();
}

engine::Task<> PoisonBall::LaunchProjectiles() {
    TellScripts(&ISpellScript::LaunchProjectiles);
    if (!projectileData) co_return;

    const int count = GetProjectilesPerLaunch();
    const float delay = GetLaunchProjectileDelayEmission();
    const bool pauses = engine::RoundToInt(delay * 1000) % 1000 >= 1; // a delay of whole seconds counts as none
    for (int i = 0; i < count; ++i) {
        const float yaw = 360.0f / static_cast<float>(count) * static_cast<float>(i);
        const auto shot = co_await CreateProjectileAsync(*projectileData, yaw, 0);
        if (!shot) continue;
        ApplyVfxForProjectile(shot.Get(), ProjectileVfxIds);
        if (pauses) co_await engine::Delay(delay);
    }
}

Spell::ProjectileTask PoisonBall::CreateProjectileAsync(ProjectileData row, float yaw, int) {
    if (!Owner) co_return nullptr;
    ProjectileLaunch launch{.row = std::move(row),
                            .position = GetActorPosition(),
                            .direction = engine::Rotation::DirectionOf(yaw),
                            .yaw = yaw,
                            .facing = engine::Rotation::FromYaw(yaw)};
    co_return co_await SpawnProjectile(std::move(launch));
}

// ---- Lightning

void ShockBall::LoadAdditionalData(const game::SpellData& row) {
    ShotUpgradingBall::LoadAdditionalData(row);
    const LabelledValues values(row.AdditionalDatas);
    electroDamagePercent = values.Thousandths("electro_damage_percent");
    electroDamageFlat = values.Thousandths("electro_damage_flat");
    electroScript = std::make_shared<ElectroSpellScript>(
        *this, values.Whole("electro_shock_target_count"), electroDamagePercent, electroDamageFlat,
        values.Thousandths("electro_shock_range"), values.Thousandths("electro_delay"),
        values.Whole("electro_shock_vfx_id"), values.Whole("electro_connect_vfx_id"), false);
}

void ShockBall::Active() {
    if (!Enabled) {
        APIEventManager::Dispatcher().RegisterListener(EventID::CharacterDie, this, &ShockBall::OnCharacterDie);
        AddScript(electroScript);
    }
    ShotUpgradingBall::Active();
}

void ShockBall::Disable() {
    ShotUpgradingBall::Disable();
    APIEventManager::Dispatcher().RemoveListener(EventID::CharacterDie, this, &ShockBall::OnCharacterDie);
    RemoveScript(*electroScript);
}

void ShockBall::TakeUpgrade(std::span<const float> values) {
    upgradeLevel = engine::RoundToInt(values[0]);
    if (upgradeLevel == 2) {
        projectilePerLaunchBonus = engine::RoundToInt(values[1]);
        overrideProjectileDelayEmission = values[2];
    } else if (upgradeLevel == 3) {
        flatBonusDamage = values[1];
        percentBonusDamage = values[2];
        electroScript->ShockDamageFlat = electroDamageFlat + values[3];
        electroScript->ShockDamagePercent = electroDamagePercent + values[4];
    }
    UpgradeVfx();
    UpLevelBall(upgradeLevel);
    UpgradeProjectile();
}

float ShockBall::GetSpellTotalDamage() const {
    return flatBonusDamage + ShotUpgradingBall::GetSpellTotalDamage() * (1 + percentBonusDamage);
}

float ShockBall::GetLaunchProjectileDelayEmission() const {
    return overrideProjectileDelayEmission.value_or(SpellData.DelayPerEmission);
}

Spell::ProjectileTask ShockBall::CreateProjectileAsync(ProjectileData row, float recoil, int ricochets) {
    if (!Owner || !castInfo) co_return nullptr;
    const glm::vec3 direction = MathHelper::RotateVector(engine::Normalized(castInfo->CastDirection), recoil);
    ProjectileLaunch launch{.row = std::move(row),
                            .position = GetMuzzlePosition(direction),
                            .direction = direction,
                            .yaw = GameHelper::Angle(Owner->FaceDirection()) + recoil,
                            .ricochets = ricochets};
    if (!castInfo->Target) launch.flyType = SpellProjectileFlyType::ToDestination;
    co_return co_await SpawnProjectile(std::move(launch));
}

void ShockBall::OnCharacterDie(const CharacterDieParameters& death) {
    if (!Enabled || !castInfo || !death.Victim || castInfo->Target != death.Victim) return;
    castInfo->TargetPosition = death.Victim->Position();
    castInfo->Target = FindEnemyAhead();
}

} // namespace game
