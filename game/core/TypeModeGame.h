#pragma once
#include "engine/data/Reflect.h"

#include <cstdint>

namespace game {

/// The modes that are played against the machine, as the reports of runs tell them apart.
enum class TypeModeGame : std::int32_t { NONE, CAMPAIGN, ADVENTURE, ZUMBO_RACE, SURVIVAL, GUILD_BOSS, WORLD_BOSS };
REFLECT_ENUM(TypeModeGame, NONE, CAMPAIGN, ADVENTURE, ZUMBO_RACE, SURVIVAL, GUILD_BOSS, WORLD_BOSS)

} // namespace game
