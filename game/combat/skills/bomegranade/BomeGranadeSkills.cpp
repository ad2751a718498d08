/*
 * Fires a timed spray along a turning body part, and limits how often a lingering projectile can
 * hit. The first cast event starts a coroutine that stretches the cast to the row's length, then
 * aims and launches on a fixed beat. It checks the owner after each wait, because he may die or
 * vanish while it sleeps. The flag isShoot ties it to the cast: it is set at the start and cleared
 * by TakeBack.
 */
#include "game/combat/skills/bomegranade/BomeGranadeSkills.h"

#include "engine/core/Loop.h"
#include "engine/core/Rotation.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/tween/Tween.h"
#include "game/combat/core/records/CastInfo.h"
#include "game/combat/core/units/AttackableUnit.h"

#include <cmath>

namespace game {
namespace {

constexpr int sprayLeadInMs = 200;     // passes twice: before the spin, and from the spin to the first shot
constexpr float sprayCancelLag = 0.3f; // seconds that the cast lasts longer than "timeRotate"

} // namespace

void BomeGranadeSkill2::CheckRow(const game::SpellData& row) {
    // Spray divides by this interval, so zero must be refused here.
    RequireOfRow(LabelledValues(row.AdditionalDatas).Whole("intervalShoot") > 0, "intervalShoot must be above 0");
}

void BomeGranadeSkill2::LoadAdditionalData(const game::SpellData& row) {
    const LabelledValues values(row.AdditionalDatas);
    timeRotate = values.Whole("timeRotate");
    intervalShoot = values.Whole("intervalShoot");
}

void BomeGranadeSkill2::OnSpellCast() {
    if (!std::exchange(isShoot, true)) engine::Start(Spray());
}

engine::Task<> BomeGranadeSkill2::Spray() {
    PlayOwnerAnimation("skill_2_start");
    co_await engine::DelayMs(sprayLeadInMs);
    if (!HasLivingOwner()) co_return;

    PlayOwnerAnimation("skill_2_loop");
    // A timeRotate of 3000 gives a cast of 3.3 seconds.
    SpellData.AnimationCastCancelPoint = static_cast<float>(timeRotate) / 1000 + sprayCancelLag;
    if (isShoot) casted = true; // not once the cast is over, or the next one would pass its cast point unheard
    co_await engine::DelayMs(sprayLeadInMs);
    if (!HasLivingOwner()) co_return;

    PlayVfxs(CastingVfxIds, {.position = GetCastPosition(*castInfo), .attachTo = castInfo->Target.Get()});
    // Whole-number division drops the remainder: 1000 ms at an interval of 300 gives three shots,
    // and a timeRotate shorter than the interval gives none. The launch isn't awaited, so its own
    // delays don't stretch the beat.
    for (int shot = 0; shot < timeRotate / intervalShoot; ++shot) {
        AimAlongBody();
        engine::Start(LaunchProjectiles());
        co_await engine::DelayMs(intervalShoot);
        if (!HasLivingOwner()) co_return;
    }
    PlayOwnerAnimation("skill_2_end");
}

void BomeGranadeSkill2::AimAlongBody() {
    const engine::SceneObject* body = FindPart("Body");
    // Without the part, the shot takes the owner's position and keeps the last cast direction.
    castInfo->TargetPosition = body ? body->GetTransform().Position() : Owner->Position();
    if (body) castInfo->CastDirection = body->GetTransform().Up();
}

bool BomeGranadeSkill2::HasLivingOwner() const {
    return Owner && !Owner->IsDead();
}

void BomeGranadeSkill2::FinishCast() {
    Skill::FinishCast();
    TakeBack();
}

void BomeGranadeSkill2::TakeBack() {
    Skill::TakeBack();
    isShoot = false;
}

void BomeGranadeSkill3::LoadAdditionalData(const game::SpellData& row) {
    intervalHit = LabelledValues(row.AdditionalDatas).Thousandths("intervalHit");
}

void BomeGranadeSkill3::OnSpellProjectileTriggerHitStay(CollisionDetector& detector, SpellProjectile& projectile) {
    AttackableUnit* unit = UnitBehind(detector);
    if (unit && CanHit(*unit, projectile)) ProjectileHitCharacter(*unit, projectile);
}

void BomeGranadeSkill3::ProjectileHitCharacter(AttackableUnit& unit, SpellProjectile& projectile) {
    // The flag belongs to the skill, so its projectiles and the units they touch share one
    // interval. Of two units inside at once, the first reported takes the hit.
    if (!std::exchange(canHit, false)) return;
    engine::CallAfter(*this, intervalHit, [this] { canHit = true; });
    LingeringSkill::ProjectileHitCharacter(unit, projectile);
}

void SprayTurntable::OnFrame() {
    // The remainder keeps the angle within one turn: 350 plus 20 becomes 10.
    yaw = std::fmod(yaw + turnSpeed * engine::Time::Delta(), 360.0f);
    GetTransform().SetRotation(engine::Rotation::FromEuler({90, yaw, 0}));
}

} // namespace game
