#include "game/combat/scripts/effects/Ricochet.h"

#include "game/combat/core/projectiles/SpellProjectile.h"
#include "game/combat/core/records/CastInfo.h"
#include "game/combat/core/spells/Spell.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/combat/scripts/effects/ProjectileStrike.h"
#include "game/content/ContentManager.h"

#include <algorithm>

using namespace engine;

namespace game {
namespace {

/// Lets a ricochet fly until it strikes, past everybody whom its chain has struck already.
Task<> FlyOn(Spell::ProjectileTask launch, std::vector<Ref<InGameObject>> struck) {
    Ref<SpellProjectile> ricochet = co_await launch;
    if (!ricochet) co_return;
    ricochet->SetLifeTime(ProjectileData::livesForever);
    ricochet->CollidedObjects.insert(ricochet->CollidedObjects.end(), struck.begin(), struck.end());
}

} // namespace

RicochetSpellScript::RicochetSpellScript(game::Spell& spell, std::vector<float> ricochetDamages, float ricochetRange,
                                         float cooldown, bool mustBeUsedByWeapon)
    : RicochetDamages(std::move(ricochetDamages)), RicochetRange(ricochetRange), Cooldown(cooldown),
      MustBeUsedByWeapon(mustBeUsedByWeapon) {
    Spell = &spell;
}

void RicochetSpellScript::OnUpdate(float deltaTime) {
    currentCooldown = std::max(currentCooldown - deltaTime, 0.f);
}

void RicochetSpellScript::OnSpellProjectileTriggerHit(CollisionDetector& detector, SpellProjectile& projectile) {
    // A chain that has begun goes on, however near the next one stands.
    if (currentCooldown > 0 && projectile.RicochetTime == 0) return;
    AttackableUnit* unit = NewlyStruckUnit(Spell.Get(), MustBeUsedByWeapon, detector, projectile);
    if (!unit) return;
    currentCooldown = Cooldown; // also when no ricochet follows
    int ricochets = projectile.RicochetTime;
    if (ricochets >= std::ssize(RicochetDamages)) return;

    game::Spell& spell = *Spell;
    auto struck = projectile.CollidedObjects;
    struck.emplace_back(unit);
    const ProjectileData* row = ContentManager::Instance()->GetProjectileData(spell.SpellData.ProjectileDataID);
    AttackableUnit* next =
        spell.FindNearestTarget(unit->Position(), RicochetRange, false, spell.SpellData.TargetFilterFlags, struck);
    if (!row || !next) return;

    auto cast = std::make_shared<CastInfo>(CastInfo{.TargetPosition = next->Position(),
                                                    .Target = next,
                                                    .From = spell.Owner,
                                                    .CastDirection = next->Position() - unit->Position(),
                                                    .Damage = spell.GetSpellTotalDamage() * RicochetDamages[ricochets],
                                                    .AffectBuffs = projectile.CastInfo->AffectBuffs,
                                                    .DontApplyElectroEffect = DontApplyElectroEffect});
    auto launch = spell.CreateProjectileAsync(*row, SpellProjectileFlyType::FollowTarget, unit->Position(),
                                              std::move(cast), ricochets + 1);
    Start(FlyOn(std::move(launch), std::move(struck)));
}

RicochetEffect::RicochetEffect(const BuffEffectSetup& setup) : ANormalAttackEffect(setup) {
    if (!normalAttackSpell) return;
    const auto& row = setup.data;
    std::vector damages{row.Cookie4, row.Cookie5, row.Cookie6};
    damages.resize(std::clamp(Truncated(row.Cookie3), 0, static_cast<int>(damages.size())));
    ricochetScript =
        std::make_shared<RicochetSpellScript>(*normalAttackSpell, std::move(damages), row.Cookie1, row.Cookie2, true);
}

void RicochetEffect::OnAdd() {
    if (!ricochetScript) return;
    const auto& scripts = normalAttackSpell->SpellScripts;
    if (std::find(scripts.begin(), scripts.end(), ricochetScript) == scripts.end()) {
        normalAttackSpell->AddScript(ricochetScript);
    }
}

void RicochetEffect::OnEnd() {
    if (ricochetScript) normalAttackSpell->RemoveScript(*ricochetScript);
}

} // namespace game
