// The dash at the cast point. The unit's movement controller runs it and reports back.
#include "game/combat/core/spells/Spell.h"
#include "game/combat/core/GameplayHelper.h"
#include "game/combat/core/records/CastInfo.h"
#include "game/combat/core/records/DashParameter.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/combat/core/units/GameObjectMovementController.h"

#include <algorithm>
#include <glm/geometric.hpp>

namespace game {

void Spell::StartDashing() {
    SwitchState(SpellState::Dashing);
    ReleaseCastLocks(); // or the cast's own lock would refuse the dash

    const engine::Ref<AttackableUnit> unit = dashingUnit = GetDashTarget();
    if (!unit || !unit->DashToDirection(CreateDashParameter(), UseForcedDash())) return CoolDownOrReload();

    PlayVfxs(DashVfxIds,
             {.position = unit->Position(), .rotation = unit->Rotation(), .attachTo = castInfo->Target.Get()});
    PlaySfx(SpellData.DashSfxID, unit->Position(), unit.Get());
}

DashParameter Spell::CreateDashParameter() {
    const auto self = shared_from_this();
    DashParameter dash;
    dash.UseCalculatedDistance = UseDashCalculatedDistance();
    dash.Animation = SpellData.DashAnimation;
    dash.FaceToDirection = SpellData.ForceFaceToDirect;
    dash.DashVulnerable = SpellData.DashVulnerable;
    dash.DashColliding = SpellData.DashColliding;
    dash.DashLayerIndex = SpellData.DashLayer;
    dash.OnStartDashing = std::bind_front(&Spell::OnSpellStartDashing, self);
    dash.OnDashing = std::bind_front(&Spell::OnSpellDashing, self);
    dash.OnStopDashing = std::bind_front(&Spell::OnSpellStopDashing, self);
    dash.GetDirection = std::bind_front(&Spell::GetDashDirection, self);
    dash.GetSpeed = std::bind_front(&Spell::GetDashSpeed, self);
    dash.GetEstimateDistance = std::bind_front(&Spell::GetDashEstimateDistance, self);
    dash.GetCalculatedDistance = std::bind_front(&Spell::GetCalculateDistance, self);
    return dash;
}

AttackableUnit* Spell::GetDashTarget() const {
    return SpellData.DashSelfUseOnly ? Owner.Get() : castInfo->Target.Get();
}

glm::vec3 Spell::GetDashDirection() {
    return {castInfo->CastDirection.x, 0, castInfo->CastDirection.z};
}

float Spell::GetCalculateDistance() {
    const AttackableUnit& unit = *GetDashTarget();
    const glm::vec3 start = unit.Position();
    const glm::vec3 end = start + GetDashDirection() * GetDashEstimateDistance();
    const GameObjectMovementController& mover = *unit.MoveController();
    return glm::distance(
        start, GameplayHelper::GetDashFinalPosition(start, end, mover.CharacterRadius(), mover.GetObstacleLayerMask()));
}

void Spell::OnSpellStartDashing(DashMetaData& dash) {
    TellScripts(&ISpellScript::OnSpellStartDashing, dash);
}

void Spell::OnSpellDashing(DashMetaData& dash) {
    TellScripts(&ISpellScript::OnSpellDashing, dash);
    if (SpellData.MaxDashHitCount >= 0 && dash.HitCount >= SpellData.MaxDashHitCount) return;
    if (Has(SpellData.ApplyEffectType, ApplyEffectType::OnDashing) &&
        Has(SpellData.AOEApplyType, SpellAOEApplyType::WhileDashing)) {
        HitDashArea(dash);
    }
}

void Spell::OnSpellStopDashing(DashMetaData& dash) {
    TellScripts(&ISpellScript::OnSpellStopDashing, dash);
    PlayOwnerAnimation(SpellData.FinishCastAnimation, SpellData.FinishCastAnimationSpeed);
    CoolDownOrReload();

    const AttackableUnit* unit = GetDashTarget();
    if (!unit || !Has(SpellData.AOEApplyType, SpellAOEApplyType::OnStopDashing)) return;
    PlayAoeEffects({.position = unit->Position()}, nullptr);
    if (Has(SpellData.ApplyEffectType, ApplyEffectType::OnAOE)) HitDashArea(dash);
}

void Spell::HitDashArea(DashMetaData& dash) {
    const AttackableUnit* unit = GetDashTarget();
    if (!unit) return;
    const auto cast = castInfo;
    ApplyAoe(unit->Position(), cast->CastDirection, [&](const Units& targets) {
        ApplyDashAoeEffect(cast, dash, targets, nullptr,
                           GetListEffectBuffByPhase(cast->AffectBuffs, *this, ApplyEffectType::OnCast));
    });
}

void Spell::ApplyDashAoeEffect(const std::shared_ptr<CastInfo>& cast, DashMetaData& dash, const Units& targets,
                               SpellProjectile* projectile, Ids buffs) {
    for (const auto& unit : targets) {
        if (!unit || !ValidateTarget(unit.Get())) continue;
        if (std::ranges::count(dash.ObjectsHit, unit.Get(), &engine::Ref<InGameObject>::Get) == 0) {
            dash.ObjectsHit.emplace_back(unit);
        } else if (!SpellData.AllowDashHitSameTarget) {
            continue;
        }
        ++dash.HitCount;
        ApplyEffect(cast, *unit, projectile, buffs);
    }
}

void Spell::BreakOffDash() {
    AttackableUnit* unit = dashingUnit ? dashingUnit.Get() : GetDashTarget();
    if (!unit) return;
    ResetAnimationTrigger(unit, SpellData.DashAnimation);
    unit->StopDashing();
    unit->MoveController()->Clear();
}

/// A thrown unit that returns to its pool in mid-air never reports the end of its dash.
void Spell::EndDashOfLostUnit() {
    if (!dashingUnit.IsGone()) return;
    dashingUnit = nullptr;
    CoolDownOrReload();
}

} // namespace game
