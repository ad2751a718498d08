#pragma once
#include "engine/data/Reflect.h"

#include <cstdint>

namespace game {

/// What kind of run is played. The numbers are fixed.
enum class GameplayModes : std::int32_t {
    Undefined,
    Campaign,
    Adventure,
    InfinityAdventure,
    RacingEvent,
    GuildBoss,
    WorldBoss,
};
REFLECT_ENUM(GameplayModes, Undefined, Campaign, Adventure, InfinityAdventure, RacingEvent, GuildBoss, WorldBoss)

} // namespace game
