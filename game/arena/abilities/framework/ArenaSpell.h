#pragma once
#include "game/arena/entities/ArenaCharacter.h"

namespace arena {

class ScriptableBaseSpellData;

struct BaseArenaSpellSyncData {
    std::string spellId;
    engine::Ref<ArenaCharacter> spellOwner;
    REFLECT(BaseArenaSpellSyncData, spellId, spellOwner)
};

/// Base of attacks, skills and passives. Each is a spawned object of its own, which its character steps on the server.
/// Times are milliseconds.
class AArenaSpell : public engine::NetworkComponent {
public:
    engine::Event<int> onChangeState;
    engine::Event<> onSpellInterrupted;
    engine::Event<> onSpellFinished;
    engine::Event<> onSpellRemoved; // on a client
    engine::Event<int> onSpellCooldownSet;

    /// Null on a client until the server's record has come.
    const ScriptableBaseSpellData* SpellData() const { return spellData; }
    ArenaCharacter* SpellOwner() const { return spellOwner.Get(); }
    /// Whether its owner is activated. It is not the component's `IsActive`, which it hides.
    bool IsActive() const { return isSpellActive; }

    virtual int CurrentState() const = 0;
    virtual int CurrentCoolDown() const = 0;
    virtual int CurrentChannelTime() const = 0;
    virtual int GetCooldown() const = 0;
    virtual bool CanCast() const = 0;
    virtual bool CanCancel() const = 0;
    virtual void SetState(int state) = 0;
    virtual void SetCooldown(int cooldown, bool silentSet) = 0;

    /// The owner comes first, then the record.
    virtual void SetSpellOwner(ArenaCharacter* character);
    virtual void LoadSpellData(const ScriptableBaseSpellData& data);
    virtual void SetActive(bool value) { isSpellActive = value; }

    virtual void ChangeState(int nextState) { SetState(nextState); }
    virtual void Aim(const glm::vec3& aimDirection) {}
    virtual void Execute(const glm::vec3& direction, ArenaEntity* target) { ProcessExecuteData(direction, target); }
    virtual void Interrupt() { onSpellInterrupted.Post(); }
    virtual void Cancel() {}
    virtual void Refresh(float delta) {}
    virtual void LateRefresh(float lateDelta) {}

    void OnClientStarted() override { ServerRpcRequestSyncData(LocalConnection()); }
    void OnClientStopped() override { onSpellRemoved.Post(); }

protected:
    virtual void LoadAdditionalData(AdditionalData pairs) {}
    virtual void DoSetSpellOwner(engine::Ref<ArenaCharacter> character) { spellOwner = character; }
    /// A zero direction stands for where the owner faces.
    virtual void ProcessExecuteData(const glm::vec3& inputDirection, ArenaEntity* inputTarget);
    void RaiseStateChanged(int state) { onChangeState.Post(state); }

    virtual void ServerSyncData(engine::ConnectionId connection);
    BaseArenaSpellSyncData CreateArenaSpellData() const;
    virtual void ApplySyncSpellData(const BaseArenaSpellSyncData& data);

    const ScriptableBaseSpellData* spellData = nullptr;
    engine::Ref<ArenaCharacter> spellOwner;
    glm::vec3 selectedDirection{0};
    glm::vec3 selectedPosition{0};
    engine::Ref<ArenaEntity> selectedTarget;

private:
    void ReceiveSyncData(std::optional<BaseArenaSpellSyncData> data);

    bool isSpellActive = false;

    engine::ToServer<&AArenaSpell::ServerSyncData, engine::AnyClient> ServerRpcRequestSyncData{this};
    engine::ToOne<&AArenaSpell::ReceiveSyncData> TargetRpcSyncData{this};
    engine::ToObservers<&AArenaSpell::DoSetSpellOwner> ClientRpcSetSpellOwner{this};
};

} // namespace arena
