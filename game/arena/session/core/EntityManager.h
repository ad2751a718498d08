#pragma once
#include "engine/data/OrderedMap.h"
#include "game/arena/entities/ArenaCharacter.h"

#include <functional>

namespace arena {

class ArenaHero;

using EntityFilter = std::function<bool(ArenaEntity&)>;

/// The living entities of a match on the server, and on both sides whose hero is whose.
class CoreEntityManager : public engine::NetworkComponent {
public:
    using Heroes = engine::OrderedMap<int, engine::Ref<ArenaCharacter>>;

    Heroes UserHeroes; // by player id; bots have one too

    /// At the end of this frame the entity joins the list and gets the next id, from 1 on.
    void AddEntity(ArenaEntity& entity);
    void RemoveEntity(const ArenaEntity* entity);
    /// The list itself, in the order of joining. An entry is empty when its entity was destroyed behind our back.
    const std::vector<engine::Ref<ArenaEntity>>& GetEntities() const { return arenaEntities; }

    /// Of equally near ones the earlier in the list; null when none fits.
    ArenaEntity* FindNearestEntity(const glm::vec3& position, const EntityFilter& fits) const;
    std::vector<ArenaEntity*> FilterEntity(const EntityFilter& fits) const;

    // One frame of a running match. Both walk from the last entity to the first.
    /// An exception is logged, and ends the walk for this frame.
    void RefreshEntities(float delta);
    /// Afterwards despawns and drops those that are flagged for removal.
    void LateRefreshEntities(float delta);

    /// Null when the player has none.
    ArenaHero* GetUserHero(int playerId) const;
    /// -1 for a hero that is nobody's.
    int GetPlayerId(const ArenaEntity* hero) const;
    virtual void SetUserHero(int id, ArenaCharacter* userCharacter) = 0;
    /// On a client: fetches `UserHeroes`, then calls back. A later request replaces the callback.
    virtual void SyncData(engine::ConnectionId connection, std::function<void()> callback) {}

private:
    engine::Task<> AddAtEndOfFrame(engine::Ref<ArenaEntity> entity);
    int GenerateID() { return ++idCounter; }
    template <class Visit>
    void WalkBackwards(Visit visit);

    std::vector<engine::Ref<ArenaEntity>> arenaEntities;
    std::ptrdiff_t nextToVisit = -1; // of the walk that is under way
    int idCounter = 0;
};

/// Keeps `UserHeroes` of the clients in step with the server's.
class ArenaPvpEntityManager : public CoreEntityManager {
public:
    REFLECT(ArenaPvpEntityManager)

    void SetUserHero(int id, ArenaCharacter* userCharacter) override;
    void SyncData(engine::ConnectionId connection, std::function<void()> callback) override;

private:
    void AnswerSyncData(engine::ConnectionId connection);
    void ApplySyncData(Heroes userHeroes);
    void DoSetUserHero(int id, engine::Ref<ArenaCharacter> userCharacter);

    std::function<void()> onSyncDataSuccess;

    engine::ToServer<&ArenaPvpEntityManager::AnswerSyncData, engine::AnyClient> ServerRpcSyncData{this};
    engine::ToOne<&ArenaPvpEntityManager::ApplySyncData> TargetRpcSyncData{this};
    engine::ToObservers<&ArenaPvpEntityManager::DoSetUserHero> ClientRpcSetUserHero{this};
};

} // namespace arena
