#pragma once
#include "engine/data/Reflect.h"

#include <cstdint>

namespace game {

/// What stands at a point of a level's layout. The numbers are fixed.
enum class ObjectPropType : std::int32_t {
    Undefined,
    Wall,
    Hole, // this and the last four are tiles: see PropsTileManager.h
    Spike,
    Sand,
    Entrance, // where the player starts
    Exit,
    Monster,
    InvincibleWall, // a border that nothing passes
    Decor,
    RoadOption1,
    RoadOption2,
    WattleConnection,
    WaterPool,
};
REFLECT_ENUM(ObjectPropType, Undefined, Wall, Hole, Spike, Sand, Entrance, Exit, Monster, InvincibleWall, Decor,
             RoadOption1, RoadOption2, WattleConnection, WaterPool)

} // namespace game
