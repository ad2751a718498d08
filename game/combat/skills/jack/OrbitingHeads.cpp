#include "game/combat/skills/jack/OrbitingHeads.h"

#include "engine/core/Loop.h"
#include "engine/physics/Physics.h"
#include "game/combat/core/projectiles/SpellProjectile.h"
#include "game/combat/core/records/DamageInfo.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/combat/scripts/projectiles/TetheredFlights.h"
#include "game/core/MathHelper.h"
#include "game/presentation/indicators/IndicatorConfig.h"

namespace game {
namespace {

constexpr float orbitReturnTime = 0.5f;        // seconds
constexpr float shortestHeadInterval = 0.001f; // seconds; heads that are due sooner leave together

OrbitProjectile* OrbitOf(const engine::Ref<SpellProjectile>& head) {
    return head && head->IsAlive() ? dynamic_cast<OrbitProjectile*>(head->ProjectileScript()) : nullptr;
}

} // namespace

void JackSkill01::LoadAdditionalData(const game::SpellData& row) {
    const LabelledValues values(row.AdditionalDatas);
    orbits = {{{row.CastRange, values.Thousandths("min_radius_speed")},
               {values.Thousandths("middle_radius"), values.Thousandths("middle_radius_speed")},
               {values.Thousandths("max_radius"), values.Thousandths("max_radius_speed")}}};
    changeRadiusTime = values.Thousandths("radius_change_time");
    values.Whole("max_treat_or_trick_stack_level"); // required of the row, but without effect
}

void JackSkill01::AddListeners() {
    Listen(EventID::GameLevelCleared, &JackSkill01::OnLevelCleared);
}

void JackSkill01::Disable() {
    HeadSkill::Disable();
    orbitChange.Kill();
}

// ---- Circling

bool JackSkill01::CanBeInteracted() const {
    if (State != SpellState::Unknown) return HeadSkill::CanBeInteracted();
    return SpellData.SpellType == SpellType::Active && Status == SpellStatus::Activated;
}

std::shared_ptr<BaseIndicatorConfig> JackSkill01::GetSpellIndicatorConfig() const {
    auto mark = HeadSkill::GetSpellIndicatorConfig();
    mark->LocationAoeRadius = mark->RangeRadius; // that of a single burst is in the row
    return mark;
}

bool JackSkill01::Execute(AttackableUnit* target, const glm::vec3& direction) {
    if (State != SpellState::Unknown) return HeadSkill::Execute(target, direction);
    const std::size_t last = std::exchange(stage, (stage + 1) % orbits.size());
    ChangeOrbit(orbits[last], orbits[stage]);
    return true;
}

void JackSkill01::ResetVariables() {
    HeadSkill::ResetVariables();
    stage = 0;
}

void JackSkill01::ChangeOrbit(Orbit from, Orbit to) {
    orbitChange.Kill();
    orbitChange = engine::TweenValue(*this, 0.0f, 1.0f, changeRadiusTime, [this, from, to](float progress) {
        for (const auto& head : orbitProjectiles) {
            OrbitProjectile* orbit = OrbitOf(head);
            if (!orbit) continue;
            orbit->SetOrbitRadius(std::lerp(from.radius, to.radius, progress));
            head->Speed = std::lerp(from.speed, to.speed, progress);
        }
    });
}

engine::Task<> JackSkill01::LaunchProjectiles() {
    orbitProjectiles.clear();
    TellScripts(&ISpellScript::LaunchProjectiles);
    if (!projectileData) co_return;

    const Underway launching(*this);
    const float delay = GetLaunchProjectileDelayEmission();
    const float spread = SpellData.RecoilPerProjectileLaunch;
    engine::Ref<SpellProjectile> head;
    for (int i = 0; i < GetProjectilesPerLaunch() && Owner; ++i) {
        const float recoil = spread != 0 ? MathHelper::Random(-spread, spread) : 0;
        head = co_await CreateProjectileAsync(WithOwnerOverrides(*projectileData), recoil, 0);
        OrbitProjectile* orbit = OrbitOf(head);
        if (!orbit || !Owner) continue;

        orbit->SetOrbitTarget(&Owner->GetObject());
        orbitProjectiles.push_back(head);
        ChangeOrbit({}, orbits[stage]); // the earlier heads spread again with the new one
        ApplyVfxForProjectile(head.Get(), ProjectileVfxIds);
        if (delay >= shortestHeadInterval) co_await engine::Delay(delay);
    }
    Projectile = head;
}

// ---- Coming back

void JackSkill01::OnSpellProjectileReachedDestination(bool isInterrupted, SpellProjectile& projectile) {
    engine::Start(RecallAndCoolDown(isInterrupted, &projectile));
}

engine::Task<> JackSkill01::RecallAndCoolDown(bool isInterrupted, engine::Ref<SpellProjectile> head) {
    co_await ForceProjectileReachDestination(isInterrupted, head);
    StartCooldown();
}

engine::Task<> JackSkill01::ForceProjectileReachDestination(bool isInterrupted, engine::Ref<SpellProjectile> head) {
    TellScripts(&ISpellScript::OnSpellProjectileReachedDestination, isInterrupted, *head);
    if (isInterrupted) co_return;

    head->SetDie(); // its blast may clear the level, which recalls the living heads
    HitAtArrival(*head);
    co_await TurnProjectileBackToHead(head, orbitReturnTime);
    if (Projectile == head) Projectile = nullptr;
    Dismiss(head.Get());
}

void JackSkill01::Interrupt() {
    for (const auto& head : std::exchange(orbitProjectiles, {})) {
        if (OrbitOf(head)) engine::Start(ForceProjectileReachDestination(false, head));
    }
    HeadSkill::Interrupt();
}

engine::Task<> JackSkill01::OnLevelCleared() {
    const auto circling = orbitProjectiles;
    for (const auto& head : circling) {
        if (!OrbitOf(head)) continue;
        StartCooldown();
        co_await ForceProjectileReachDestination(false, head);
    }
}

// ---- The boss

Spell::ProjectileTask JackBossSkill2::CreateProjectileAsync(ProjectileData row, float recoil, int ricochets) {
    const auto head = co_await JackSkill01::CreateProjectileAsync(std::move(row), recoil, ricochets);
    if (head) head->SetObjectLayer(engine::Layers::Find("Shield")); // only this layer touches projectiles
    co_return head;
}

void JackBossSkill2::AddListeners() {
    JackSkill01::AddListeners();
    Listen(EventID::CharacterDie, &JackBossSkill2::OnCharacterDie);
}

void JackBossSkill2::OnCharacterDie(const CharacterDieParameters& death) {
    if (Owner && death.Victim == Owner) Interrupt();
}

void JackBossSkill2::OnSpellProjectileTriggerHit(CollisionDetector& detector, SpellProjectile& projectile) {
    auto* other = dynamic_cast<SpellProjectile*>(detector.ColliderCallback());
    JackSkill01::OnSpellProjectileTriggerHit(detector, projectile);
    if (!other || other->Data.ProjectileID == sparedProjectileId) return;
    if (!other->OriginSpell || other->OriginSpell->Owner != Owner) Dismiss(other);
}

} // namespace game
