#pragma once
#include "engine/core/Component.h"
#include "engine/core/Transform.h"
#include "engine/data/Reflect.h"
#include "engine/physics/Collider.h"
#include "engine/view/Ground.h"

#include <span>
#include <vector>

namespace game {

/// What an object point becomes besides a model. The numbers are fixed.
enum class ObjectPropType : std::int32_t {
    Undefined,
    Wall,
    Hole, // this and those marked below join with their neighbours
    Spike,
    Sand,
    Entrance, // where the hero begins
    Exit,
    Monster,
    InvincibleWall,
    Decor,
    RoadOption1,      // joins
    RoadOption2,      // joins
    WattleConnection, // joins
    WaterPool,        // joins
};
REFLECT_ENUM(ObjectPropType, Undefined, Wall, Hole, Spike, Sand, Entrance, Exit, Monster, InvincibleWall, Decor,
             RoadOption1, RoadOption2, WattleConnection, WaterPool)

/// A marked place of a level. The build puts one prop of its group there.
class LevelEditorObjectPoint : public engine::Component {
public:
    ObjectPropType PropType{};
    int GroupID = 0; // of `LevelObjectGroupConfigs`
    REFLECT(LevelEditorObjectPoint, PropType, GroupID)

    const glm::vec3& Position() const { return GetTransform().Position(); }
    const glm::quat& Rotation() const { return GetTransform().Rotation(); }
    const glm::vec3& Scale() const { return GetTransform().LocalScale(); }
};

/// Where the monsters of one row of a spawning group appear.
class LevelEditorSpawningArea : public engine::Component {
public:
    int ID = 0;
    int Wave = 1;
    std::vector<glm::vec3> Points;
    REFLECT(LevelEditorSpawningArea, ID, Wave, Points)
};

/// The areas in which one wave appears.
struct LevelWave {
    std::vector<engine::Ref<LevelEditorSpawningArea>> SpawnAreas;
    REFLECT(LevelWave, SpawnAreas)
};

/// The layout of one level: its size, the places of its props, and where and when monsters appear. The playable area
/// reaches from (0, 0, 0) to (`Width`, 0, `Height`).
class LevelSceneData : public engine::Component {
public:
    int ID = 0;
    int Width = 0; // metres
    int Height = 0;
    int TimeDelay = 0;            // milliseconds from one wave to the next; 0: waves don't come by the clock
    int TimeSpawn = 0;            // milliseconds until the first
    bool ForceSpawnDelay = false; // a wave comes at once when the one before has fallen
    int TimeDelaySpawn = 0;
    bool ClearAllEnemy = false; // what is left of a wave goes before the next
    int LimitEnemy = 0;         // monsters alive at once, in modes without end
    engine::Ref<engine::Ground> GroundPlace;
    engine::Ref<engine::BoxCollider> SpawnTriggerArea; // the first wave waits until the hero walks in here
    std::vector<engine::Ref<LevelEditorObjectPoint>> ObjectProps;
    std::vector<LevelWave> SpawnArea;
    REFLECT(LevelSceneData, ID, Width, Height, TimeDelay, TimeSpawn, ForceSpawnDelay, TimeDelaySpawn, ClearAllEnemy,
            LimitEnemy, GroundPlace, SpawnTriggerArea, ObjectProps, SpawnArea)

    using Areas = std::span<const engine::Ref<LevelEditorSpawningArea>>;

    int MaxWave() const { return static_cast<int>(SpawnArea.size()); }
    /// Waves count from 0. None behind the last.
    Areas GetSpawnAreaByWave(int wave) const;
    /// Behind the last wave, that one again.
    Areas GetSpawnAreaByWaveLoop(int wave) const;
    /// The entrance; none when there is none.
    LevelEditorObjectPoint* GetPlayerSpawnPoint() const;
    bool IsSpawnByTrigger() const { return static_cast<bool>(SpawnTriggerArea); }
    int CountEnemy() const; // spawning areas of all waves
};

} // namespace game
