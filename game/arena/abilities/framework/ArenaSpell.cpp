#include "game/arena/abilities/framework/ArenaSpell.h"

#include "game/arena/entities/content/ContentProvider.h"
#include "game/arena/entities/content/SpellRecords.h"

namespace arena {

void AArenaSpell::SetSpellOwner(ArenaCharacter* character) {
    DoSetSpellOwner(character);
    if (IsServer()) ClientRpcSetSpellOwner(spellOwner);
}

void AArenaSpell::LoadSpellData(const ScriptableBaseSpellData& data) {
    spellData = &data;
    LoadAdditionalData(data.additionalData);
}

void AArenaSpell::ProcessExecuteData(const glm::vec3& inputDirection, ArenaEntity* inputTarget) {
    selectedTarget = inputTarget;
    selectedDirection = Normalized(inputDirection) == glm::vec3(0) ? spellOwner->FaceDirection() : inputDirection;
}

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
    if (spellData) LoadAdditionalData(spellData->additionalData);
    DoSetSpellOwner(data.spellOwner);
}

} // namespace arena
