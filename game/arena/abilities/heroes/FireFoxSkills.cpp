/*
 * The dash runs as a channel whose length is worked out from the ground to be covered, and lays
 * pieces of burning trail as it goes. The blast shows its effect at a set moment of the cast, then
 * strikes, pushes and buffs at the trigger. The bomb is thrown at the trigger and does its damage
 * later, when the projectile reports its death. The skills extend the base state steps, and their
 * flags and counters are reset as a new cast or channel begins.
 */
#include "game/arena/abilities/heroes/FireFoxSkills.h"

#include "engine/core/Loop.h"
#include "engine/core/Rotation.h"
#include "engine/physics/Layers.h"
#include "game/arena/abilities/framework/SpellChecks.h"
#include "game/arena/abilities/heroes/SkillProjectiles.h"
#include "game/arena/core/PresentationEvents.h"
#include "game/arena/entities/body/EntityTransform.h"

#include <utility>

namespace arena {

// The dash

void FoxSkill1Data::Check(RecordCheck& check) const {
    ScriptableBaseSpellData::Check(check);
    check.Template<FireFoxSkill1>(templates::spell, spellControllerName);
    CheckProjectile<BaseWeaponBullet>(check, trailProjectileID);
    check.Record(records::buff, burnBuffID);
    check.Record(records::sfx, dashSfx);
    // Both are needed as positive numbers: dashSpeed divides the distance in ChangeToChanneling,
    // and a distancePerTrail of 0 would lay a piece in each frame.
    check.Require(dashSpeed > 0 && distancePerTrail > 0, "dashSpeed and distancePerTrail must be above 0");
}

void FireFoxSkill1::ChangeToChanneling() {
    const FoxSkill1Data& data = Data();
    const glm::vec3 start = spellOwner->Position();
    hitEntities.clear();
    dashDistanceInterval = 0;
    spellOwner->SetObjectLayer(data.dashLayer.LayerIndex());
    spellOwner->StopMovement();
    FaceSelectedDirection();
    RaisePlaySfx({.sfxId = data.dashSfx, .position = start, .attachTarget = spellOwner});

    HeroActiveSpell::ChangeToChanneling();
    const glm::vec3 end = LandingTowards(start + Normalized(selectedDirection) * data.castRange);
    // Units times 1000, divided by units a second, give milliseconds. With dashSpeed 20000 and a
    // landing 5 units away that is 5 * 1000 / 20 = 250 ms. A landing nearer than castRange
    // shortens the channel, while the speed stays the same.
    channelDuration = Truncate(glm::distance(start, end) * 1000 / FromThousandths(data.dashSpeed));
}

void FireFoxSkill1::ChannelingUpdate(float delta) {
    HeroActiveSpell::ChannelingUpdate(delta);

    const auto speed = static_cast<float>(Data().dashSpeed);
    spellOwner->Transform()->MoveDirection(Normalized(selectedDirection), speed / 1000);
    // Thousandths a second times seconds give thousandths. At speed 20000 and frames of 0.02 s the
    // count grows by 400, so with distancePerTrail 1000 a piece falls at 1200, in the third frame.
    // The surplus 200 is dropped, and one frame lays at most one piece.
    dashDistanceInterval = Truncate(static_cast<float>(dashDistanceInterval) + speed * delta);
    if (dashDistanceInterval < Data().distancePerTrail) return;
    dashDistanceInterval = 0;
    LayTrail();
}

void FireFoxSkill1::FinishChannel() {
    // The state leaves Channeling at once, so a second Cancel cannot end the dash again. The
    // channel's locks and the casting slot are kept until Recover lets them go.
    ChangeState(BaseSpellState::Cooldown);
    spellOwner->SetObjectLayer(engine::Layers::Find(Const::DEFAULT_CHARACTER_LAYER));
    engine::Start(Recover());
}

engine::Task<> FireFoxSkill1::Recover() {
    constexpr float recoveryTime = 0.1f; // seconds
    co_await engine::Delay(recoveryTime);
    // The owner may have gone during the delay.
    if (!spellOwner) co_return;
    PlayFinishChannelAnimation();
    ReleaseChannelLocks();
    spellOwner->ClearCastingSpell(*this);
}

void FireFoxSkill1::Cancel() {
    if (CurrentState() == BaseSpellState::Channeling) return FinishChannel();
    // Death must be tested before the next line, or a dead owner would start the dash through
    // FinishCast. A living one stopped after the trigger just carries on.
    if (CurrentState() == BaseSpellState::Casting && spellOwner->IsDead()) return EndExecution();
    if (IsBeforeTrigger()) FinishCast();
}

void FireFoxSkill1::LayTrail() {
    ArenaProjectile* piece = SpawnProjectile(Data().trailProjectileID, spellOwner->Position(), glm::quat(1, 0, 0, 0));
    if (!piece) return;
    // The piece is watched before its launch; whoever stands on it is given the buff named by
    // GroundBuffId.
    WatchGround(*piece);
    piece->Launch({.lifeTime = Data().trailLifeTime});
}

// The blast

static constexpr CharacterStatusModifier blastLocks[] = {Const::LOCK_MOVEMENT_STATUS, Const::LOCK_ROTATION_STATUS};

void FoxSkill2Data::Check(RecordCheck& check) const {
    ScriptableBaseSpellData::Check(check);
    check.Template<FireFoxSkill2>(templates::spell, spellControllerName);
    check.Record(records::buff, bonusBuffId);
    check.Record(records::buff, knockbackBuffId);
    check.Record(records::vfx, aoeVfxId);
    check.Record(records::sfx, channelSfxId);
    check.Require(playAoeFrame < castDuration, "playAoeFrame must lie within the cast");
}

void FireFoxSkill2::ChangeToCasting() {
    triggerShowAoe = false;
    SelfBuffSpell::ChangeToCasting();
}

void FireFoxSkill2::CastingUpdate(float delta) {
    // The test is for at least playAoeFrame because frames may step over the exact moment: with
    // 300 and cast times of 290 and 310, the effect comes at 310. The flag is exchanged only once
    // the time has come, and then keeps later frames from showing it again.
    if (currentCastTime >= Data().playAoeFrame && !std::exchange(triggerShowAoe, true)) ShowAoeVfx();
    SelfBuffSpell::CastingUpdate(delta);
}

void FireFoxSkill2::ShowAoeVfx() {
    RaiseShowVfx({.vfxId = Data().aoeVfxId, .position = spellOwner->Position(), .rotation = spellOwner->Rotation()});
    RaisePlaySfx({.sfxId = Data().channelSfxId, .position = spellOwner->Position()});
}

void FireFoxSkill2::TriggerCast() {
    SelfBuffSpell::TriggerCast();
    // Remembers that the locks were added, so that FinishCast takes off just what this cast put
    // on. A cast that ends before its trigger has none to remove.
    holdsBlastLocks = true;
    spellOwner->AddStatusModifiers(blastLocks);
    GiveBuff(*spellOwner, Data().bonusBuffId);
    ReportSelfBuff();
    ApplyAoe();
}

void FireFoxSkill2::ApplyAoe() {
    const glm::vec3 center = spellOwner->Position();
    const float damage = RawDamage();
    for (ArenaEntity* entity : ValidTargets(OverlapsSphere(center, FromThousandths(Data().aoeRadius)))) {
        ApplyDamage(damage, *entity);
        // The push points from the blast's centre to the target, so targets are thrown outwards.
        GiveBuff(*entity, Data().knockbackBuffId, Normalized(entity->Position() - center));
    }
}

void FireFoxSkill2::FinishCast() {
    SelfBuffSpell::FinishCast();
    if (std::exchange(holdsBlastLocks, false)) spellOwner->RemoveStatusModifiers(blastLocks);
}

// The bomb

void FoxSkill3Data::Check(RecordCheck& check) const {
    ScriptableBaseSpellData::Check(check);
    check.Template<FireFoxSkill3>(templates::spell, spellControllerName);
    CheckProjectile<ParabolaProjectile>(check, bombProjectileID);
    check.Record(records::vfx, bombBlowVfxId);
    check.Record(records::sfx, bombBlowSfxId);
    check.Require(bombSpeed > 0, "bombSpeed must be above 0");
}

void FireFoxSkill3::ChangeToCasting() {
    FaceSelectedDirection();
    HeroActiveSpell::ChangeToCasting();
}

void FireFoxSkill3::TriggerCast() {
    LaunchBomb();
    HeroActiveSpell::TriggerCast();
}

void FireFoxSkill3::LaunchBomb() {
    const FoxSkill3Data& data = Data();
    const glm::vec3 direction = Normalized(selectedDirection);
    const glm::vec3 hand = spellOwner->Position() + GetProjectileOffsetPosition(direction, data.bombPositionOffset);
    auto* bomb = SpawnProjectile<ParabolaProjectile>(data.bombProjectileID, hand, engine::Rotation::Facing(direction));
    if (!bomb) return;
    // Listener and target are set before the launch, so that the bomb has both from its first
    // moment of flight.
    bomb->onDie.Add(this, &FireFoxSkill3::OnProjectileDie);
    bomb->SetTargetPosition(selectedPosition);
    bomb->Launch({.speed = data.bombSpeed});
}

// The blow happens wherever the bomb ends. Damage is worked out now and not at the throw, so a
// change in the owner's strength during the flight counts. The effects are raised even if nobody
// was hit.
void FireFoxSkill3::OnProjectileDie(ArenaProjectile& bomb) {
    const FoxSkill3Data& data = Data();
    const float damage = RawDamage();
    for (ArenaEntity* entity : ValidTargets(OverlapsSphere(bomb.Position(), FromThousandths(data.aoeRadius))))
        ApplyDamage(damage, *entity);
    RaiseShowVfx({.vfxId = data.bombBlowVfxId, .position = bomb.Position()});
    RaisePlaySfx({.sfxId = data.bombBlowSfxId, .position = bomb.Position()});
}

} // namespace arena
