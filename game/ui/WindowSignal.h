#pragma once
#include "engine/data/Reflect.h"

#include <cstdint>

namespace game {

/// Which view is asked for; see `engine::Signals`. The numbers are fixed.
enum class WindowSignal : std::int32_t {
    Airdrop = 0,
    AirdropBattlePass = 1,
    Arena = 2,
    ArenaActionPhase = 3,
    ArenaEndGame = 4,
    ArenaReconnectGame = 5,
    ArenaStartGame = 6,
    LoadingWindow = 7,
    MainMenu = 8,
    MatchMaking = 9,
    Renting = 10,
};
REFLECT_ENUM(WindowSignal, Airdrop, AirdropBattlePass, Arena, ArenaActionPhase, ArenaEndGame, ArenaReconnectGame,
             ArenaStartGame, LoadingWindow, MainMenu, MatchMaking, Renting)

} // namespace game
