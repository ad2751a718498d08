/*
 * A buff, a leap and a fan of knives are carried out here. The leap is the involved one: the
 * server moves its owner along a flat line from start to landing point and deals the blow there,
 * while clients receive the same two points and a duration, run their own progress and raise only
 * the model. Both sides measure the path with the same method, so the height agrees. Landing and
 * interruption share one ending, which restores the collision layer and tells clients to put the
 * model down. The knives are independent projectiles that report their hits back to the skill.
 */
#include "game/arena/abilities/heroes/BuckSkills.h"

#include "engine/core/Rotation.h"
#include "engine/core/Time.h"
#include "engine/physics/Layers.h"
#include "game/arena/abilities/framework/SpellChecks.h"
#include "game/arena/core/PresentationEvents.h"
#include "game/arena/entities/body/EntityCollider.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace arena {

// The buff

void BuckSkill1Data::Check(RecordCheck& check) const {
    ScriptableBaseSpellData::Check(check);
    check.Template<BuckSkill1>(templates::spell, spellControllerName);
    check.Record(records::buff, buffEffectId);
}

void BuckSkill1::TriggerCast() {
    // The buff goes to the owner whatever was aimed at, and is in place before it is reported.
    GiveBuff(*spellOwner, Data().buffEffectId);
    ReportSelfBuff();
    SelfBuffSpell::TriggerCast();
}

// The leap

void BuckSkill2Data::Check(RecordCheck& check) const {
    ScriptableBaseSpellData::Check(check);
    check.Template<BuckSkill2>(templates::spell, spellControllerName);
    check.Record(records::buff, buffEffectId);
    check.Record(records::buff, vulnerableBuffId);
    check.Record(records::vfx, aoeVfxId);
    check.Record(records::vfx, dashVfxId);
    // Speed and range are divisors in StartDashing and MeasureDash. The channel's clock is scaled
    // by channelDuration; at 0 the landing animation would count as due from the start.
    check.Require(dashSpeed > 0 && castRange > 0 && channelDuration > 0,
                  "dashSpeed, castRange and channelDuration must be above 0");
}

void BuckSkill2::ChangeToCasting() {
    FaceSelectedDirection();
    finishChannelAnimationPlayed = false;
    SelfBuffSpell::ChangeToCasting();
}

// Reached at the normal end of the cast and also from Interrupt. The path is measured before the
// channel starts, since the channel's updates depend on it.
void BuckSkill2::FinishCast() {
    StartDashing();
    StartChannel();
}

void BuckSkill2::StartDashing() {
    const BuckSkill2Data& data = Data();
    const glm::vec3 start = spellOwner->Position();
    RaiseShowVfx({.vfxId = data.dashVfxId, .position = start, .attachTarget = spellOwner});

    progress = 0;
    initPosition = {start.x, 0, start.z};
    // The aimed point is first turned into one where he can land. Both ends are then flattened to
    // height 0, so the distance is purely horizontal.
    selectedPosition = LandingTowards(selectedPosition);
    selectedPosition.y = 0;
    MeasureDash();
    spellOwner->SetObjectLayer(data.dashLayer.LayerIndex());
    // Clients get the real flight time as their channel duration: 6 units at a dashSpeed of 12000,
    // which is 12 units a second, take 500 ms.
    ClientRpcSyncStartDashing(initPosition, selectedPosition,
                              Truncate(dashDistance * 1000 / FromThousandths(data.dashSpeed)));
}

void BuckSkill2::MeasureDash() {
    const BuckSkill2Data& data = Data();
    dashDistance = glm::distance(initPosition, selectedPosition);
    // Longer leaps go higher. With heights of 1000 and 3000 and a range of 10, a leap of 5 units
    // peaks at 2 units; beyond the range the height stops growing.
    dashHeight = std::lerp(FromThousandths(data.minDashHeight), FromThousandths(data.maxDashHeight),
                           std::clamp(dashDistance / data.castRange, 0.0f, 1.0f));
}

void BuckSkill2::Advance(float delta) {
    const float speed = FromThousandths(Data().dashSpeed);
    // Progress is a share of the path: at 12 units a second over 6 units, a tick of 0.05 s adds
    // 0.1. A leap on the spot is complete at once, which also avoids dividing by 0.
    progress = dashDistance > 0 ? std::min(progress + speed / dashDistance * delta, 1.0f) : 1;
}

