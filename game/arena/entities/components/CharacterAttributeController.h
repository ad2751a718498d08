#pragma once
#include "engine/core/Event.h"
#include "engine/data/Reflect.h"
#include "engine/network/NetworkComponent.h"

#include <optional>

namespace arena {

class CharacterStatsController;

struct AttributeSyncBaseData {
    float currentHp = 0;
    float currentVirtualHp = 0;
    REFLECT(AttributeSyncBaseData, currentHp, currentVirtualHp)
};

/// What changes by the moment: a character's hit points and shield, which clients mirror, and the bonuses of its
/// bullets, which stay on the server. The events come with every set, also of an unchanged value.
class CharacterAttributeController : public engine::NetworkComponent {
public:
    REFLECT(CharacterAttributeController)

    engine::Event<float> onCurrentHpChanged;
    engine::Event<float> onCurrentVirtualHpChanged;
    engine::Event<float> onFlatBulletCountBonusChanged;
    engine::Event<float> onPercentBulletCountBonusChanged;

    /// Fills the hit points; does nothing on a client.
    void Initialize(CharacterStatsController& stats);

    float CurrentHP() const { return currentHP; }
    /// The server keeps it between 0 and the HP stat as it is at this moment.
    void SetCurrentHp(float newHp);
    /// A shield that is spent before the hit points. It has no upper bound.
    float CurrentVirtualHP() const { return currentVirtualHP; }
    void SetCurrentVirtualHp(float newHp);

    // A projectile's percent bonuses are fractions: 0.1 is +10 %.
    float FlatProjectileSpeedBonus() const { return flatProjectileSpeedBonus; }
    float PercentProjectileSpeedBonus() const { return percentProjectileSpeedBonus; }
    float FlatProjectileLifeTimeBonus() const { return flatProjectileLifeTimeBonus; }
    float PercentProjectileLifeTimeBonus() const { return percentProjectileLifeTimeBonus; }
    void SetFlatProjectileSpeedBonus(float value) { flatProjectileSpeedBonus = value; }
    void SetPercentProjectileSpeedBonus(float value) { percentProjectileSpeedBonus = value; }
    void SetFlatProjectileLifeTimeBonus(float value) { flatProjectileLifeTimeBonus = value; }
    void SetPercentProjectileLifeTimeBonus(float value) { percentProjectileLifeTimeBonus = value; }

    // The magazine's percent bonus is a percentage: 10 is +10 %.
    int FlatBulletCountBonus() const { return flatBulletCountBonus; }
    float PercentBulletCountBonus() const { return percentBulletCountBonus; }
    void SetFlatBulletCountBonus(int value);
    void SetPercentBulletCountBonus(int value);

    void OnClientStarted() override;

private:
    void DoSetCurrentHp(float newHp);
    void DoSetCurrentVirtualHp(float newHp);
    void ServerSyncData(engine::ConnectionId connection);
    void DoSyncData(std::optional<AttributeSyncBaseData> data);

    engine::ToServer<&CharacterAttributeController::ServerSyncData, engine::AnyClient> ServerRpcRequestSync{this};
    engine::ToOne<&CharacterAttributeController::DoSyncData> TargetRpcSyncData{this};
    engine::ToObservers<&CharacterAttributeController::DoSetCurrentHp> ClientRpcSetCurrentHp{this};
    engine::ToObservers<&CharacterAttributeController::DoSetCurrentVirtualHp> ClientRpcSetCurrentVirtualHp{this};

    float currentHP = 0;
    float currentVirtualHP = 0;
    float flatProjectileSpeedBonus = 0;
    float percentProjectileSpeedBonus = 0;
    float flatProjectileLifeTimeBonus = 0;
    float percentProjectileLifeTimeBonus = 0;
    int flatBulletCountBonus = 0;
    float percentBulletCountBonus = 0;
    engine::Ref<CharacterStatsController> characterStats; // on the server
};

} // namespace arena
