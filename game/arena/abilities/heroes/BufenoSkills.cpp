/*
 * These are three close-range skills: a blow in a rectangle ahead, a shield with a blast around
 * its owner, and a charge. The first two do their work in one step at the cast's trigger. The
 * charge lasts as long as its channel: every update speeds him up and moves him, while contact
 * events from his collider hurt targets or, at a wall, throw him back and end it. What the charge
 * sets up on entering the channel is undone in FinishChannel, which all its endings after the cast
 * go through.
 */
#include "game/arena/abilities/heroes/BufenoSkills.h"

#include "engine/core/Rotation.h"
#include "engine/physics/Layers.h"
#include "engine/physics/Separation.h"
#include "game/arena/core/Milliseconds.h"
#include "game/arena/core/PresentationEvents.h"
#include "game/arena/entities/body/ColliderDetector.h"
#include "game/arena/entities/body/EntityTransform.h"
#include "game/arena/entities/content/RecordCheck.h"
#include "game/arena/world/props/HardProp.h"

namespace arena {

// The strike

void BufenoSkill1Data::Check(RecordCheck& check) const {
    ScriptableBaseSpellData::Check(check);
    check.Template<BufenoSkill1>(templates::spell, spellControllerName);
    check.Record(records::buff, buffEffectId);
    check.Record(records::vfx, aoeVfxId);
}

void BufenoSkill1::ChangeToCasting() {
    FaceSelectedDirection();
    HeroActiveSpell::ChangeToCasting();
}

void BufenoSkill1::TriggerCast() {
    const glm::vec3 position = spellOwner->Position();
    ApplyAoe(position, selectedDirection);
    RaiseShowVfx(
        {.vfxId = Data().aoeVfxId, .position = position, .rotation = engine::Rotation::Facing(selectedDirection)});
    HeroActiveSpell::TriggerCast();
}

void BufenoSkill1::ApplyAoe(const glm::vec3& position, const glm::vec3& direction) {
    const BufenoSkill1Data& data = Data();
    // The offset turns with the strike, so the rectangle keeps its place in front of him whichever
    // way he faces.
    const glm::vec3 center = position + GetProjectileOffsetPosition(direction, data.aoeOffset);
    const float damage = RawDamage();
    for (ArenaEntity* target : ValidTargets(OverlapsRect(center, direction, data.aoeSize))) {
        ApplyDamage(damage, *target);
        GiveBuff(*target, data.buffEffectId);
    }
}

// The shield and its blast

void BufenoSkill2Data::Check(RecordCheck& check) const {
    ScriptableBaseSpellData::Check(check);
    check.Template<BufenoSkill2>(templates::spell, spellControllerName);
    check.Record(records::buff, knockBackBuffId);
    check.Record(records::buff, shieldBuffId);
}

void BufenoSkill2::TriggerCast() {
    GiveBuff(*spellOwner, Data().shieldBuffId);
    ReportSelfBuff();
    ApplyAoe(spellOwner->Position());
    SelfBuffSpell::TriggerCast();
}

void BufenoSkill2::ApplyAoe(const glm::vec3& position) {
    const float damage = RawDamage();
    for (ArenaEntity* target : ValidTargets(OverlapsSphere(position, FromThousandths(Data().aoeRadius)))) {
        ApplyDamage(damage, *target);
        // Pushes each target straight away from the centre: from (2, 0, 0), one at (5, 0, 4) is
        // sent along (0.6, 0, 0.8).
        GiveBuff(*target, Data().knockBackBuffId, Normalized(target->Position() - position));
    }
}

void BufenoSkill2::Interrupt() {
    // An interruption hurries the cast to its end instead of dropping it. After the trigger,
    // shield and blast are already out and nothing is left to do.
    if (IsBeforeTrigger()) FinishCast();
}

// The charge

void BufenoSkill3Data::Check(RecordCheck& check) const {
    ScriptableBaseSpellData::Check(check);
    check.Template<BufenoSkill3>(templates::spell, spellControllerName);
    check.Record(records::buff, selfKnockbackBuffId);
    check.OptionalRecord(records::vfx, chargeVfxId);
}

// The layer, the contact handler and the effect set here each have their counterpart in
// FinishChannel. Anything added must be undone there too.
void BufenoSkill3::ChangeToChanneling() {
    spellOwner->SetObjectLayer(Data().dashingLayer.LayerIndex());
    currentSpeedScale = 0;
    HeroActiveSpell::ChangeToChanneling();
    spellOwner->Detector()->onTriggerEnter.Add(this, &BufenoSkill3::OnContact);
    chargeVfx.Show(Data().chargeVfxId, *spellOwner);
}

void BufenoSkill3::ChannelingUpdate(float delta) {
    HeroActiveSpell::ChannelingUpdate(delta);

    const BufenoSkill3Data& data = Data();
    // The scale is in thousandths and climbs from 0 to its maximum in each charge: at 1500, a base
    // speed of 4 becomes 6.
    currentSpeedScale =
        CountUp(currentSpeedScale, static_cast<float>(data.speedAccelerate) * delta, data.maxSpeedScale);
    const float baseSpeed = spellOwner->Stats().GetStatBaseValue(CharacterStatType::MoveSpeed);
    // The facing is read anew on each update, so turning bends the charge.
    spellOwner->Transform()->MoveDirection(spellOwner->FaceDirection(), baseSpeed * FromThousandths(currentSpeedScale));
}

void BufenoSkill3::OnContact(engine::Collider& other, ColliderDetector&) {
    ArenaEntity* entity = ColliderDetector::EntityOf(other);
    // A collider without an entity gives null here as well, so it is never taken for a wall.
    const auto* prop = dynamic_cast<const IStaticMapProp*>(entity);
    if (prop && !prop->Walkable()) {
        GiveBuff(*spellOwner, Data().selfKnockbackBuffId, ReboundFrom(*entity, other));
        return FinishChannel();
    }
    // Contacts are reported on entry, so a target is hurt when he runs into it and not on each
    // tick of overlap. The charge goes on through it.
    if (ValidateTarget(entity)) ApplyDamage(RawDamage(), *entity);
}

glm::vec3 BufenoSkill3::ReboundFrom(const ArenaEntity& wall, const engine::Collider& wallCollider) const {
    // The middle of an outer wall lies far to the side, and would throw him along it.
    if (dynamic_cast<const LevelBoundary*>(&wall))
        return engine::FindSeparation(spellOwner->Detector()->GetCollider()->Placed(), wallCollider.Placed()).normal;
    // For other props, the line from their middle to him is direction enough.
    return Normalized(spellOwner->Position() - wall.Position());
}

// Called at the channel's end, on hitting a wall and from Cancel, sometimes twice for one charge;
// the state test lets the clean-up run once.
void BufenoSkill3::FinishChannel() {
    if (CurrentState() != BaseSpellState::Channeling) return; // the rebound has interrupted it already
    spellOwner->SetObjectLayer(engine::Layers::Find(Const::DEFAULT_CHARACTER_LAYER));
    spellOwner->Detector()->onTriggerEnter.Remove(this, &BufenoSkill3::OnContact);
    chargeVfx.Hide();
    HeroActiveSpell::FinishChannel();
}

void BufenoSkill3::Cancel() {
    // During the cast none of the charge's set-up exists yet, so ending the execution is enough.
    // In idle or cooldown the call below does nothing.
    if (CurrentState() == BaseSpellState::Casting) return EndExecution();
    FinishChannel();
}

} // namespace arena
