#pragma once
#include "game/arena/core/ArenaEvents.h"
#include "game/arena/entities/ArenaCharacter.h"
#include "game/arena/entities/content/ContentProvider.h"
#include "game/arena/entities/content/Creators.h"
#include "game/arena/entities/content/EntityRecords.h"
#include "game/arena/entities/content/SpellRecords.h"
#include "game/arena/entities/objects/ArenaProjectile.h"

#include <stdexcept>

namespace arena {

class SpellIndicator;
struct PlaySfxData;
struct ShowVfxData;

struct BaseArenaSpellSyncData {
    std::string spellId;
    engine::Ref<ArenaCharacter> spellOwner;
    REFLECT(BaseArenaSpellSyncData, spellId, spellOwner)
};

/// What a cast had selected, remembered for a projectile until it hits. Weapons derive from it to add their own.
struct SpellExecuteData {
    glm::vec3 selectedDirection{0};
    engine::Ref<ArenaEntity> selectedTarget;
    glm::vec3 selectPosition{0};
    std::shared_ptr<std::vector<engine::Ref<ArenaEntity>>> struck; // by any bullet of the same shot

    virtual ~SpellExecuteData() = default;
};

/// Where a muzzle lies from its owner: `offset` is to the left, up and ahead. Sideways it grows with the direction's
/// length.
glm::vec3 GetProjectileOffsetPosition(const glm::vec3& direction, const glm::vec3& offset);
/// The angle of one ray of a fan, in degrees. Fans are not centred: three over 30 degrees lie at -15, -5 and 5.
float FanAngle(float opening, int index, int count);
/// A record's distance or speed in units.
inline float FromThousandths(int value) {
    return static_cast<float>(value) / 1000;
}

/// False for an entity that can't be attacked.
bool HasDied(ArenaEntity& entity);
bool IsStaticMapProp(const ArenaEntity& entity);
/// Bullets fly over a static prop that doesn't stop them.
bool LetsBulletsThrough(const ArenaEntity& entity);

/// Base of attacks, skills and passives. Each is a spawned object of its own, which its character steps on the server.
/// It never changes another entity: it posts on the bus, and the result is there when the post returns.
/// Times are milliseconds; the steps get seconds.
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
    /// Its aim mark; only on clients, and only if its record names one.
    SpellIndicator* GetIndicator() const;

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

    /// Whether it may affect the entity: any static prop, and the living units that its target filter accepts.
    virtual bool ValidateTarget(ArenaEntity* entity) const;

    void OnClientStarted() override { ServerRpcRequestSyncData(LocalConnection()); }
    void OnClientStopped() override;

protected:
    using Entities = std::vector<ArenaEntity*>;

    /// The record as the class that a spell needs. Throws `std::invalid_argument` when it is of another.
    template <class T>
    const T& DataAs() const {
        if (const auto* data = dynamic_cast<const T*>(spellData)) return *data;
        throw std::invalid_argument("Input spell is not accepted");
    }
    float OwnerStat(CharacterStatType stat) const { return spellOwner->Stats().GetStatTotal(stat); }
    /// The record's flat damage and its share of the owner's attack, before crit and defence.
    float RawDamage() const;

    virtual void LoadAdditionalData(AdditionalData pairs) {}
    virtual void DoSetSpellOwner(engine::Ref<ArenaCharacter> character);
    /// A zero direction stands for where the owner faces.
    virtual void ProcessExecuteData(const glm::vec3& inputDirection, ArenaEntity* inputTarget);
    void RaiseStateChanged(int state) { onChangeState.Post(state); }

    virtual void ServerSyncData(engine::ConnectionId connection);
    BaseArenaSpellSyncData CreateArenaSpellData() const;
    /// `spellData` stays null when this client's content lacks the record.
    virtual void ApplySyncSpellData(const BaseArenaSpellSyncData& data);
    virtual void DoCreateSpellIndicator(std::string_view indicatorId);

