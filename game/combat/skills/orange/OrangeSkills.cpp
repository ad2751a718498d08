#include "game/combat/skills/orange/OrangeSkills.h"

#include "engine/core/Loop.h"
#include "engine/core/Maths.h"
#include "game/combat/core/projectiles/SpellProjectile.h"
#include "game/combat/core/records/CastInfo.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/core/GameHelper.h"
#include "game/core/MathHelper.h"

namespace game {

void EliteOrangeSpell::LoadAdditionalData(const game::SpellData& row) {
    distance = LabelledValues(row.AdditionalDatas).Thousandths("distance_bounce");
    extraProjectileData = FindProjectileRow(idExtraProjectile);
}

engine::Task<> EliteOrangeSpell::LaunchProjectiles() {
    timeBound = 0;
    return Skill::LaunchProjectiles();
}

float EliteOrangeSpell::GetSpellAoeCircleRadius() const {
    constexpr float lossPerBounce = 0.1f; // fraction of the row's radius
    return SpellData.AoeCircleRadius * (1 - lossPerBounce * static_cast<float>(timeBound));
}

void EliteOrangeSpell::OnSpellProjectileReachedDestination(bool isInterrupted, SpellProjectile& projectile) {
    const glm::vec3 landing = projectile.TargetPosition * glm::vec3(1, 0, 1);
    Skill::OnSpellProjectileReachedDestination(isInterrupted, projectile);
    if (isInterrupted || !Owner) return;

    lastPos = landing;
    if (timeBound >= mostBounces) return;
    ++timeBound;
    TellScripts(&ISpellScript::LaunchProjectiles);
    if (!extraProjectileData) return;
    IsProjectileMiss = true;
    engine::Start(LaunchExtraProjectile(timeBound));
}

engine::Task<> EliteOrangeSpell::CreateExtraProjectile(float turn, std::size_t telegraph) {
    if (!Owner) co_return;
    const glm::vec3 direction = MathHelper::RotateVector(engine::Normalized(castInfo->CastDirection), turn);
    const glm::vec3 landing = lastPos + direction * distance;
    const auto& telegraphs = SpellData.RangeIndicatorConfig;
    if (telegraph < telegraphs.size()) ShowRangeIndicator(telegraphs[telegraph], landing);

    ProjectileLaunch launch{.row = *extraProjectileData,
                            .position = lastPos,
                            .direction = direction,
                            .yaw = GameHelper::Angle(Owner->FaceDirection()),
                            .targetPosition = landing};
    const auto projectile = co_await SpawnProjectile(std::move(launch));
    ApplyVfxForProjectile(projectile.Get(), ProjectileVfxIds);
    if (const float delay = GetLaunchProjectileDelayEmission(); delay > 0) co_await engine::Delay(delay);
}

engine::Task<> EliteOrangeSpell01::LaunchProjectiles() {
    AoeVfxIds = SpellData.AoeVfxIDs;
    return EliteOrangeSpell::LaunchProjectiles();
}

engine::Task<> EliteOrangeSpell01::LaunchExtraProjectile(int bounce) {
    for (int left = GetProjectilesPerLaunch(); left > 0; --left) {
        AoeVfxIds = {extraVfxIds[bounce - 1]};
        co_await CreateExtraProjectile(0, bounce);
    }
}

engine::Task<> EliteOrangeSpell02::LaunchExtraProjectile(int) {
    co_await CreateExtraProjectile(90, 0);
    co_await CreateExtraProjectile(-90, 0);
}

} // namespace game
