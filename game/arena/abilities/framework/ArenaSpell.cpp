/*
 * Ties a spell to its owner and record, mirrors both on clients, keeps the owner's locks and posts
 * the spell's effects. The server sets owner and record directly. A client asks for them when it
 * starts; the answer holds the record's id and the owner, and ApplySyncSpellData finds the record
 * in the client's own content and builds the aim mark. A later change of owner reaches clients
 * through a call of its own. Damage, heals, buffs, visuals and sounds all leave as bus events.
 */
#include "game/arena/abilities/framework/ArenaSpell.h"

#include "game/arena/abilities/framework/SpellIndicators.h"
#include "game/arena/core/PresentationEvents.h"
#include "game/arena/entities/content/PresentationRecords.h"

#include <utility>

namespace arena {

// Binding

void AArenaSpell::SetSpellOwner(ArenaCharacter* character) {
    DoSetSpellOwner(character);
    if (IsServer()) ClientRpcSetSpellOwner(spellOwner);
}

void AArenaSpell::DoSetSpellOwner(engine::Ref<ArenaCharacter> character) {
    spellOwner = character;
    // Owner and aim mark can come in either order. DoCreateSpellIndicator has the same step for an
    // owner that was there first.
    if (spellOwner && spellIndicator) spellIndicator->AssignTransform(&spellOwner->GetObject());
}

void AArenaSpell::LoadSpellData(const ScriptableBaseSpellData& data) {
    // Only the address is kept, so the record must outlive the spell.
    spellData = &data;
    LoadAdditionalData(data.additionalData);
}

void AArenaSpell::ProcessExecuteData(const glm::vec3& inputDirection, ArenaEntity* inputTarget) {
    selectedTarget = inputTarget;
    selectedDirection = Normalized(inputDirection) == glm::vec3(0) ? spellOwner->FaceDirection() : inputDirection;
}

// Clients

void AArenaSpell::ServerSyncData(engine::ConnectionId connection) {
    TargetRpcSyncData(connection, CreateArenaSpellData());
}

BaseArenaSpellSyncData AArenaSpell::CreateArenaSpellData() const {
    return {spellData ? spellData->ID() : "", spellOwner};
}

void AArenaSpell::ReceiveSyncData(std::optional<BaseArenaSpellSyncData> data) {
    if (data) ApplySyncSpellData(*data);
}

void AArenaSpell::ApplySyncSpellData(const BaseArenaSpellSyncData& data) {
    spellData = AContentProvider::Instance()->GetSpellData(data.spellId);
    // Here the record comes before the owner, the reverse of the server's order, so an override of
    // LoadAdditionalData can't count on spellOwner.
    if (spellData) LoadAdditionalData(spellData->additionalData);
    DoSetSpellOwner(data.spellOwner);
    if (spellData) DoCreateSpellIndicator(spellData->indicatorId);
}

void AArenaSpell::DoCreateSpellIndicator(std::string_view indicatorId) {
    if (indicatorId.empty()) return;
    const BaseSpellIndicatorData* data = AContentProvider::Instance()->GetIndicatorData(indicatorId);
    if (!data) return;
    // A second sync reuses the mark and only gives it the new data.
    if (!spellIndicator)
        spellIndicator =
            &ServiceLocator::GetService<SpellIndicatorCreator>()->CreateSpellIndicator(data->logicController);
    spellIndicator->SetData(*data, this);
    if (spellOwner) spellIndicator->AssignTransform(&spellOwner->GetObject());
    spellIndicator->Hide();
}

SpellIndicator* AArenaSpell::GetIndicator() const {
    return spellIndicator.Get();
}

void AArenaSpell::OnClientStopped() {
    // Posted first, while GetIndicator still returns the mark to listeners.
    onSpellRemoved.Post();
    if (spellIndicator) spellIndicator->Remove();
}

// Locks

void AArenaSpell::CheckAndLockCastMovement() {
    if (!spellData || spellData->canMoveOnCasting) return;
    Hold(Lock::CastMovement);
    // The lock bars later movement; this ends the one under way. It is called even if the spell
    // held the lock already.
    spellOwner->StopMovement();
}

void AArenaSpell::CheckAndLockChannelMovement() {
    if (!spellData || spellData->canMoveOnChannelling) return;
    Hold(Lock::ChannelMovement);
    spellOwner->StopMovement();
}

void AArenaSpell::CheckAndLockCastRotation() {
    if (spellData && !spellData->canRotateOnCasting) Hold(Lock::CastRotation);
}

void AArenaSpell::CheckAndLockChannelRotation() {
    if (spellData && !spellData->canRotateOnChanneling) Hold(Lock::ChannelRotation);
}

void AArenaSpell::ReleaseCastLocks() {
    CheckAndUnlockCastMovement();
    CheckAndUnlockCastRotation();
}

void AArenaSpell::ReleaseChannelLocks() {
    CheckAndUnlockChannelMovement();
    CheckAndUnlockChannelRotation();
}

// Cast and channel share one modifier for each kind of lock. A spell that holds both movement
// locks has added the same modifier twice and must remove it twice, which is why heldLocks has a
// flag for each lock and not for each modifier.
const CharacterStatusModifier& AArenaSpell::ModifierOf(Lock lock) {
    const bool isMovement = lock == Lock::CastMovement || lock == Lock::ChannelMovement;
    return isMovement ? Const::LOCK_MOVEMENT_STATUS : Const::LOCK_ROTATION_STATUS;
}

void AArenaSpell::Hold(Lock lock) {
    // The exchange sets the flag and returns its former value, so a second Hold adds nothing and
    // one Unlock is enough. The values of Lock are indices into heldLocks: a new lock needs a
    // longer array.
    if (!std::exchange(heldLocks[static_cast<int>(lock)], true)) spellOwner->AddStatusModifier(ModifierOf(lock));
}

void AArenaSpell::Unlock(Lock lock) {
    if (std::exchange(heldLocks[static_cast<int>(lock)], false)) spellOwner->RemoveStatusModifier(ModifierOf(lock));
}

// Effects

float AArenaSpell::RawDamage() const {
    // The scale is a percentage: 50 flat, an attack of 200 and a scale of 80 give 50 + 160 = 210.
    return spellData->flatDamage + spellOwner->GetAttackDamage() * spellData->damageScale / 100;
}

void AArenaSpell::ApplyDamage(float inputDamage, ArenaEntity& entity) {
    const IArenaAttackableEntity* target = entity.AsAttackable();
    if (!target || !target->CanTakeDamage()) return;
    // Should the defence take more than the whole hit and leave -10, the event carries 0. A hit of
    // 0 is still posted.
    const float damage = std::max(target->ReduceDamage(inputDamage), 0.0f);
    RaiseTakeDamageEvent({.from = spellOwner, .target = &entity, .damage = damage});
}

void AArenaSpell::GiveBuff(ArenaEntity& target, std::string buffId, std::optional<glm::vec3> way) const {
    RaiseTakeBuffEvent(
        {.from = spellOwner, .target = &target, .buffId = std::move(buffId), .additionalTakeBuffData = way});
}

void AArenaSpell::RaiseTakeDamageEvent(const TakeDamageData& data) {
    Post(CoreGameplayEventID::EntityTakeDamage, data);
}

void AArenaSpell::RaiseTakeHealEvent(const TakeHealData& data) {
    Post(CoreGameplayEventID::EntityTakeHeal, data);
}

void AArenaSpell::RaiseTakeBuffEvent(const TakeBuffData& data) {
    Post(CoreGameplayEventID::EntityTakeBuff, data);
}

// Visuals and sounds take the same bus as damage, so a spell needs no link to whatever shows or
// plays them.
void AArenaSpell::RaiseShowVfx(const ShowVfxData& data) {
    Post(CoreGameplayEventID::ShowGameVfx, data);
}

void AArenaSpell::RaisePlaySfx(const PlaySfxData& data) {
    Post(CoreGameplayEventID::PlayGameSfx, data);
}

} // namespace arena
