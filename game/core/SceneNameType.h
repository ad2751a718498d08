#pragma once
#include "engine/data/Reflect.h"

#include <cstdint>

namespace game {

/// The scenes of the game, by the names that their files have. The numbers are fixed.
enum class SceneNameType : std::int32_t {
    BeforeSplash = 0,
    InitResource = 1,
    MainMenu = 2,
    DungeonSelection = 3,
    GamePlay_Campaign = 4,
    GamePlay_Adventure = 5,
    GamePlay_Adventure_Infinite = 6,
    Gameplay_EventRace = 7,
    Gameplay_GuildBoss = 8,
    Gameplay_Adventure_Mode2 = 9,
    Gameplay_WorldBoss = 10,
    Gameplay_Survival = 11,
    Gameplay_PvpArena = 12,
};
REFLECT_ENUM(SceneNameType, BeforeSplash, InitResource, MainMenu, DungeonSelection, GamePlay_Campaign,
             GamePlay_Adventure, GamePlay_Adventure_Infinite, Gameplay_EventRace, Gameplay_GuildBoss,
             Gameplay_Adventure_Mode2, Gameplay_WorldBoss, Gameplay_Survival, Gameplay_PvpArena)

} // namespace game
