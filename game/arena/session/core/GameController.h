#pragma once
#include "game/arena/core/ArenaEvents.h"
#include "game/arena/entities/ArenaEntity.h"

#include <functional>
#include <memory>

namespace arena {

class ArenaHero;
class ArenaNetworkPlayer;
class BushVisionHandler;
class ScriptableBotConfig;

using EntityFilter = std::function<bool(ArenaEntity&)>;

/// What a match is started with.
class IGameData {
public:
    virtual ~IGameData() = default;
    virtual std::string GameId() const = 0;
};

/// What a match ends with.
class IGameResult {
public:
    virtual ~IGameResult() = default;
};

/// The controller of the match, on the server and on every client. A second one in the scene destroys itself.
class AGameController : public engine::NetworkComponent {
public:
    /// Null outside the arena's scene.
    static AGameController* Instance();

    engine::Ref<ArenaNetworkPlayer> LocalPlayer; // of this client

    bool IsEnd() const { return isEnd; }
    void SetGameEnd();

    virtual engine::Task<std::shared_ptr<IGameResult>> StartGame(std::shared_ptr<IGameData> data) = 0;
    virtual void ForceStop() = 0;
    virtual int GetCurrentState() const = 0;
    virtual void OnPlayerJoin(ArenaNetworkPlayer& player) = 0;
    virtual void OnPlayerLeft(ArenaNetworkPlayer& player) = 0;
    virtual void AddEntityToManager(ArenaEntity& entity) = 0;
    virtual ArenaEntity* FindNearestEntity(const glm::vec3& position, const EntityFilter& fits) const = 0;
    virtual std::vector<ArenaEntity*> FilterEntity(const EntityFilter& fits) const = 0;

    void OnCreated() override;
    void OnDestroyed() override { RemoveListeners(); }

protected:
    virtual void RegisterListeners() {}
    virtual void RemoveListeners() {}

private:
    bool isEnd = false;
};

struct DamageLogData {
    engine::Ref<ArenaEntity> from;
    engine::Ref<ArenaEntity> target;
    float damage = 0;
    std::int64_t time = 0; // Unix seconds
};

/// Every hit of a match; it tells who gets a kill that no hero has dealt.
class DamageLogger {
public:
    void Log(ArenaEntity* source, ArenaEntity* target, float damage);
    /// The newest first.
    std::vector<DamageLogData> FilterLog(const std::function<bool(const DamageLogData&)>& fits) const;

private:
    std::vector<DamageLogData> logs;
};

/// Carries out what abilities post on the bus, and has the clients show the numbers.
class CoreGameplayGameController : public AGameController {
public:
    /// On a client: the hero of its player.
    void SetLocalHero(ArenaHero* hero);
    /// Has the death of what can be attacked posted as `CharacterDie`.
    void AddEntityToManager(ArenaEntity& entity) override;

protected:
    void RegisterListeners() override;
    void RemoveListeners() override;

    virtual void OnLocalHeroSet();
    /// On the server: lets the bot of that character id play the hero.
    virtual void CreateBotController(ArenaHero& hero, std::string_view characterId);

    virtual void OnEntityBushVisionChange(BushVisionHandler* vision) {}
    virtual void OnCreatePowerUp(const CreatePowerUpEventData& data) {}
    virtual void OnCharacterDie(const CharacterDieData& data) {}
    virtual void OnEntityTakeDamage(const TakeDamageData& data);
    virtual void OnEntityTakeHeal(const TakeHealData& data);
    virtual void OnEntityTakeBuff(const TakeBuffData& data);
    virtual void OnEntityDie(ArenaEntity* suspect, ArenaEntity* victim);

    /// On the server, for a hit of at least 1 on a target that can take damage.
    void ShowDamageOnClients(const TakeDamageData& data);
    virtual void DoShowTextDamage(glm::vec3 position, float damage, bool isCrit, bool isMissed,
                                  engine::Ref<ArenaEntity> attachEntity);
    void DoShowTextHeal(glm::vec3 position, float healAmount, engine::Ref<ArenaEntity> attachEntity);

    DamageLogger damageLogger;
    engine::Ref<ArenaHero> localHero;

private:
    template <class Change>
    void ForEachListener(Change change);

    engine::ToObservers<&CoreGameplayGameController::DoShowTextDamage> ClientRpcShowTextDamage{this};
    engine::ToObservers<&CoreGameplayGameController::DoShowTextHeal> ClientRpcShowTextHeal{this};
};

} // namespace arena
