#pragma once
#include "game/arena/entities/components/CharacterStats.h"

#include <string>
#include <vector>

namespace arena {

class ArenaCharacter;
class ArenaEntity;
class PowerUpEntity;
class ScriptablePowerUpEntityData;

/// Beside a hero: turns the power-ups that it touches into attack and hit points, and drops half of them at its death.
/// Clients learn only how many it holds.
class PowerUpCollector : public engine::NetworkComponent {
public:
    static constexpr int maxCollectCount = 10;
    REFLECT(PowerUpCollector)

    engine::Event<int> onPowerUpCountChanged; // on clients

    /// On the server. A full collector leaves it lying.
    void CollectPowerUp(PowerUpEntity& powerUp);
    /// The percent of this power-up counts for all `count` that the hero holds.
    void ApplyPowerUp(const ScriptablePowerUpEntityData& data, int count);

    void OnCreated() override;
    void OnClientStarted() override { ServerRpcRequestSyncCollectedPowerUps(LocalConnection()); }

private:
    int Count() const { return static_cast<int>(collectedPowerUps.size()); }
    void DropPowerUps(ArenaEntity* suspect, ArenaEntity* victim);
    void AnswerCount(engine::ConnectionId connection) { TargetRpcSyncCollectedPowerUps(connection, Count()); }
    void DoShowCollectedPowerUp(int count);

    engine::Ref<ArenaCharacter> character;
    std::vector<std::string> collectedPowerUps; // record ids, the oldest first
    CharacterStatModifier attackModifier{.stat = CharacterStatType::ATK};

    engine::ToServer<&PowerUpCollector::AnswerCount, engine::AnyClient> ServerRpcRequestSyncCollectedPowerUps{this};
    engine::ToOne<&PowerUpCollector::DoShowCollectedPowerUp> TargetRpcSyncCollectedPowerUps{this};
    engine::ToObservers<&PowerUpCollector::DoShowCollectedPowerUp> ClientRpcUpdateCollectedPowerUp{this};
};

} // namespace arena
