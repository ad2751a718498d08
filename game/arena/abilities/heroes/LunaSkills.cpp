/*
 * Runs three skills aimed at a selected point: a lobbed carrot that leaves a buffing field, a bomb
 * that lands and then runs after prey, and a timed blink. ChangeToCasting prepares each use and
 * TriggerCast starts its effect. The first two pass control on through their projectiles: a death
 * handler creates the field or sets off the blast, and the bomb's wait callback starts a coroutine
 * that sends it running. The blink instead compares the cast clock with frames from its record and
 * keeps flags for the steps already done.
 */
#include "game/arena/abilities/heroes/LunaSkills.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/Random.h"
#include "engine/network/Network.h"
#include "game/arena/abilities/framework/SpellChecks.h"
#include "game/arena/abilities/heroes/SkillProjectiles.h"
#include "game/arena/core/PresentationEvents.h"
#include "game/arena/session/core/GameController.h"
#include "game/core/MathHelper.h"

#include <algorithm>
#include <utility>

using game::MathHelper;

namespace arena {
namespace {

// The tests stop at the first failure, so HasDied is asked only about units that haven't been
// removed.
bool IsLivingUnit(ArenaEntity& entity) {
    return !entity.IsRemoved() && entity.Tag() == EntityTag::Unit && !HasDied(entity);
}

} // namespace

// The time field

void LunaSkill1Data::Check(RecordCheck& check) const {
    ScriptableBaseSpellData::Check(check);
    check.Template<LunaSkill1>(templates::spell, spellControllerName);
    CheckProjectile<ParabolaProjectile>(check, carrotProjectileId);
    CheckProjectile<LunaSkill1TimeField>(check, timeFieldProjectileId);
    check.Record(records::buff, effectBuffId);
    check.Record(records::sfx, timeFieldSfxId);
    check.Require(carrotProjectileSpeed > 0, "carrotProjectileSpeed must be above 0");
}

// The null test must come first because the others dereference the entity. CanBeTargeted is left
// out on purpose, while LunaSkill2::TikBombFindTarget does ask for it.
bool LunaSkill1::ValidateTarget(ArenaEntity* entity) const {
    return entity && IsLivingUnit(*entity) && entity->Team() != ArenaTeam::Undefined && ValidateTeam(*entity);
}

void LunaSkill1::ChangeToCasting() {
    if (selectedDirection != glm::vec3(0)) FaceSelectedDirection(); // zero when she is her own nearest target
    HeroActiveSpell::ChangeToCasting();
}

void LunaSkill1::TriggerCast() {
    LaunchCarrot();
    HeroActiveSpell::TriggerCast();
}

void LunaSkill1::LaunchCarrot() {
    const LunaSkill1Data& data = Data();
    // Measured from where she stands at the trigger, so it can differ from the way she faced if
    // she has moved since the cast began.
    const glm::vec3 way = Normalized(selectedPosition - spellOwner->Position());
    auto* carrot = SpawnProjectile<ParabolaProjectile>(
        data.carrotProjectileId, spellOwner->Position() + GetProjectileOffsetPosition(way, data.launchCarrotOffset),
        engine::Rotation::Facing(way));
    // A failed spawn costs only the carrot: TriggerCast still goes on to the base class.
    if (!carrot) return;
    // The death handler and the landing point are in place before Launch, so even a flight that
    // ends at once leaves its field.
    carrot->onDie.Add(this, &LunaSkill1::CreateTimeField);
    carrot->SetTargetPosition(selectedPosition);
    carrot->Launch({.speed = data.carrotProjectileSpeed});
}

void LunaSkill1::CreateTimeField(ArenaProjectile& carrot) {
    const LunaSkill1Data& data = Data();
    // Comes before the spawn, so the landing is heard even if no field can be created.
    RaisePlaySfx({.sfxId = data.timeFieldSfxId, .position = carrot.Position()});
    ArenaProjectile* field = SpawnProjectile(data.timeFieldProjectileId, carrot.Position(), glm::quat(1, 0, 0, 0));
    if (!field) return;
    WatchGround(*field);
    field->Launch({.lifeTime = data.timeFieldProjectileLifeTime});
}

// The running bomb

void LunaSkill2Data::Check(RecordCheck& check) const {
    ScriptableBaseSpellData::Check(check);
    check.Template<LunaSkill2>(templates::spell, spellControllerName);
    CheckProjectile<LunaTikTikBomb>(check, flyTikbombProjectileId);
    check.Record(records::buff, buffAffectId);
    check.Record(records::vfx, bombExplodeVfxId);
    check.Record(records::sfx, bombExplodeSfxId);
    check.Require(flyTikbombSpeed > 0, "flyTikbombSpeed must be above 0");
}

void LunaSkill2::ChangeToCasting() {
    FaceSelectedDirection();
    HeroActiveSpell::ChangeToCasting();
}

void LunaSkill2::TriggerCast() {
    LaunchBomb();
    HeroActiveSpell::TriggerCast();
}

void LunaSkill2::LaunchBomb() {
    const LunaSkill2Data& data = Data();
    const glm::vec3 way = Normalized(selectedPosition - spellOwner->Position());
    const glm::vec3 hand = spellOwner->Position() + GetProjectileOffsetPosition(way, data.tikbombPositionOffset);
    auto* bomb = SpawnProjectile<LunaTikTikBomb>(data.flyTikbombProjectileId, hand, engine::Rotation::Facing(way));
    if (!bomb) return;
    engine::network->GiveOwnership(*bomb, spellOwner->Owner());
    // The blast hangs on the bomb's death and not on finding prey, so a bomb that ran astray blows
    // up too.
    bomb->onDie.Add(this, &LunaSkill2::Explode);
    // The skill may be gone when the bomb calls, hence the Ref and its test. The bomb is alive
    // while it makes the call, so a plain pointer will do here; the coroutine takes it as a Ref
    // because it must last through the delay.
    bomb->onWaitForCommand = [skill = engine::Ref(this), bomb] {
        if (skill) engine::Start(skill->OnBombWaitForCommand(bomb));
    };
    bomb->SetTargetPosition(selectedPosition);
    bomb->Launch({.speed = data.flyTikbombSpeed});
}

// With a moveDelay of 500 the bomb rests for half a second; with 0 it runs at once. It may vanish
// during the wait, so the Ref is tested only afterwards.
engine::Task<> LunaSkill2::OnBombWaitForCommand(engine::Ref<LunaTikTikBomb> bomb) {
    if (Data().moveDelay > 0) co_await engine::DelayMs(Data().moveDelay);
    if (bomb) co_return SendOff(*bomb);
    engine::Log::Debug("Tiktik bomb is null");
}

// Lifetime and speed are set before the goal is chosen, so a chase and a stray run are on the same
// terms.
void LunaSkill2::SendOff(LunaTikTikBomb& bomb) const {
    const LunaSkill2Data& data = Data();
    bomb.SetCurrentLifeTime(data.tikbombRunLifeTime);
    bomb.SetCurrentSpeed(data.tikbombRunSpeed);
    const auto isPrey = [&](ArenaEntity& entity) { return TikBombFindTarget(bomb, entity); };
    if (ArenaEntity* prey = AGameController::Instance()->FindNearestEntity(bomb.Position(), isPrey))
        return bomb.SetGoToTarget(prey);

    // Each axis gets up to half the search range either way, and the height stays as it is. With a
    // range of 4000, which is 4 units, the goal lies within 2 units of the bomb along x and along
    // z.
    const glm::vec3 astray{engine::Random::Range(-0.5f, 0.5f), 0, engine::Random::Range(-0.5f, 0.5f)};
    bomb.SetGoToPosition(bomb.Position() + astray * FromThousandths(data.tikbombTargetFindRange));
}

bool LunaSkill2::TikBombFindTarget(const LunaTikTikBomb& bomb, ArenaEntity& entity) const {
    if (!IsLivingUnit(entity) || IsStaticMapProp(entity) || !entity.CanBeTargeted()) return false;
    // An entity of no team skips the team test and counts as prey, whereas
    // LunaSkill1::ValidateTarget turns it away.
    if (entity.Team() != ArenaTeam::Undefined && !ValidateTeam(entity)) return false;
    // The limit itself is included and height counts: with a range of 3000, a unit exactly 3 units
    // away is still found.
    return glm::distance(entity.Position(), bomb.Position()) <= FromThousandths(Data().tikbombTargetFindRange);
}

void LunaSkill2::Explode(ArenaProjectile& bomb) {
    const LunaSkill2Data& data = Data();
    // Centre and damage are read once before the loop, so each target is dealt the same raw damage
    // whatever the earlier hits set off.
    const glm::vec3 center = bomb.Position();
    const float damage = RawDamage();
    for (ArenaEntity* target : ValidTargets(OverlapsSphere(center, FromThousandths(data.tikbombExplodeRadius)))) {
        ApplyDamage(damage, *target);
        GiveBuff(*target, data.buffAffectId);
    }
    RaiseShowVfx({.vfxId = data.bombExplodeVfxId, .position = center});
    RaisePlaySfx({.sfxId = data.bombExplodeSfxId, .position = center});
}

// The blink

void LunaSkill3Data::Check(RecordCheck& check) const {
    ScriptableBaseSpellData::Check(check);
    check.Template<LunaSkill3>(templates::spell, spellControllerName);
    check.Record(records::vfx, disappearVfxId);
    check.Record(records::vfx, appearVfxId);
    check.Record(records::sfx, blinkSfxId);
    // The steps are driven by CastingUpdate, so a frame beyond the cast might never come and she
    // could stay where she was. With a castDuration of 600, an appearFrame of 600 passes and 601
    // is reported.
    check.Require(std::max({showDisAppearVfxFrame, teleportFrame, showAppearVfxFrame, appearFrame}) <= castDuration,
                  "the blink's frames must lie within the cast");
}

void LunaSkill3::ChangeToCasting() {
    FaceSelectedDirection();
    teleportDestination = LandingTowards(selectedPosition);
    // The flags outlive a cast. Left true, they would keep the next blink from moving her or
    // showing its effects.
    wasShowVfxDisappear = isTeleported = wasShowVfxAppear = isAppeared = false;
    HeroActiveSpell::ChangeToCasting();
}

// Puts on the immunities only. The move itself waits for teleportFrame in CastingUpdate.
void LunaSkill3::TriggerCast() {
    spellOwner->AddStatusModifiers(blinkImmunities);
}

void LunaSkill3::CastingUpdate(float delta) {
    HeroActiveSpell::CastingUpdate(delta);

    const LunaSkill3Data& data = Data();
    ArenaCharacter& luna = *spellOwner;
    // Fires a step once, at the first update that reaches its frame. With a frame of 200 and
    // updates at 180, 230 and 280 it fires at 230. The time is compared first, so an early update
    // leaves the flag untouched.
    const auto reaches = [&](int frame, bool& hasFired) {
        return currentCastTime >= frame && !std::exchange(hasFired, true);
    };
    // Stands before the teleport because it reads her position: if one long update passes both
    // frames, the effect still appears where she left.
    if (reaches(data.showDisAppearVfxFrame, wasShowVfxDisappear))
        RaiseShowVfx({.vfxId = data.disappearVfxId, .position = luna.Position(), .rotation = luna.Rotation()});
    if (reaches(data.teleportFrame, isTeleported)) luna.SetPosition(teleportDestination);
    // Uses the stored destination, so the effect is in the right place even when its frame comes
    // before the teleport.
    if (reaches(data.showAppearVfxFrame, wasShowVfxAppear))
        RaiseShowVfx({.vfxId = data.appearVfxId, .position = teleportDestination, .rotation = luna.Rotation()});
    if (!reaches(data.appearFrame, isAppeared)) return;
    PlayFinishCastAnimation();
    RaisePlaySfx({.sfxId = data.blinkSfxId, .position = luna.Position(), .attachTarget = spellOwner});
}

void LunaSkill3::FinishCast() {
    // The immunities were added at the trigger, so a cast that never got that far has none to take
    // back.
    if (castFrameTriggered) spellOwner->RemoveStatusModifiers(blinkImmunities);
    HeroActiveSpell::FinishCast();
}

} // namespace arena
