#pragma once
#include "engine/core/Task.h"
#include "engine/physics/CollisionListener.h"
#include "game/combat/core/units/InGameObject.h"
#include "game/core/Hook.h"

#include <vector>

namespace engine {
class BoxCollider;
}

namespace game {

class AttackableUnit;

struct ExitGateServices {
    /// False while a lesson has yet to show the gate.
    Hook<bool()> mayLeave{"exitGateServices->mayLeave", [] { return true; }};
};
inline const Hooks<ExitGateServices> exitGateServices;

/// The way to the next floor. A hero who enters it while it is open walks into its light, and then `GoToNextLevel` is
/// posted, once.
class ExitGate : public InGameObject {
public:
    std::vector<engine::Ref<engine::Collider>> colliders; // on only while the gate waits for the hero
    engine::Ref<engine::SceneObject> ExitPoint;           // what the tutorial's camera shows
    REFLECT_DERIVED(ExitGate, InGameObject, colliders, ExitPoint)

    bool IsOpen() const { return isOpen; }
    void Open();
    void TurnOnCollider(bool action);
    /// How far the hero is on the way through, from 0 to 1.
    float PassedShare() const { return passedShare; }

    void TriggerStayWith(CollisionDetector& other) override;

private:
    engine::Task<> LetThrough(engine::Ref<AttackableUnit> hero);

    bool isOpen = false;
    float passedShare = 0;
};

/// The first hero to enter it starts the waves of its floor.
class TriggerSpawnArea : public CollisionDetectorCallback {
public:
    REFLECT(TriggerSpawnArea)

    void TriggerEnterWith(CollisionDetector& other) override;
};

/// A pit: takes most of a unit's health in every frame, except while that flies over it. It holds one unit at a time,
/// and forgets it when anything leaves.
class DeadObstacleTrigger : public engine::Component, public engine::CollisionListener {
public:
    engine::Ref<engine::BoxCollider> originCollider; // the pit's volume; the deadly one is a little smaller
    REFLECT(DeadObstacleTrigger, originCollider)

    void OnCreated() override;
    void OnFrame() override;
    void OnTriggerEnter(engine::Collider& other) override;
    void OnTriggerExit(engine::Collider& other) override { attackableUnit = nullptr; }

private:
    engine::Task<> FitCollider();

    engine::Ref<AttackableUnit> attackableUnit;
};

enum class SpawnPointType : std::int32_t { Player, Creep };
REFLECT_ENUM(SpawnPointType, Player, Creep)

/// A marker for level designers. Heroes and monsters appear where the level's `LevelSceneData` says.
class MapSpawnPoint : public engine::Component {
public:
    SpawnPointType SpawnType{};
    int PropID = 0;
    REFLECT(MapSpawnPoint, SpawnType, PropID)

    glm::vec3 Position() const { return GetTransform().Position(); }
};

class GameMap : public engine::Component {
public:
    std::vector<engine::Ref<MapSpawnPoint>> spawnPoints;
    REFLECT(GameMap, spawnPoints)

    const std::vector<engine::Ref<MapSpawnPoint>>& GetSpawnPoints() const { return spawnPoints; }
};

} // namespace game
