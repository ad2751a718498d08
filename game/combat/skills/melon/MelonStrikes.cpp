#include "game/combat/skills/melon/MelonStrikes.h"

#include "engine/core/Maths.h"
#include "engine/core/Rotation.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "game/combat/core/projectiles/SpellProjectile.h"
#include "game/combat/core/records/CastInfo.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/combat/core/units/CollisionDetector.h"
#include "game/core/GameHelper.h"
#include "game/presentation/effects/VfxManager.h"

namespace game {
namespace {

glm::vec3 LabelledVector(const LabelledValues& values, const std::string& prefix) {
    return {values.Thousandths(prefix + "x"), values.Thousandths(prefix + "y"), values.Thousandths(prefix + "z")};
}

} // namespace

// ---- The flop

void MelonBossSpell01::PlaySfx(int playId, const glm::vec3& position, InGameObject* attachTo) {
    const bool isOfTheCast = playId == SpellData.CastSfxID || playId == SpellData.AoeSfxID;
    Skill::PlaySfx(playId, position, isOfTheCast ? Owner.Get() : attachTo);
}

// ---- Three slashes

std::optional<int> MelonBossSpell02::Cues::TakeDue(float channelTime) {
    for (int slash = slashCount - 1; slash >= 0; --slash) {
        if (channelTime >= times[slash] && !std::exchange(isDone[slash], true)) return slash;
    }
    return std::nullopt;
}

void MelonBossSpell02::LoadAdditionalData(const game::SpellData& row) {
    const LabelledValues values(row.AdditionalDatas);
    hits.times = values.NumberedThousandths("hit_cast_time_", slashCount);
    effects.times = values.NumberedThousandths("slash_vfx_", slashCount);
    slash3rdRectSize = LabelledVector(values, "slash_3_aoe_size_");
    slash3rdRectOffset = LabelledVector(values, "slash_3_pos_offset_");
    slash3rdVfxId = values.Whole("slash_3_vfx_id");
}

void MelonBossSpell02::OnSpellPreChannel() {
    Skill::OnSpellPreChannel();
    hits.isDone = effects.isDone = {};
}

void MelonBossSpell02::OnSpellChanneling() {
    TellScripts(&ISpellScript::OnSpellChanneling);
    if (const auto slash = hits.TakeDue(CurrentChannelTime)) HitSlash(*slash);
    if (const auto slash = effects.TakeDue(CurrentChannelTime)) ShowSlash(*slash);
}

void MelonBossSpell02::HitSlash(int slash) {
    const glm::vec3 position = GetCastPosition(*castInfo);
    PlaySfx(SpellData.AoeSfxID, position, castInfo->Target.Get());
    if (slash < slashCount - 1) {
        HitArea(position, castInfo->CastDirection, castInfo, nullptr, ApplyEffectType::OnCast);
    } else if (Has(SpellData.ApplyEffectType, ApplyEffectType::OnAOE)) {
        CutBox();
    }
}

void MelonBossSpell02::ShowSlash(int slash) {
    if (slash >= std::ssize(AoeVfxIds)) return;
    PlayVfx(AoeVfxIds[slash], {.position = GetCastPosition(*castInfo),
                               .rotation = engine::Rotation::Facing(castInfo->CastDirection),
                               .attachTo = castInfo->Target.Get()});
}

void MelonBossSpell02::CutBox() {
    const auto cast = castInfo;
    const glm::vec3 ahead = engine::Normalized(cast->CastDirection);
    const auto placeAt = [&](const glm::vec3& offset) {
        return GetCastPosition(*cast) + GetProjectileOffsetPosition(ahead, offset, 0);
    };

    Units inBox;
    const std::uint32_t detectors = 1u << engine::Layers::Find(GameHelper::COLLIDER_DETECTOR_MASK_NAME);
    for (engine::Collider* collider : engine::Physics::OverlapBox(placeAt(slash3rdRectOffset), slash3rdRectSize / 2.0f,
                                                                  engine::Rotation::Towards(ahead), detectors)) {
        if (const auto* detector = collider->GetComponent<CollisionDetector>())
            inBox.emplace_back(UnitBehind(*detector));
    }
    PlayVfx(slash3rdVfxId, {.position = placeAt({slash3rdRectOffset.x, slash3rdRectOffset.y, slash3rdRectSize.z})});

    // Unlike the row's area, the box counts on no hit stack.
    IsAoeMiss = true;
    for (const auto& unit : inBox) {
        if (!unit || !ValidateTarget(unit.Get())) continue;
        ApplyEffect(
            cast, *unit, nullptr,
            GetListEffectBuffByPhase(cast->AffectBuffs, *this, ApplyEffectType::OnCast | ApplyEffectType::OnAOE));
        IsAoeMiss = false;
    }
}

// ---- The spin

void MelonBossSpell03::CheckRow(const game::SpellData& row) {
    RequireOfRow(row.HasChannelPhase(), "the spin needs a ChannelDuration");
    RequireOfRow(row.MaxAmmoCount < 1, "the spin can't have ammunition");
}

void MelonBossSpell03::LoadAdditionalData(const game::SpellData& row) {
    const LabelledValues values(row.AdditionalDatas);
    stopTime = values.Thousandths("rest_duration");
    poolRow = FindProjectileRow(values.Whole("blob_projectile_id"));
    volleys.interval = values.Thousandths("blob_spit_rate");
    pulses.interval = values.Thousandths("damage_interval_time");
    slashImpactVfxId = values.Whole("slash_impact_vfx_id");
}

void MelonBossSpell03::Execute() {
    CalculateCache();
    ResetVariables();
    if (State != SpellState::Ready && State != SpellState::WaitForCast) return;
    ResetTimer();
    StartCast();
}

void MelonBossSpell03::FinishCast() {
    LeaveCast();
    if (interrupted) return;
    StartChannel();
    volleys.Restart();
}

void MelonBossSpell03::StartChannel() {
    votes.Add(*Owner, {&CharacterStatus::IgnoreStun});
    Skill::StartChannel();
}

void MelonBossSpell03::PlaySfx(int playId, const glm::vec3& position, InGameObject* attachTo) {
    Skill::PlaySfx(playId, position, playId == SpellData.ChannelSfxID ? Owner.Get() : attachTo);
}

void MelonBossSpell03::ChannelingUpdate(float deltaTime) {
    Skill::ChannelingUpdate(deltaTime);
    if (interrupted || !Owner) return;
    if (volleys.Advance(deltaTime)) engine::Start(LaunchProjectiles());
    if (pulses.Advance(deltaTime)) DealSpinPulse();
}

void MelonBossSpell03::DealSpinPulse() {
    ApplyAoe(Owner->Position(), Owner->FaceDirection(), [this](const Units& targets) {
        for (const auto& unit : targets) {
            if (!unit || !ValidateTarget(unit.Get())) continue;
            PlayVfx(slashImpactVfxId, {.position = unit->Position(), .attachTo = unit.Get()});
            DealPlainDamage(*unit);
        }
    });
}

/// The channel's locks stay on until the rest is over.
void MelonBossSpell03::FinishChannel() {
    Owner->StopMovement();
    TakeBack();
    currentStopTime = 0;
    PlayOwnerAnimation(SpellData.FinishCastAnimation, SpellData.FinishCastAnimationSpeed);
    OnSpellPostChanneling();
    SwitchState(SpellState::Unknown);
}

void MelonBossSpell03::OnUpdate(float deltaTime) {
    Skill::OnUpdate(deltaTime);
    if (State != SpellState::Unknown) return;
    currentStopTime += deltaTime;
    if (currentStopTime < stopTime) return;
    ReleaseChannelLocks();
    StartCooldown();
}

void MelonBossSpell03::OnSpellProjectileTriggerHitStay(CollisionDetector& detector, SpellProjectile& projectile) {
    if (AttackableUnit* unit = UnitBehind(detector)) ProjectileHitCharacter(*unit, projectile);
}

void MelonBossSpell03::OnSpellProjectileReachedDestination(bool isInterrupted, SpellProjectile& projectile) {
    if (poolRow && IsOwnRow(projectile)) {
        engine::Start(CreateProjectileAsync(*poolRow, poolRow->FlyType, projectile.Position(), castInfo, 0));
    }
    Skill::OnSpellProjectileReachedDestination(isInterrupted, projectile);
}

// ---- The dash

void MelonBossSpell04::LoadAdditionalData(const game::SpellData& row) {
    dashHitVfxId = LabelledValues(row.AdditionalDatas).Whole("dash_hit_vfx");
}

void MelonBossSpell04::ApplyEffect(const std::shared_ptr<CastInfo>& cast, AttackableUnit& target,
                                   SpellProjectile* projectile, Ids buffs) {
    const engine::Ref<AttackableUnit> victim = &target;
    Skill::ApplyEffect(cast, target, projectile, buffs);
    if (!Owner) return;
    // The victim takes the projectile's place, so the effect's row can hang it on any of the three.
    VfxManager::Instance().VisualizeVfx(dashHitVfxId, Owner->Position(), Owner->Rotation(), Owner.Get(), victim.Get(),
                                        cast->Target.Get());
}

} // namespace game
