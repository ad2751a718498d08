#pragma once
#include "engine/data/Reflect.h"

#include <cstdint>
#include <string>

namespace game {

/// The battle that is being played, as the device keeps it. One that is found at a start was cut short: the game was
/// closed in the middle of it.
struct RunUnderWay {
    std::int32_t player = 0;
    std::string name; // of the chapter, tower or event
    REFLECT(RunUnderWay, player, name)

    static void Begin(std::string name);
    static void End();
    /// The name of the present player's battle that was cut short; empty when there is none. It is told once.
    static std::string TakeCutShort();
};

} // namespace game