// The flight is timed by `progress`; the channel's clock only follows it.
void BuckSkill2::ChannelingUpdate(float delta) {
    Advance(delta);
    // Compares percentages without dividing: at 80 percent of a 1000 ms channel, the animation is
    // due once the clock reads 800. The clock still holds the previous tick's value here.
    const bool isLanding = currentChannelTime * 100 >= Data().finishAnimationPlayTime * channelDuration;
    if (isLanding && !std::exchange(finishChannelAnimationPlayed, true)) PlayFinishChannelAnimation();
    currentChannelTime = Truncate(progress * static_cast<float>(channelDuration));
    // An exact comparison works because Advance caps progress at 1.
    if (progress == 1) FinishChannel();
    spellOwner->SetPosition(glm::mix(initPosition, selectedPosition, progress));
}

void BuckSkill2::FinishChannel() {
    const glm::vec3 position = spellOwner->Position();
    // The blow belongs here and not in EndDash, which an interrupted leap also goes through.
    ApplyAoe(position);
    RaiseShowVfx({.vfxId = Data().aoeVfxId, .position = position});
    EndDash();
}

void BuckSkill2::ApplyAoe(const glm::vec3& position) {
    const Entities targets = ValidTargets(OverlapsSphere(position, FromThousandths(Data().aoeRadius)));
    // Landing among nobody costs nothing: he becomes vulnerable only if there is a target.
    if (targets.empty()) return;
    GiveBuff(*spellOwner, Data().vulnerableBuffId);
    ReportSelfBuff();
    // Worked out once, so that everyone hit takes the same raw damage whatever the buffs given in
    // the loop do.
    const float damage = RawDamage();
    for (ArenaEntity* target : targets) {
        ApplyDamage(damage, *target);
        GiveBuff(*target, Data().buffEffectId);
    }
}

// The common end of a leap, landed or interrupted. Without the layer reset he would keep the
// dash's collisions afterwards.
void BuckSkill2::EndDash() {
    spellOwner->SetObjectLayer(engine::Layers::Find(Const::DEFAULT_CHARACTER_LAYER));
    EndExecution();
    ClientRpcFinishChannel();
}

// Nobody can walk out of the middle of a pond, so over a blocker he comes down on its nearer side.
glm::vec3 BuckSkill2::NearestFooting() const {
    const glm::vec3 here = spellOwner->Position();
    const float radius = spellOwner->EntityCollider()->GetBoundaryRadius();
    const glm::vec3 behind = ValidatePosition(initPosition, here, radius);
    const glm::vec3 ahead = ValidatePosition(selectedPosition, here, radius);
    // Ahead wins only when strictly nearer, so a tie sends him back towards the start. With
    // footing 1.5 units ahead and 2 behind, he goes ahead.
    return glm::distance(here, ahead) < glm::distance(here, behind) ? ahead : behind;
}

// The order of the cases matters. A leap in progress is put down on valid ground; a death during
// the cast just ends it, and must be tested before the last case, which would send the dead man
// leaping. A cast past its trigger is left to run.
void BuckSkill2::Interrupt() {
    if (CurrentState() == BaseSpellState::Channeling) {
        spellOwner->SetPosition(NearestFooting());
        return EndDash();
    }
    if (CurrentState() == BaseSpellState::Casting && spellOwner->IsDead()) return EndExecution();
    if (IsBeforeTrigger()) FinishCast();
}

// The leap on a client

void BuckSkill2::OnFrame() {
    // The server moves the real position and needs no model offset. On a client the spell's data
    // may not be there yet, and Advance reads it.
    if (IsServer() || !spellData || CurrentState() != BaseSpellState::Channeling) return;
    Advance(engine::Time::Delta());
    const float fromMiddle = progress - 0.5f;
    // A parabola over the flight: 0 at both ends, the full dashHeight in the middle, and three
    // quarters of it at progress 0.25.
    SetSpellOwnerGraphic({0, dashHeight * (1 - 4 * fromMiddle * fromMiddle), 0});
}

void BuckSkill2::DoStartDashing(glm::vec3 from, glm::vec3 to, int duration) {
    progress = 0;
    DoSyncDashData(from, to, 0, duration);
}

