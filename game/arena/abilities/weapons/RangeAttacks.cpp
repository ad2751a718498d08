/*
 * Runs a gun's magazine, its shots and their hits. TriggerCast pays for the shot and starts a
 * burst, whose bullets carry copies of one shot record. Their hits come back through
 * OnProjectileTriggerHit to ApplyEffect, which deals the damage and settles whether the bullet
 * ends. An empty magazine leads to the reload state, where Refresh does nothing but ReloadUpdate,
 * adding bullets in batches until the maximum is reached. The server works out the maximum and
 * sends the counts to the clients.
 */
#include "game/arena/abilities/weapons/RangeAttacks.h"

#include "engine/core/Loop.h"
#include "game/arena/core/Milliseconds.h"
#include "game/arena/core/PresentationEvents.h"
#include "game/arena/entities/components/CharacterAttributeController.h"
#include "game/core/MathHelper.h"

using game::MathHelper;

namespace arena {
namespace {

int WithBulletBonuses(int base, float flat, float fraction) {
    // The fraction applies to the base alone, not to the flat bonus: base 1000, flat 100 and
    // fraction 0.2 give 1300.
    return Truncate(flat + static_cast<float>(base) + fraction * static_cast<float>(base));
}

} // namespace

void RangeAttackSpell::LoadSpellData(const ScriptableBaseSpellData& data) {
    BaseArenaNormalAttackSpell::LoadSpellData(data);
    // Loading fills the magazine. The argument is worked out first, so maxBulletCount is already
    // up to date when the setter announces both numbers.
    SetCurrentBulletCount(GetMaxBulletsCount());
}

void RangeAttackSpell::ServerSyncData(engine::ConnectionId connection) {
    BaseArenaNormalAttackSpell::ServerSyncData(connection);
    TargetRpcSyncBulletCount(connection, currentBulletCount, maxBulletCount);
}

void RangeAttackSpell::SetActive(bool value) {
    BaseArenaNormalAttackSpell::SetActive(value);
    ShowBulletBar(true, this);
}

void RangeAttackSpell::ChangeState(int nextState) {
    // Sets up the times before the state is entered, so that the first ReloadUpdate finds them
    // ready.
    if (nextState == RangeAttackSpellState::Reload) ChangeToReload();
    BaseArenaNormalAttackSpell::ChangeState(nextState);
}

void RangeAttackSpell::Refresh(float delta) {
    if (CurrentState() == RangeAttackSpellState::Reload) return ReloadUpdate(delta);
    BaseArenaNormalAttackSpell::Refresh(delta);
}

// The magazine

int RangeAttackSpell::GetMaxBulletsCount() {
    // A client doesn't calculate, but returns the maximum it has stored.
    if (!IsServer()) return maxBulletCount;
    const CharacterAttributeController& bonuses = spellOwner->Attributes();
    const auto bullets = static_cast<float>(bonuses.FlatBulletCountBonus() + RangeData().maxBulletCount);
    // Here the percentage covers the flat bonus too: 10 bullets in the record, 2 flat and 25
    // percent make 15. The result is stored as well as returned.
    return maxBulletCount = Truncate((bonuses.PercentBulletCountBonus() / 100 + 1) * bullets);
}

void RangeAttackSpell::SetCurrentBulletCount(int count) {
    currentBulletCount = count;
    RaiseBulletChanged(count, maxBulletCount);
    if (IsServer()) ClientRpcSetCurrentBulletCount(currentBulletCount, maxBulletCount);
}

void RangeAttackSpell::PayBullets() {
    // Stopping at 0 matters for StateAfterCast, which tests for exactly 0 before it reloads: 2
    // bullets left at a cost of 3 leave 0, not -1.
    SetCurrentBulletCount(std::max(currentBulletCount - RangeData().bulletCost, 0));
}

int RangeAttackSpell::StateAfterCast() const {
    if (currentBulletCount == 0) return RangeAttackSpellState::Reload;
    return NormalAttackSpellState::Cooldown;
}

void RangeAttackSpell::ChangeToReload() {
    reloadTime = CalculateReloadTime();
    // Time left over from the previous batch counts towards this one, so a reload in several
    // batches doesn't lose part of a frame at each.
    currentReloadTime = TakeOverdue();
}

/// Who attacks faster also reloads faster, or a third more attack speed would be an eighth more shots.
int RangeAttackSpell::CalculateReloadTime() const {
    // The quotient scales the time, so a higher Reload_Speed value lengthens the reload and a
    // higher AtkSpeed shortens it: 1 over 2 turns 2000 into 1000.
    const float share = OwnerStat(CharacterStatType::Reload_Speed) / OwnerStat(CharacterStatType::AtkSpeed);
    return Truncate(share * static_cast<float>(RangeData().reloadTime));
}

void RangeAttackSpell::ReloadUpdate(float delta) {
    // Has to be taken before the next line moves the time on. At 980 of 1000, a frame of 50 ms
    // leaves 30 over.
    overdue = Overshoot(currentReloadTime, delta, reloadTime);
    currentReloadTime = CountUp(currentReloadTime, delta, reloadTime);
    if (currentReloadTime < reloadTime) return;
    SetCurrentBulletCount(currentBulletCount + GetBulletPerReload()); // a last batch may overfill it
    // The maximum is worked out afresh, so a bonus that changed during the reload counts. With a
    // maximum of 10 and batches of 4, the count goes 4, 8, 12 and the reload ends.
    currentBulletCount >= GetMaxBulletsCount() ? FinishReload() : ChangeToReload();
}

void RangeAttackSpell::FinishReload() {
    spellOwner->ClearCastingSpell(*this);
    ChangeState(NormalAttackSpellState::Idle);
}

// The shot

void RangeAttackSpell::TriggerCast() {
    // Charged once per shot, from bulletCost, whatever number of bullets the burst launches.
    PayBullets();
    LaunchBullets();
    PlaySfxShotSfx();
    PlayFinishCastAnimation();
}

void RangeAttackSpell::PlaySfxShotSfx() {
    RaisePlaySfx({.sfxId = RangeData().shootSfxId, .position = spellOwner->Position(), .attachTarget = spellOwner});
}

void RangeAttackSpell::LaunchBullets() {
    engine::Start(Burst([this](int index, const SpellExecuteData& data) { CreateProjectile(index, data); }));
}

// The maker is taken by value so that it lives in the coroutine's own frame. The lambda passed in
// is a temporary, and a reference to it would dangle after the first delay.
engine::Task<> RangeAttackSpell::Burst(BulletMaker makeBullet) {
    const ScriptableRangeAttackSpell& gun = RangeData();
    SpellExecuteData shot;
    // Copied at the start, so the later bullets of a delayed burst keep the aim of the trigger
    // moment.
    shot.selectedDirection = selectedDirection;
    shot.selectedTarget = selectedTarget;
    // Copies of the record share this one list through the pointer, which lets HasStruck recognise
    // bullets of the same shot.
    shot.struck = std::make_shared<std::vector<engine::Ref<ArenaEntity>>>();
    // The owner is tested on each pass because he may be gone after a delay.
    for (int index = 0; index < gun.bulletPerLaunch && spellOwner; ++index) {
        makeBullet(index, shot);
        if (gun.delayPerBullet > 0) co_await engine::Delay(static_cast<float>(gun.delayPerBullet) / 1000);
    }
}

void RangeAttackSpell::CreateProjectile(int index, const SpellExecuteData& data) {
    ArenaProjectile* bullet = SpawnBullet(RangeData().bulletID, index, data);
    if (!bullet) return;
    bullet->onHit.Add(this, &RangeAttackSpell::OnProjectileTriggerHit);
    bullet->Launch({.lifeTime = CalculateBulletLifeTime(), .speed = CalculateBulletSpeed()});
}

ArenaProjectile* RangeAttackSpell::SpawnBullet(std::string_view projectileId, int index, const SpellExecuteData& data) {
    const Muzzle muzzle = MuzzleOf(index, data);
    ArenaProjectile* bullet = SpawnProjectile(projectileId, muzzle.position, muzzle.rotation);
    if (bullet) Remember(*bullet, std::make_shared<SpellExecuteData>(data));
    return bullet;
}

RangeAttackSpell::Muzzle RangeAttackSpell::MuzzleOf(int index, const SpellExecuteData& data) const {
    // The recoil turns the direction before the offset is applied, so the muzzle position turns
    // with it.
    const glm::vec3 way = MathHelper::RotateVector(Normalized(data.selectedDirection), CalculateRecoil(index));
    return {spellOwner->Position() + GetProjectileOffsetPosition(way, RangeData().bulletPositionOffset),
            engine::Rotation::Facing(way)};
}

float RangeAttackSpell::CalculateRecoil(int index) const {
    const ScriptableRangeAttackSpell& gun = RangeData();
    if (!gun.useRandomRecoil) return FanAngle(gun.recoil, index, gun.bulletPerLaunch);
    // The recoil is the whole width of the spread: 20 allows up to 10 to either side.
    const float angle = MathHelper::Random(0.0f, gun.recoil * 0.5f);
    return MathHelper::Random(-1, 1) < 0 ? -angle : angle;
}

int RangeAttackSpell::CalculateBulletSpeed() const {
    const CharacterAttributeController& bonuses = spellOwner->Attributes();
    return WithBulletBonuses(RangeData().bulletStartSpeed, bonuses.FlatProjectileSpeedBonus(),
                             bonuses.PercentProjectileSpeedBonus());
}

int RangeAttackSpell::CalculateBulletLifeTime() const {
    const CharacterAttributeController& bonuses = spellOwner->Attributes();
    return WithBulletBonuses(RangeData().bulletStartLifeTime, bonuses.FlatProjectileLifeTimeBonus(),
                             bonuses.PercentProjectileLifeTimeBonus());
}

// The hit

void RangeAttackSpell::OnProjectileTriggerHit(ArenaEntity& entity, ArenaProjectile& projectile) {
    if (ValidateTarget(&entity)) ApplyEffect(entity, projectile);
}

void RangeAttackSpell::ApplyEffect(ArenaEntity& entity, ArenaProjectile& projectile) {
    Hit hit = CreateTakeDamageData(entity);
    // Must precede DoActionDamage, which raises the hit with this flag. Misses stay out of the
    // list, so a later bullet that lands can still be the first.
    if (hit && !hit->isMissed) hit->isSameShot = HasStruck(entity, projectile);
    DoActionDamage(hit);
    // A null hit, unlike a miss, goes on from here: it deals no damage, but it can still show the
    // effect and stop the bullet.
    if (hit && hit->isMissed) return; // the bullet flies on
    if (ShowProjectileHitVfxCondition(entity)) ShowProjectileOnHit(entity, projectile);
    RemoveProjectileOnHit(entity, projectile);
}

// Asks and records in one call, so it should run once per landed bullet. Three bullets of a shot
// on the same entity get false, true, true. Without a list the answer is false.
bool RangeAttackSpell::HasStruck(ArenaEntity& entity, const ArenaProjectile& projectile) const {
    const SpellExecuteData* shot = ExecuteDataOf(projectile);
    if (!shot || !shot->struck) return false;
    if (std::ranges::count(*shot->struck, &entity, &engine::Ref<ArenaEntity>::Get) > 0) return true;
    shot->struck->emplace_back(&entity);
    return false;
}

void RangeAttackSpell::DoActionDamage(const Hit& hit) {
    if (!hit) return;
    RaiseSingleGiveDamage(*hit);
    RaiseTakeDamageEvent(*hit);
}

void RangeAttackSpell::RemoveProjectileOnHit(ArenaEntity& entity, ArenaProjectile& projectile) {
    if (!LetsBulletsThrough(entity)) projectile.SetRemoved();
}

// Guns

void GunAttackSpell::LoadAdditionalData(AdditionalData pairs) {
    // Other keys are ignored, and if a key comes twice the later value wins.
    for (const auto& [key, value] : pairs) {
        if (key == HIT_VFX_ID_KEY) hitVfxId = value;
        if (key == MUZZLE_VFX_ID_KEY) muzzleVfxId = value;
    }
}

void GunAttackSpell::TriggerCast() {
    RangeAttackSpell::TriggerCast();
    // Shown once per shot, not per bullet, and attached to the owner.
    RaiseShowVfx({.vfxId = muzzleVfxId,
                  .position = spellOwner->Position(),
                  .rotation = spellOwner->Rotation(),
                  .attachTarget = spellOwner});
}

void GunAttackSpell::ShowProjectileOnHit(ArenaEntity&, ArenaProjectile& projectile) {
    RaiseShowVfx({.vfxId = hitVfxId, .position = projectile.Position(), .rotation = projectile.Rotation()});
}

} // namespace arena
