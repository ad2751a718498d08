/*
 * Keeps a match's entities, refreshes them each frame and records which hero belongs to which
 * player. Entities join at the end of a frame; the refreshes then walk the list backwards through
 * one shared index, which RemoveEntity corrects when a visit takes something out. Because the
 * index is shared, one walk must not start inside another. The map of heroes is changed through a
 * remote call, and a client fetches it whole by request, answer and callback.
 */
#include "game/arena/session/core/EntityManager.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "game/arena/entities/ArenaHero.h"

#include <algorithm>

using namespace engine;

namespace arena {

static bool TakesPart(const ArenaEntity* entity) {
    return entity && entity->IsActivated() && !entity->ShouldRemoved() && !entity->IsRemoved();
}

void CoreEntityManager::AddEntity(ArenaEntity& entity) {
    Start(AddAtEndOfFrame(&entity));
}

Task<> CoreEntityManager::AddAtEndOfFrame(Ref<ArenaEntity> entity) {
    co_await EndOfFrame();
    // The entity may have been destroyed while this waited; it then uses up no id.
    if (!entity) co_return;
    arenaEntities.push_back(entity);
    entity->SetID(GenerateID());
}

void CoreEntityManager::RemoveEntity(const ArenaEntity* entity) {
    const auto found = std::ranges::find(arenaEntities, entity, &Ref<ArenaEntity>::Get);
    if (found == arenaEntities.end()) return;
    // Erasing at or below the next index shifts the entry due next down by one. If index 3 is
    // being visited, the next is 2: removing index 1 makes it 1, while removing 3 or 4 leaves it
    // at 2. After a completed walk it is -1, and nothing is adjusted.
    if (found - arenaEntities.begin() <= nextToVisit) --nextToVisit;
    arenaEntities.erase(found);
}

ArenaEntity* CoreEntityManager::FindNearestEntity(const glm::vec3& position, const EntityFilter& fits) const {
    const std::vector<ArenaEntity*> fitting = FilterEntity(fits);
    const auto nearest = std::ranges::min_element(fitting, {}, [&](const ArenaEntity* entity) {
        // Squared distances give the same order as distances and need no root.
        const glm::vec3 way = entity->Position() - position;
        return glm::dot(way, way);
    });
    return nearest == fitting.end() ? nullptr : *nearest;
}

std::vector<ArenaEntity*> CoreEntityManager::FilterEntity(const EntityFilter& fits) const {
    std::vector<ArenaEntity*> fitting;
    for (const Ref<ArenaEntity>& entity : arenaEntities) {
        if (entity && fits(*entity)) fitting.push_back(entity.Get());
    }
    return fitting;
}

/// A visit may take any entity out of the list, as a bullet does with the hero that it kills. Nobody is visited twice.
template <class Visit>
void CoreEntityManager::WalkBackwards(Visit visit) {
    // The index moves on before the visit, so a removal during the visit adjusts the entry that
    // comes next.
    for (nextToVisit = std::ssize(arenaEntities) - 1; nextToVisit >= 0;) visit(arenaEntities[nextToVisit--].Get());
}

void CoreEntityManager::RefreshEntities(float delta) {
    try {
        WalkBackwards([&](ArenaEntity* entity) {
            if (TakesPart(entity)) entity->Refresh(delta);
        });
    } catch (const std::exception& failure) {
        Log::Error("{}", failure.what());
    }
}

void CoreEntityManager::LateRefreshEntities(float delta) {
    WalkBackwards([&](ArenaEntity* entity) {
        if (TakesPart(entity)) entity->LateRefresh(delta);
    });
    // A second walk, so that nobody is removed before all have had their late refresh. An entity
    // flagged during the first walk still goes in this frame.
    WalkBackwards([&](ArenaEntity* entity) {
        if (entity && !entity->IsRemoved() && entity->ShouldRemoved()) entity->Remove();
        if (!entity || entity->IsRemoved()) RemoveEntity(entity);
    });
}

ArenaHero* CoreEntityManager::GetUserHero(int playerId) const {
    const auto found = UserHeroes.find(playerId);
    // Also null if the player's character is of another kind than ArenaHero.
    return found == UserHeroes.end() ? nullptr : dynamic_cast<ArenaHero*>(found->second.Get());
}

int CoreEntityManager::GetPlayerId(const ArenaEntity* hero) const {
    for (const auto& [playerId, character] : UserHeroes) {
        // The test for null keeps a null argument from matching an entry whose character is gone.
        if (hero && character == hero) return playerId;
    }
    return -1;
}

void ArenaPvpEntityManager::SetUserHero(int id, ArenaCharacter* userCharacter) {
    ClientRpcSetUserHero.Everywhere(id, userCharacter);
}

void ArenaPvpEntityManager::DoSetUserHero(int id, Ref<ArenaCharacter> userCharacter) {
    UserHeroes[id] = userCharacter;
}

void ArenaPvpEntityManager::SyncData(ConnectionId connection, std::function<void()> callback) {
    // Stored before the request goes out, so that the answer finds it.
    onSyncDataSuccess = std::move(callback);
    ServerRpcSyncData(connection);
}

void ArenaPvpEntityManager::AnswerSyncData(ConnectionId connection) {
    Log::Debug("request sync entity"); // a client may ask as often as it likes
    TargetRpcSyncData(connection, UserHeroes);
}

void ArenaPvpEntityManager::ApplySyncData(Heroes userHeroes) {
    // The map is replaced first, so the callback already sees the new heroes.
    UserHeroes = std::move(userHeroes);
    // A copy, since the callback may ask again.
    if (const auto callback = onSyncDataSuccess) callback();
    Log::Info("entity manager sync done");
}

} // namespace arena
