#pragma once
#include "game/arena/entities/ArenaEntity.h"
#include "game/arena/entities/content/EntityRecords.h"

namespace arena {

class ScriptablePowerUpEntityData : public ArenaEntityData {
public:
    std::string powerUpName;
    std::string powerUpBuffID;    // no rule reads it
    float flatHpBonus = 0;        // added to the maximum, and healed
    float percentAttackBonus = 0; // compounds with the number of power-ups held
    REFLECT_DERIVED(ScriptablePowerUpEntityData, ArenaEntityData, powerUpName, powerUpBuffID, flatHpBonus,
                    percentAttackBonus)

    void Check(RecordCheck& check) const override;
};

struct PowerUpEntitySyncData : BaseArenaEntitySyncData {
    std::string powerUpDataId;
    REFLECT_DERIVED(PowerUpEntitySyncData, BaseArenaEntitySyncData, powerUpDataId)
};

/// Lies on the floor until a hero with a `PowerUpCollector` touches it.
class PowerUpEntity : public ArenaEntity {
public:
    REFLECT_DERIVED(PowerUpEntity, ArenaEntity)

    /// Null on a client until the server's record has come.
    const ScriptablePowerUpEntityData* PowerUpData() const { return powerUpData; }
    bool IsCollected() const { return isCollected; }
    bool CanBeTargeted() const override { return false; }

    /// On the server.
    void InitializePowerUpEntity(const ScriptablePowerUpEntityData& data);
    void SetCollected() { isCollected = true; }

protected:
    virtual void InitializeGraphic();
    engine::Task<engine::Ref<engine::SceneObject>> GetGraphicObject(std::string modelPath, int skinId) override;
    void OnDetectTriggerEnter(engine::Collider& other, ColliderDetector& detector) override;
    void CheckAndRequestSyncData() override;
    void ServerSyncData(engine::ConnectionId connection) override;

private:
    void LoadPowerUpData(const ScriptablePowerUpEntityData& data);
    void ReceivePowerUpData(std::optional<PowerUpEntitySyncData> data);

    const ScriptablePowerUpEntityData* powerUpData = nullptr;
    bool isCollected = false;

    engine::ToOne<&PowerUpEntity::ReceivePowerUpData> TargetRpcSyncPowerUpData{this};
};

} // namespace arena
