#include "game/combat/skills/SpittingSkill.h"

#include "engine/core/Loop.h"
#include "engine/core/Maths.h"
#include "game/combat/core/projectiles/SpellProjectile.h"
#include "game/combat/core/records/CastInfo.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/core/GameHelper.h"
#include "game/core/MathHelper.h"

namespace game {

engine::Task<> SpittingSkill::LaunchProjectiles() {
    TellScripts(&ISpellScript::LaunchProjectiles);
    if (!projectileData) co_return;

    const float spread = SpellData.RecoilPerProjectileLaunch;
    for (int i = 0; i < SpellData.ProjectilePerLaunch; ++i) {
        if (i > 0 && SpellData.DelayPerEmission > 0) co_await engine::Delay(SpellData.DelayPerEmission);
        if (!Owner) co_return;
        const auto blob = co_await CreateSpitBlobAsync(*projectileData, MathHelper::Random(-spread, spread), 0);
        ApplyVfxForProjectile(blob.Get(), ProjectileVfxIds);
    }
}

Spell::ProjectileTask SpittingSkill::CreateSpitBlobAsync(ProjectileData row, float recoil, int ricochets) {
    const glm::vec3 direction = engine::Normalized(MathHelper::RotateVector(castInfo->CastDirection, recoil));
    const glm::vec3 landing = Owner->Position() + direction * (GameHelper::PsudoRandom() * GetCastRange());
    return SpawnProjectile({.row = std::move(row),
                            .position = GetMuzzlePosition(direction),
                            .direction = direction,
                            .yaw = GameHelper::Angle(Owner->FaceDirection()) + recoil,
                            .targetPosition = glm::vec3(landing.x, 0, landing.z),
                            .ricochets = ricochets});
}

} // namespace game
