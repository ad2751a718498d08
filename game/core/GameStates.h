#pragma once
#include "engine/data/Reflect.h"

#include <cstdint>

namespace game {

/// Where a run is between its start and its end. The numbers are fixed.
enum class GameStates : std::int32_t {
    None,
    Initialize,
    WaitForStart,
    Start,
    Running,
    Pause,
    UnPause,
    LevelCleared,
    End,
    SelectStarterBuff,
    Adventure_SelectStarterBuff,
};
REFLECT_ENUM(GameStates, None, Initialize, WaitForStart, Start, Running, Pause, UnPause, LevelCleared, End,
             SelectStarterBuff, Adventure_SelectStarterBuff)

} // namespace game
