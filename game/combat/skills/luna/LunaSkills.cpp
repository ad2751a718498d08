#include "game/combat/skills/luna/LunaSkills.h"

#include "engine/animation/Animator.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/Maths.h"
#include "engine/tween/Tween.h"
#include "game/combat/core/projectiles/SpellProjectile.h"
#include "game/combat/core/records/CastInfo.h"
#include "game/combat/core/spells/SpellActions.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/core/MathHelper.h"

namespace game {
namespace {

constexpr float thrownClockScale = 3;
constexpr float clockGrowingTime = 0.5f; // seconds
constexpr int vanishingVfx = 152;
constexpr int reappearingVfx = 153;

glm::vec3 OnTheGround(const glm::vec3& position) {
    return {position.x, 0, position.z};
}

} // namespace

Spell::ProjectileTask FieldSkill::CreateField(std::optional<ProjectileData> row, glm::vec3 position,
                                              bool playsLaunchVfx) {
    if (!row) co_return nullptr;
    ProjectileLaunch launch{.row = std::move(*row),
                            .position = OnTheGround(position),
                            .facing = glm::identity<glm::quat>(),
                            .target = engine::Ref<AttackableUnit>(),
                            .targetPosition = position,
                            .playsLaunchEffects = playsLaunchVfx};
    const auto field = co_await SpawnProjectile(std::move(launch));
    if (!field) co_return nullptr;
    field->StartPosition = position;
    if (!playsLaunchVfx) PlaySfx(SpellData.LaunchProjectileSfxID, position);
    co_return field;
}

// ---- The time field

void LunaSkill1::LoadAdditionalData(const game::SpellData& row) {
    timeFieldProjectileData = FindProjectileRow(LabelledValues(row.AdditionalDatas).Whole("time_field_projectile_id"));
}

void LunaSkill1::OnSpellProjectileReachedDestination(bool isInterrupted, SpellProjectile& projectile) {
    const bool isThrown = IsOwnRow(projectile);
    const glm::vec3 position = projectile.Position();
    FieldSkill::OnSpellProjectileReachedDestination(isInterrupted, projectile);
    if (isThrown && Owner) engine::Start(CreateTimeField(position));
}

engine::Task<> LunaSkill1::CreateTimeField(glm::vec3 position) {
    timeFieldProjectile = co_await CreateField(timeFieldProjectileData, position, true);
    engine::Log::Debug("create new projectile");
}

void LunaSkill1::OnSpellProjectileTriggerHitStay(CollisionDetector& detector, SpellProjectile& projectile) {
    AttackableUnit* unit = UnitBehind(detector);
    if (unit && timeFieldProjectile == &projectile) ApplyTimeFieldEffect(*unit);
}

void LunaSkill1::ApplyTimeFieldEffect(AttackableUnit& unit) {
    if (!ValidateTarget(&unit)) return;
    if (Owner != &unit) return ApplyEffect(castInfo, unit, nullptr, SpellData.HitBuffIds);
    // Her own field does her no harm: she gets only the buffs that are meant for the caster.
    if (Has(SpellData.ActionFlags, SpellActionFlag::Buff)) ApplyBuffs(SpellData.HitBuffIds, &unit, nullptr);
}

// ---- The clock bomb

void LunaSkill2::LoadAdditionalData(const game::SpellData& row) {
    const LabelledValues values(row.AdditionalDatas);
    clockBombFollowTargetData = FindProjectileRow(values.Whole("clock_bomb_target_projectile_id"));
    clockBombGoToPositionData = FindProjectileRow(values.Whole("clock_bomb_non_target_projectile_id"));
    clockBombField = FindProjectileRow(values.Whole("clock_bomb_field_id"));
    clockBombTargetFindingRange = values.Thousandths("bomb_finding_range");
}

void LunaSkill2::StartCast() {
    FieldSkill::StartCast();
    ShowClockInHand(!interrupted);
}

void LunaSkill2::OnSpellCast() {
    FieldSkill::OnSpellCast();
    ShowClockInHand(false);
}

void LunaSkill2::TakeBack() {
    FieldSkill::TakeBack();
    ShowClockInHand(false);
}

void LunaSkill2::ShowClockInHand(bool isShown) {
    engine::SceneObject* clock = FindPart("Sword");
    auto* animator = clock ? clock->GetComponent<engine::Animator>() : nullptr;
    if (!animator) return;
    clock->SetActive(isShown);
    if (isShown) animator->Play("onHand");
}

engine::Task<> LunaSkill2::LaunchProjectiles() {
    spellProjectile = nullptr; // or a launch that fails would grow the clock of an earlier one
    co_await FieldSkill::LaunchProjectiles();
    if (spellProjectile && spellProjectile->IsAlive()) {
        engine::TweenScale(*spellProjectile, thrownClockScale, clockGrowingTime);
    }
}

void LunaSkill2::OnSpellProjectileReachedDestination(bool isInterrupted, SpellProjectile& projectile) {
    const bool isClock = IsOwnRow(projectile);
    const glm::vec3 position = projectile.Position();
    FieldSkill::OnSpellProjectileReachedDestination(isInterrupted, projectile);
    if (!Owner) return;
    if (isClock) return engine::Start(CreateClockBomb(position));
    if (clockBomb != &projectile) return;

    Explode(projectile);
    engine::Start(CreateField(clockBombField, position, false));
}

engine::Task<> LunaSkill2::CreateClockBomb(glm::vec3 position) {
    co_await engine::NextFrame();
    if (!Owner) co_return;
    const glm::vec3 start = OnTheGround(position);
    const float range = clockBombTargetFindingRange;
    AttackableUnit* target = FindNearestTarget(start, range, false, SpellData.TargetFilterFlags);
    const std::optional<ProjectileData>& row = target ? clockBombFollowTargetData : clockBombGoToPositionData;
    if (!row) co_return;

    const glm::vec3 destination =
        target ? target->Position()
               : start + glm::vec3{MathHelper::Random(-range, range), 0, MathHelper::Random(-range, range)};
    ProjectileLaunch launch{.row = *row,
                            .position = start,
                            .direction = engine::Normalized(destination - start),
                            .facing = glm::identity<glm::quat>(),
                            .target = engine::Ref<AttackableUnit>(target),
                            .targetPosition = destination};
    clockBomb = co_await SpawnProjectile(std::move(launch));
}

void LunaSkill2::Explode(SpellProjectile& bomb) {
    const engine::Ref<SpellProjectile> exploding = std::exchange(clockBomb, nullptr);
    const glm::vec3 position = bomb.Position();
    const glm::quat rotation = bomb.Rotation();
    ApplyAoe(position, bomb.FaceDirection(), [&](const Units& targets) {
        ApplyAoeEffect(castInfo, targets, nullptr, ApplyEffectType::OnProjectileHit);
    });
    PlayVfxs(ProjectileHitVfxIds,
             {.position = position, .rotation = rotation, .projectile = exploding.Get(), .attachTo = Owner.Get()});
}

void LunaSkill2::OnSpellProjectileTriggerHitStay(CollisionDetector& detector, SpellProjectile& projectile) {
    if (!clockBombField || projectile.Data.ProjectileID != clockBombField->ProjectileID) return;
    if (AttackableUnit* unit = UnitBehind(detector)) ApplyClockBombEffect(*unit);
}

void LunaSkill2::ApplyClockBombEffect(AttackableUnit& unit) {
    if (!ValidateTarget(&unit)) return;
    engine::Log::Debug("bomb field ");
    SpellActionParameter hit = CreateHit(castInfo, &unit, nullptr);
    ApplyBuffEffect(hit, SpellData.HitBuffIds);
}

// ---- The blink

void LunaSkill3::OnSpellPreCast() {
    Skill::OnSpellPreCast();
    votes.Add(*Owner,
              {&CharacterStatus::IgnoreDamage, &CharacterStatus::IgnoreStun, &CharacterStatus::IgnoreKnockBack});
    blinkPosition = FindLandingPlace();
    Owner->PlayAnimation("skill_3_start");
    PlayVfx(vanishingVfx,
            {.position = Owner->Position() + castInfo->CastDirection, .attachTo = castInfo->Target.Get()});
}

void LunaSkill3::OnSpellCast() {
    Owner->TeleportTo(blinkPosition);
    Skill::OnSpellCast();
}

void LunaSkill3::OnSpellPostCast() {
    Skill::OnSpellPostCast();
    TakeBack();
    if (!Owner) return;
    Owner->PlayAnimation("skill_3_end");
    const glm::vec3 behind = Owner->Position() - engine::Normalized(Owner->FaceDirection());
    PlayVfx(reappearingVfx, {.position = behind, .attachTo = castInfo->Target.Get()});
}

} // namespace game
