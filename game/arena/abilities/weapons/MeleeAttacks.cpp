/*
 * Carries out melee swings and the slashes that can replace them. The trigger moment calls
 * ApplyAoe at the owner's position. By default that leads to Swing, which gathers valid targets in
 * a cone, rolls a hit for each and passes the list to DoDamageAction. Subclasses override ApplyAoe
 * to add a debuff to those hits, or to launch a projectile whose hits come back later through
 * OnProjectileHit and ApplyEffect. Weapons with a timed debuff read the timer before they strike
 * and restart it afterwards.
 */
#include "game/arena/abilities/weapons/MeleeAttacks.h"

#include "engine/core/Log.h"
#include "game/arena/core/Milliseconds.h"
#include "game/arena/core/PresentationEvents.h"
#include "game/core/MathHelper.h"

using game::MathHelper;

namespace arena {

void MeleeAttackSpell::LoadSpellData(const ScriptableBaseSpellData& data) {
    BaseArenaNormalAttackSpell::LoadSpellData(data);
    castAnimations = MeleeData().additionalCastAnimations;
    castAnimations.insert(castAnimations.begin(), data.castAnimation);
    // Unset names are dropped so that no turn is spent on an empty one: a main animation "a" with
    // the additional names "" and "b" leaves a, b.
    std::erase(castAnimations, "");
}

void MeleeAttackSpell::SetActive(bool value) {
    BaseArenaNormalAttackSpell::SetActive(value);
    ShowBulletBar(false, nullptr);
}

void MeleeAttackSpell::PlayCastAnimation() {
    if (castAnimations.empty()) return;
    // Checked before use and not after the increment, so an index left over from a longer list is
    // caught as well. With two animations the index goes 0, 1, and then 2 wraps to 0.
    if (currentCastAnimationIndex >= castAnimations.size()) currentCastAnimationIndex = 0;
    PlayAnimation(castAnimations[currentCastAnimationIndex++]);
}

void MeleeAttackSpell::TriggerCast() {
    ApplyAoe(glm::vec3(spellOwner->Position()));
    PlayFinishCastAnimation();
}

MeleeAttackSpell::Hits MeleeAttackSpell::Swing(const glm::vec3& position) {
    const float reach = FromThousandths(MeleeData().aoeRadius);
    // The record holds the whole opening of the cone, and the query takes what lies to either side
    // of the direction: 90 becomes 45. Integer division drops a half, so 45 becomes 22.
    const int halfAngle = MeleeData().aoeAngle / 2;
    Hits hits;
    for (ArenaEntity* target : ValidTargets(OverlapsCone(position, reach, selectedDirection, halfAngle)))
        hits.push_back(CreateTakeDamageData(*target));
    // With nobody in the cone no event is raised, and DoDamageAction isn't called. Overrides
    // therefore get at least one entry from here, though an entry may be null.
    if (hits.empty()) return hits;
    RaiseMultiGiveDamage(hits);
    DoDamageAction(hits);
    return hits;
}

void MeleeAttackSpell::DoDamageAction(const Hits& hits) {
    for (const Hit& hit : hits) {
        if (!hit) continue;
        RaiseTakeDamageEvent(*hit);
        // A miss has already been raised as an event above, but it draws no hit effect.
        if (!hit->isMissed && hit->target) ShowHitVfx(*hit->target);
    }
}

void MeleeAttackSpell::ShowHitVfx(ArenaEntity& target) {
    // The effect points from the owner towards the target. For a target that isn't an
    // ArenaCharacter the cast gives null, so there is a position but nothing to attach to.
    RaiseShowVfx({.vfxId = MeleeData().hitVfxId,
                  .position = target.Position(),
                  .rotation = engine::Rotation::Facing(target.Position() - spellOwner->Position()),
                  .attachTarget = dynamic_cast<ArenaCharacter*>(&target)});
}

void MeleeAttackSpell::DoApplySpecialEffect(const Hits& hits, const std::string& buffId) const {
    for (const Hit& hit : hits) {
        if (LandsOnFighter(hit)) GiveBuff(*hit->target, buffId);
    }
}

// Ly's slashes

void LyAttackSpell::SetActive(bool value) {
    MeleeAttackSpell::SetActive(value);
    // Dropped first for either value, so that activating twice in a row doesn't leave the handler
    // registered twice.
    StopListening(CoreGameplayEventID::CharacterDie, this, &LyAttackSpell::OnEntityDie);
    if (value) Listen(CoreGameplayEventID::CharacterDie, this, &LyAttackSpell::OnEntityDie);
}

void LyAttackSpell::OnEntityDie(const CharacterDieData& data) {
    if (isEnhanced && data.suspect.Get() == spellOwner.Get()) engine::Log::Debug("reset buff skill");
}

void LyAttackSpell::ApplyAoe(const glm::vec3& position) {
    if (isEnhanced) return EnhancedAoe(position);
    Swing(position);
}

void LyAttackSpell::EnhancedAoe(const glm::vec3& position) {
    CreateProjectileData(SlashFrom(position));
}

void LyAttackSpell::CreateProjectileData(std::shared_ptr<SpellExecuteData> data) {
    const auto& sword = DataAs<ScriptableLyMeleeAttackSpell>();
    const glm::vec3 offset = GetProjectileOffsetPosition(data->selectedDirection, sword.slashPositionOffset);
    const glm::quat rotation = engine::Rotation::Facing(data->selectedDirection);
    ArenaProjectile* slash = SpawnProjectile(sword.slashProjectileId, data->selectPosition + offset, rotation);
    if (!slash) return;
    // This gives the record away, which is why the offset, position and rotation are read from it
    // beforehand. ApplyEffect can get it back from the projectile through ExecuteDataOf.
    Remember(*slash, std::move(data));
    // Subscribed before the launch, so that no hit can come ahead of its listener.
    slash->onHit.Add(this, &LyAttackSpell::OnProjectileHit);
    slash->Launch({.lifeTime = sword.slashLifeTime, .speed = sword.slashSpeed});
}

void LyAttackSpell::OnProjectileHit(ArenaEntity& entity, ArenaProjectile& projectile) {
    if (ValidateTarget(&entity)) ApplyEffect(entity, projectile);
}

bool LyAttackSpell::StrikeWithSlash(ArenaEntity& entity) {
    const Hit hit = CreateTakeDamageData(entity);
    if (!hit || hit->isMissed) return false;
    ShowHitVfx(entity);
    ApplyDamageAction(*hit);
    // The check reads IsDead(), so it has to follow the damage.
    CheckAndRaiseKillEntity(entity);
    return true;
}

void LyAttackSpell::ApplyDamageAction(const TakeDamageData& hit) {
    RaiseSingleGiveDamage(hit);
    RaiseTakeDamageEvent(hit);
}

void LyAttackSpell::CheckAndRaiseKillEntity(ArenaEntity& entity) {
    const auto* victim = dynamic_cast<const ArenaCharacter*>(&entity);
    if (victim && victim != spellOwner.Get() && victim->IsDead() && onKillEnemy) onKillEnemy();
}

// Frost

void WeaponEffectTimer::Refresh(float delta) {
    currentEffectTime = CountDown(currentEffectTime, delta);
    // Readiness comes back nowhere else, so after Restart it takes at least one Refresh, even with
    // a cooldown of 0.
    isEffectReady = currentEffectTime == 0;
}

void WeaponEffectTimer::Restart(int effectCooldown) {
    isEffectReady = false;
    currentEffectTime = effectCooldown;
}

void FrozenNeedleAttackSpell::Refresh(float delta) {
    LyAttackSpell::Refresh(delta);
    if (CurrentState() != NormalAttackSpellState::Casting) effectTimer.Refresh(delta);
}

void FrozenNeedleAttackSpell::ApplyAoe(const glm::vec3& position) {
    // Read once, before the restart below. A slash takes the answer along in its record, because
    // by the time it lands the timer is already counting again.
    const bool shouldApplyEffect = effectTimer.IsReady();
    if (isEnhanced) {
        const auto slash = SlashFrom<FrozenNeedleExecuteData>(position);
        slash->shouldApplyEffect = shouldApplyEffect;
        CreateProjectileData(slash);
    } else {
        const Hits hits = Swing(position);
        if (shouldApplyEffect) DoApplySpecialEffect(hits, Data().slowEffectBuffId);
    }
    // Restarts even if this swing carried no debuff. With a cooldown of 3000 ms and a swing every
    // 1000 ms the effect would not get ready again until the owner pauses.
    effectTimer.Restart(Data().effectCooldown);
}

void FrozenNeedleAttackSpell::ApplyEffect(ArenaEntity& entity, ArenaProjectile& projectile) {
    if (!StrikeWithSlash(entity)) return;
    const auto* slash = ExecuteDataOf<FrozenNeedleExecuteData>(projectile);
    if (slash && slash->shouldApplyEffect) GiveBuff(entity, Data().slowEffectBuffId);
}

// Poison

void PoisonDaggerAttackSpell::Refresh(float delta) {
    MeleeAttackSpell::Refresh(delta);
    if (CurrentState() != NormalAttackSpellState::Casting) effectTimer.Refresh(delta);
}

void PoisonDaggerAttackSpell::ApplyAoe(const glm::vec3& position) {
    const auto& dagger = DataAs<ScriptablePoisonDaggerAttackSpellData>();
    const Hits hits = Swing(position);
    // The buff follows the damage because it needs the rolled hits to leave out those who evaded.
    if (effectTimer.IsReady()) DoApplySpecialEffect(hits, dagger.poisonEffectBuffId);
    effectTimer.Restart(dagger.effectCooldown);
}

// Stagger

void StaggerStrikeAttackSpell::TriggerCast() {
    MeleeAttackSpell::TriggerCast();
    // Counted after the swing, so ApplyAoe sees the count from before it. With numberOfHit at 3
    // the swings see 0, 1, 2, 3 and then 0 again, which makes every fourth one a candidate.
    if (++currentAttackCount > Data().numberOfHit) currentAttackCount = 0;
}

void StaggerStrikeAttackSpell::ApplyAoe(const glm::vec3& position) {
    // Both conditions must hold in the same swing. If the roll fails when the count matches, the
    // count still starts over, and the next candidate is a whole round away.
    const bool shouldApplyEffect = MathHelper::Chance(Data().chance) && currentAttackCount == Data().numberOfHit;
    if (shouldApplyEffect) engine::Log::Debug("apply buff");
    const Hits hits = Swing(position);
    if (shouldApplyEffect) DoApplySpecialEffect(hits, Data().slowEffectBuffId);
}

} // namespace arena