void BuckSkill2::DoSyncDashData(glm::vec3 from, glm::vec3 to, int channelTime, int duration) {
    initPosition = from;
    selectedPosition = to;
    currentChannelTime = channelTime;
    channelDuration = duration;
    // The height depends on the spell's data, so without it only the path and times are stored.
    if (spellData) MeasureDash();
}

void BuckSkill2::DoFinishChannel() {
    dashHeight = 0; // the synced state may arrive later than this call
    SetSpellOwnerGraphic(glm::vec3(0));
}

// Moves the model relative to its entity, whose own position stays on the ground.
void BuckSkill2::SetSpellOwnerGraphic(const glm::vec3& localPosition) const {
    if (spellOwner && spellOwner->GraphicHolder())
        spellOwner->GraphicHolder()->GetTransform().SetLocalPosition(localPosition);
}

void BuckSkill2::ServerSyncData(engine::ConnectionId connection) {
    SelfBuffSpell::ServerSyncData(connection);
    // Gives a single connection the path as well as the base state, because the start of the dash
    // was announced only to those observing then.
    TargetRpcSyncDashData(connection, initPosition, selectedPosition, CurrentChannelTime(), channelDuration);
}

void BuckSkill2::ApplySyncSpellData(const BaseArenaSpellSyncData& data) {
    SelfBuffSpell::ApplySyncSpellData(data);
    if (!spellData || !spellOwner || CurrentState() == BaseSpellState::Channeling) return;
    // Outside the leap, a trigger still waiting in the animator would play its pose late, so both
    // are cleared.
    for (const std::string& trigger : {spellData->castAnimation, spellData->finishChannelAnimation}) {
        if (!trigger.empty()) spellOwner->ResetTriggerAnimator(trigger);
    }
}

// The knives

void BuckSkill3Data::Check(RecordCheck& check) const {
    ScriptableBaseSpellData::Check(check);
    check.Template<BuckSkill3>(templates::spell, spellControllerName);
    CheckProjectile<BaseWeaponBullet>(check, knifeId);
    check.Record(records::vfx, knifeHitVfxId);
    check.Require(numberOfKnives > 0, "numberOfKnives must be above 0");
}

void BuckSkill3::ChangeToCasting() {
    FaceSelectedDirection();
    HeroActiveSpell::ChangeToCasting();
}

void BuckSkill3::TriggerCast() {
    // All knives leave in the same tick, each with its own hit handling, so several can hurt one
    // target.
    for (int index = 0; index < Data().numberOfKnives; ++index) CreateKnife(index);
    HeroActiveSpell::TriggerCast();
}

void BuckSkill3::CreateKnife(int index) {
    const BuckSkill3Data& data = Data();
    // The aim is turned by this knife's angle in the fan, and the hand offset is turned with it,
    // so each knife starts on its own line.
    const glm::vec3 way = engine::Rotation::FromYaw(CalculateRecoil(index)) * selectedDirection;
    const glm::vec3 hand = spellOwner->Position() + GetProjectileOffsetPosition(way, data.knifePositionOffset);
    auto* knife = SpawnProjectile(data.knifeId, hand, engine::Rotation::Facing(way));
    if (!knife) return;
    // Subscribed before the launch so that no hit goes unheard.
    knife->onHit.Add(this, &BuckSkill3::OnKnifeHit);
    knife->Launch({.lifeTime = data.knifeLifetime, .speed = data.knifeSpeed});
}

void BuckSkill3::OnKnifeHit(ArenaEntity& entity, ArenaProjectile& knife) {
    if (!ValidateTarget(&entity)) return;
    const IArenaAttackableEntity* target = entity.AsAttackable();
    const bool hurts = target && target->CanTakeDamage();
    // A knife flies on past whatever it can neither hurt nor be stopped by. A prop that blocks
    // bullets ends it with the effect but no damage.
    if (!hurts && (!IsStaticMapProp(entity) || LetsBulletsThrough(entity))) return;
    if (hurts) ApplyDamage(RawDamage(), entity);
    knife.SetRemoved();
    RaiseShowVfx({.vfxId = Data().knifeHitVfxId, .position = knife.Position()});
}

} // namespace arena