    // The locks that the record asks for. A spell holds each at most once and releases only what it holds, so an
    // unlock too many never takes another effect's lock.
    void CheckAndLockCastMovement();
    void CheckAndUnlockCastMovement() { Unlock(Lock::CastMovement); }
    void CheckAndLockCastRotation();
    void CheckAndUnlockCastRotation() { Unlock(Lock::CastRotation); }
    void CheckAndLockChannelMovement();
    void CheckAndUnlockChannelMovement() { Unlock(Lock::ChannelMovement); }
    void CheckAndLockChannelRotation();
    void CheckAndUnlockChannelRotation() { Unlock(Lock::ChannelRotation); }
    void ReleaseCastLocks();
    void ReleaseChannelLocks();

    // Every entity whose detector lies in the area, also the owner, the dead and projectiles: see `ValidTargets`.
    static Entities OverlapsSphere(const glm::vec3& position, float radius);
    /// The box is centred on `position`; its z lies along the direction.
    static Entities OverlapsRect(const glm::vec3& position, const glm::vec3& direction, const glm::vec3& aoeSize);
    /// `angle` is half the opening, in degrees.
    static Entities OverlapsCone(const glm::vec3& position, float radius, const glm::vec3& direction, float angle);
    Entities ValidTargets(Entities found) const;

    /// The nearest unit that the owner sees, else the nearest soft prop, else null.
    virtual ArenaEntity* FindNearestEntity() const;
    virtual bool CheckFindTarget(ArenaEntity& entity) const;
    /// `ValidateTarget` without the pass for static props.
    virtual bool FindTargetValidate(ArenaEntity* entity) const;
    bool ValidateTeam(const ArenaEntity& unit) const;
    /// The farthest point towards `to` on which a character may stand. Blockers on the way are crossed.
    static glm::vec3 ValidatePosition(const glm::vec3& from, glm::vec3 to, float characterRadius);

    /// Creates the projectile of that record and loads it; null when there is no such record. Listen, then `Launch`.
    template <class P = ArenaProjectile>
    static P* SpawnProjectile(std::string_view projectileId, const glm::vec3& position, const glm::quat& rotation) {
        const ScriptableBaseProjectileData* data = AContentProvider::Instance()->GetProjectileData(projectileId);
        if (!data) return nullptr;
        const auto* creator = ServiceLocator::GetService<ArenaEntityCreator>();
        P& projectile = creator->CreateProjectile<P>(data->entityLogicController, position, rotation);
        projectile.LoadProjectileData(*data);
        return &projectile;
    }

    /// One hit without crit or evasion, less the entity's defence. What can't take damage is passed over.
    virtual void ApplyDamage(float inputDamage, ArenaEntity& entity);
    /// From the owner. `way` is for knock-backs.
    void GiveBuff(ArenaEntity& target, std::string buffId, std::optional<glm::vec3> way = {}) const;
    static void RaiseTakeDamageEvent(const TakeDamageData& data);
    static void RaiseTakeHealEvent(const TakeHealData& data);
    static void RaiseTakeBuffEvent(const TakeBuffData& data);
    static void RaiseShowVfx(const ShowVfxData& data);
    static void RaisePlaySfx(const PlaySfxData& data);

    const ScriptableBaseSpellData* spellData = nullptr;
    engine::Ref<ArenaCharacter> spellOwner;
    glm::vec3 selectedDirection{0};
    glm::vec3 selectedPosition{0};
    engine::Ref<ArenaEntity> selectedTarget;

private:
    enum class Lock { CastMovement, ChannelMovement, CastRotation, ChannelRotation };

    static const CharacterStatusModifier& ModifierOf(Lock lock);
    void Hold(Lock lock);
    void Unlock(Lock lock);
    void ReceiveSyncData(std::optional<BaseArenaSpellSyncData> data);

    bool isSpellActive = false;
    std::array<bool, 4> heldLocks{};
    engine::Ref<SpellIndicator> spellIndicator;

    engine::ToServer<&AArenaSpell::ServerSyncData, engine::AnyClient> ServerRpcRequestSyncData{this};
    engine::ToOne<&AArenaSpell::ReceiveSyncData> TargetRpcSyncData{this};
    engine::ToObservers<&AArenaSpell::DoSetSpellOwner> ClientRpcSetSpellOwner{this};
};

} // namespace arena
