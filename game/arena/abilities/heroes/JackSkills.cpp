/*
 * Each skill here takes Jack's head at its trigger and must give it back through RestoreHead,
 * whether the channel runs out or he dies. The first skill steers the head around him, the second
 * throws it and lets it cling to a victim, and both then draw it back to the neck with
 * PullHeadBack. The third spawns no head and spends its channel lobbing fireballs. Death after the
 * trigger goes through End, which each skill defines to skip what is left. The flag hasTakenHead,
 * set at the trigger and cleared in RestoreHead, marks the span in which this holds.
 */
#include "game/arena/abilities/heroes/JackSkills.h"

#include "game/arena/abilities/framework/SpellChecks.h"
#include "game/arena/abilities/heroes/SkillProjectiles.h"
#include "game/arena/core/Milliseconds.h"
#include "game/arena/core/PresentationEvents.h"
#include "game/arena/entities/content/BuffRecord.h"
#include "game/arena/session/core/GameController.h"
#include "game/core/MathHelper.h"

using game::MathHelper;

namespace arena {

// What all three share

void BaseJackSkill::DoSetSpellOwner(engine::Ref<ArenaCharacter> character) {
    HeroActiveSpell::DoSetSpellOwner(character);
    // The cast gives null for any other kind of character, and the trigger uses jackHero directly,
    // so these skills may be given to a JackHero alone.
    jackHero = dynamic_cast<JackHero*>(character.Get());
}

void BaseJackSkill::SetActive(bool value) {
    HeroActiveSpell::SetActive(value);
    // Removing first keeps a repeated activation from adding a second listener, which would call
    // End twice for one death.
    StopListening(CoreGameplayEventID::CharacterDie, this, &BaseJackSkill::OnCharacterDie);
    if (value) Listen(CoreGameplayEventID::CharacterDie, this, &BaseJackSkill::OnCharacterDie);
}

void BaseJackSkill::OnCharacterDie(const CharacterDieData& data) {
    // The event tells of other characters' deaths too, hence the test of the victim. Before the
    // trigger there is no head to give back, and End must not run.
    if (hasTakenHead && data.victim == spellOwner.Get()) End();
}

void BaseJackSkill::SetLocked(bool value) {
    isLocked = value;
    onLockStatusChanged.Post(value);
}

void BaseJackSkill::TriggerCast() {
    PlayFinishCastAnimation();
    hasTakenHead = true;
    // PullHeadBack counts on from this value, so a leftover from the last cast would cut the
    // head's way back short.
    moveHeadToBodyTime = 0;
    jackHero->LockOtherSkills(this);
    jackHero->ClearCastingSpell(*this);
    jackHero->HideHead();
}

void BaseJackSkill::RestoreHead() {
    // Cleared before IsHeadTaken is asked, so that this skill no longer counts as a holder. If
    // another skill still has the head, it stays hidden.
    hasTakenHead = false;
    if (!jackHero->IsHeadTaken()) jackHero->ShowHead();
    jackHero->UnlockSkills();
}

bool BaseJackSkill::PullHeadBack(ArenaProjectile* head, int duration, float delta) {
    // The time runs even without a head, so a skill whose projectile is gone still comes to its
    // end.
    moveHeadToBodyTime = CountUp(moveHeadToBodyTime, delta, duration);
    if (moveHeadToBodyTime == duration) return true;
    if (head) {
        const float share = static_cast<float>(moveHeadToBodyTime) / static_cast<float>(duration);
        // The blend starts from where the head is now, not from where it turned back, so the
        // shares compound and it closes in fast. With duration 400, frames of 100 ms and Jack
        // standing still, the shares 0.25, 0.5 and 0.75 leave 75%, 37.5% and about 9% of the way;
        // the fourth frame returns true without moving it. Reading his position anew lets the head
        // follow him.
        head->SetPosition(glm::mix(head->Position(), spellOwner->Position(), share));
        head->SetRotation(spellOwner->Rotation());
    }
    return false;
}

bool BaseJackSkill::IsLivingTargetUnit(ArenaEntity* entity) const {
    if (!entity || entity->Tag() != EntityTag::Unit || entity->Team() == ArenaTeam::Undefined) return false;
    return !HasDied(*entity) && ValidateTeam(*entity);
}

// The circling head

void JackSkill1Data::Check(RecordCheck& check) const {
    ScriptableBaseSpellData::Check(check);
    check.Template<JackSkill1>(templates::spell, spellControllerName);
    CheckProjectile<JackSkill1Head>(check, headProjectileID);
    check.Record(records::vfx, hitVfxId);
    // One index reads both lists, and the first cast reads entry 0.
    check.Require(!orbitDistances.empty() && orbitDistances.size() == orbitSpeeds.size(),
                  "orbitDistances and orbitSpeeds must be equally long, and not empty");
}

void JackSkill1::Execute(const glm::vec3& direction, ArenaEntity* target) {
    // A recast changes the ring of the running channel and skips the base's Execute, so no new
    // cast begins.
    if (AbleToRecast()) return SwitchOrbitRadius();
    BaseJackSkill::Execute(direction, target);
}

void JackSkill1::ProcessExecuteData(const glm::vec3&, ArenaEntity*) {
    // The input is ignored: the head starts in the direction he already faces.
    selectedDirection = spellOwner->FaceDirection();
    selectedPosition = spellOwner->Position();
    selectedTarget = nullptr;
}

void JackSkill1::ChangeToCasting() {
    // No ring yet, so the first switch grows the orbit from radius and speed 0 and lands on ring
    // 0.
    currentOrbitIndex = -1;
    isFinishSkill = false;
    BaseJackSkill::ChangeToCasting();
}

void JackSkill1::TriggerCast() {
    BaseJackSkill::TriggerCast();
    const glm::vec3 offset = GetProjectileOffsetPosition(selectedDirection, Data().launchHeadPositionOffset);
    jackHead = SpawnProjectile(Data().headProjectileID, spellOwner->Position() + offset,
                               engine::Rotation::Facing(selectedDirection));
    if (jackHead) {
        jackHead->onHit.Add(this, &JackSkill1::OnHeadHit);
        jackHead->Launch({.speed = -1});
    }
    SwitchOrbitRadius();
}

// Moves on by one ring and returns to the first after the last. With distances 2000 and 4000 and
// speeds 180000 and 90000, the trigger blends from (0, 0) to (2, 180), the first recast to (4,
// 90), and the second back to (2, 180).
void JackSkill1::SwitchOrbitRadius() {
    const JackSkill1Data& data = Data();
    const auto radiusAndSpeed = [&](int ring) {
        return ring < 0 ? glm::vec2(0) : glm::vec2(data.orbitDistances.at(ring), data.orbitSpeeds.at(ring)) / 1000.0f;
    };
    // Must be read before the index moves on. It holds the full values of the ring being left,
    // even if the blend towards that ring was still under way.
    const glm::vec2 from = radiusAndSpeed(currentOrbitIndex);
    if (++currentOrbitIndex >= std::ssize(data.orbitDistances)) currentOrbitIndex = 0;

    // Two running tweens would both write the radius and speed.
    changeOrbitTween.Kill();
    changeOrbitTween = engine::TweenValue(*this, from, radiusAndSpeed(currentOrbitIndex),
                                          static_cast<float>(data.changeOrbitDuration) / 1000, [this](glm::vec2 orbit) {
                                              currentOrbitRadius = orbit.x;
                                              currentOrbitSpeed = orbit.y;
                                          });
}

void JackSkill1::ChannelingUpdate(float delta) {
    if (!isFinishSkill) {
        BaseJackSkill::ChannelingUpdate(delta);
        Circle(delta);
    } else if (PullHeadBack(jackHead.Get(), Data().goToNeckDuration, delta)) {
        End();
    }
}

void JackSkill1::Circle(float delta) {
    if (!jackHead) return;
    // Degrees a second times seconds: at 180 and a frame of 0.02 s the head moves on by 3.6
    // degrees. The remainder drops whole turns from one step, which would not change where the
    // head ends up.
    currentOrbitAngle += std::fmod(currentOrbitSpeed * delta, 360.0f);
    const glm::vec3 outwards = engine::Rotation::DirectionOf(currentOrbitAngle);
    // Set from his present position in each frame, so the ring travels with him.
    jackHead->SetPosition(spellOwner->Position() + outwards * currentOrbitRadius);
    jackHead->SetRotation(engine::Rotation::Towards(-outwards));
}

void JackSkill1::FinishChannel() {
    isFinishSkill = true;
    PlayFinishChannelAnimation();
    // He is free of the channel's locks while the head is still on its way back.
    ReleaseChannelLocks();
}

// Reached when the head is back, and directly when he dies, in which case the head vanishes
// wherever it is.
void JackSkill1::End() {
    if (jackHead) jackHead->SetRemoved();
    RestoreHead();
    EndExecution();
}

void JackSkill1::OnHeadHit(ArenaEntity& entity, ArenaProjectile& head) {
    if (!ValidateTarget(&entity)) return;
    const IArenaAttackableEntity* attackable = entity.AsAttackable();
    // A target that cannot take damage now gets neither the effect nor the damage. An entity that
    // is not attackable passes this test.
    if (attackable && !attackable->CanTakeDamage()) return;
    RaiseShowVfx({.vfxId = Data().hitVfxId, .position = head.Position()});
    ApplyDamage(RawDamage(), entity);
}

// The thrown head

void JackSkill2Data::Check(RecordCheck& check) const {
    ScriptableBaseSpellData::Check(check);
    check.Template<JackSkill2>(templates::spell, spellControllerName);
    CheckProjectile<JackSkill2Head>(check, headProjectileID);
    check.Record(records::buff, applyBuffId);
}

void JackSkill2::ChangeToCasting() {
    // Left set from the last throw, this would make OnHeadHit ignore the new head's touches.
    isHeadTurningBackToNeck = false;
    FaceSelectedDirection();
    BaseJackSkill::ChangeToCasting();
}

void JackSkill2::TriggerCast() {
    BaseJackSkill::TriggerCast();
    const JackSkill2Data& data = Data();
    const glm::vec3 direction = Normalized(selectedDirection);
    const glm::vec3 offset = GetProjectileOffsetPosition(direction, data.launchHeadPositionOffset);
    jackHead = SpawnProjectile<JackSkill2Head>(data.headProjectileID, spellOwner->Position() + offset,
                                               engine::Rotation::Facing(direction));
    // Without a head the skill goes straight to its way back, so that ChannelingUpdate still ends
    // the channel and unlocks the others after goToNeckDuration.
    if (!jackHead) return OnHeadFinishJourney();
    jackHead->onHit.Add(this, &JackSkill2::OnHeadHit);
    // The head may outlive the skill, so the callback holds a reference that it can test, not a
    // bare pointer.
    jackHead->onFinishJourney = [skill = engine::Ref<JackSkill2>(this)] {
        if (skill) skill->OnHeadFinishJourney();
    };
    jackHead->Launch({.lifeTime = data.headFlyLifeTime, .speed = data.headFlySpeed});
}

void JackSkill2::OnHeadHit(ArenaEntity& entity, ArenaProjectile&) {
    // One victim a throw: touches count neither while the head clings nor on its way back.
    if (isHeadTurningBackToNeck || isAttachingToTarget || !ValidateTarget(&entity)) return;
    const ScriptableBaseBuffData* buff = AContentProvider::Instance()->GetBuffData(Data().applyBuffId);
    isAttachingToTarget = true;
    attachingTarget = &entity;
    // Without a record the time is 0, and the next update sends the head back.
    attachingTime = buff ? buff->duration : 0;
    if (IArenaAttackableEntity* victim = entity.AsAttackable())
        victim->onUnitDie.Add(this, &JackSkill2::OnHeadFinishJourney);
    jackHead->AttachToTarget(entity);
    GiveBuff(entity, Data().applyBuffId); // last, since its first bite may kill and so send the head back
}

// The one way into the return, whether the flight ended, the victim died, the clinging time ran
// out, the spawn failed or Jack died. A repeated call finds no victim left and just turns the head
// back again.
void JackSkill2::OnHeadFinishJourney() {
    // The listener must go before attachingTarget is cleared. Otherwise this victim's later death
    // would call back a head from another throw.
    if (IArenaAttackableEntity* victim = attachingTarget ? attachingTarget->AsAttackable() : nullptr)
        victim->onUnitDie.Remove(this, &JackSkill2::OnHeadFinishJourney);
    attachingTarget = nullptr;
    isAttachingToTarget = false;
    isHeadTurningBackToNeck = true;
    if (jackHead) jackHead->TurnBackToNeck();
}

void JackSkill2::ChannelingUpdate(float delta) {
    // The base's update is not called here, so nothing but the head's return or his death ends the
    // channel.
    if (isHeadTurningBackToNeck && PullHeadBack(jackHead.Get(), Data().goToNeckDuration, delta)) return FinishChannel();
    if (!isAttachingToTarget) return;
    attachingTime = CountDown(attachingTime, delta);
    if (attachingTime == 0) OnHeadFinishJourney();
}

void JackSkill2::FinishChannel() {
    if (jackHead) jackHead->SetRemoved();
    RestoreHead();
    BaseJackSkill::FinishChannel();
}

void JackSkill2::End() {
    // Frees the victim from its listener and clears the clinging state; the next call then ends
    // the channel without waiting for the flight home.
    OnHeadFinishJourney();
    FinishChannel();
}

// The fireballs

void JackSkill3Data::Check(RecordCheck& check) const {
    ScriptableBaseSpellData::Check(check);
    check.Template<JackSkill3>(templates::spell, spellControllerName);
    CheckProjectile<ParabolaProjectile>(check, fireballProjectileID);
    check.Record(records::buff, applyBuffId);
    for (const std::string& vfxId : {muzzleVfxId, aoeVfxId, hitVfxId}) check.Record(records::vfx, vfxId);
    check.Require(fireballCount > 0 && fireballSpeed > 0, "fireballCount and fireballSpeed must be above 0");
}

void JackSkill3::ChangeToChanneling() {
    currentLaunchFireballTime = 0;
    BaseJackSkill::ChangeToChanneling();
}

void JackSkill3::ChannelingUpdate(float delta) {
    // A channel of 3000 ms with 5 fireballs gives one each 600 ms, the first after 600 ms and not
    // at the start.
    const int launchFireballInterval = channelDuration / std::max(Data().fireballCount, 1);
    currentLaunchFireballTime = CountUp(currentLaunchFireballTime, delta, launchFireballInterval);
    if (currentLaunchFireballTime == launchFireballInterval) {
        currentLaunchFireballTime = 0;
        LaunchFireball();
    }
    // Comes after the launch, since it may end the channel and the fireball due in the last frame
    // should still fly.
    BaseJackSkill::ChannelingUpdate(delta);
}

void JackSkill3::FinishChannel() {
    // End leads here too, so the head comes back in the same way after a full channel and after
    // his death.
    RestoreHead();
    BaseJackSkill::FinishChannel();
}

glm::vec3 JackSkill3::PickAimPoint() const {
    const glm::vec3 center = spellOwner->Position();
    const float range = Data().castRange;
    const Entities inRange = AGameController::Instance()->FilterEntity([&](ArenaEntity& entity) {
        return ValidateTarget(&entity) && glm::distance(entity.Position(), center) <= range;
    });
    // The index relies on the integer Random leaving out its upper bound; were it included, the
    // pick could run past the end.
    if (!inRange.empty()) return inRange[MathHelper::Random(0, static_cast<int>(inRange.size()))]->Position();
    // With nobody in range, a point in a square around him, whose sides are as long as the range:
    // for 10, up to 5 either way on x and z. Even a corner, about 7.1 away, lies within range.
    return center + glm::vec3{MathHelper::Random(-range / 2, range / 2), 0, MathHelper::Random(-range / 2, range / 2)};
}

void JackSkill3::LaunchFireball() {
    const JackSkill3Data& data = Data();
    // Picked anew for each fireball but fixed at its launch, so a unit that moves on can escape
    // it.
    const glm::vec3 aimPoint = PickAimPoint();
    const glm::vec3 neck = spellOwner->Position() + data.launchFireballPositionOffset;
    RaiseShowVfx({.vfxId = data.muzzleVfxId, .position = neck, .attachTarget = spellOwner});
    auto* fireball = SpawnProjectile<ParabolaProjectile>(data.fireballProjectileID, neck,
                                                         engine::Rotation::Facing(aimPoint - spellOwner->Position()));
    if (!fireball) return;
    fireball->onDie.Add(this, &JackSkill3::OnProjectileDie);
    fireball->SetTargetPosition(aimPoint);
    fireball->Launch({.speed = data.fireballSpeed});
}

// The fireball itself does no damage here: it gives the buff to those around the place where it
// ended. The burst is shown even if it reached nobody.
void JackSkill3::OnProjectileDie(ArenaProjectile& fireball) {
    const JackSkill3Data& data = Data();
    const float radius = FromThousandths(data.fireballAoeRadius);
    for (ArenaEntity* unit : ValidTargets(OverlapsSphere(fireball.Position(), radius))) {
        RaiseShowVfx(
            {.vfxId = data.hitVfxId, .position = unit->Position(), .rotation = unit->Rotation(), .attachTarget = unit});
        GiveBuff(*unit, data.applyBuffId);
    }
    RaiseShowVfx({.vfxId = data.aoeVfxId, .position = fireball.Position()});
}

} // namespace arena
