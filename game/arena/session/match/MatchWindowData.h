#pragma once
#include "engine/screens/ScreenController.h"
#include "game/arena/entities/ArenaHero.h"
#include "game/arena/session/match/MatchRecords.h"

// What the three windows of a match show. Each is asked for in two forms at once, and a scene holds one of them:
// a view reads its data from the `EventManager` when its signal comes, a window of a frame gets it as properties.

namespace arena {

/// The `EventManager`'s keys of the three records.
enum class ArenaActionPhase : std::int32_t { ActionPhaseData, StartGameData, EndGameData };
REFLECT_ENUM(ArenaActionPhase, ActionPhaseData, StartGameData, EndGameData)

struct ArenaStartGameWindowData {
    float remainCountdown = 0; // seconds
    int ownerPlayerId = 0;     // the local player's user id
    ArenaSoleGameplayData gameData;
};

struct ArenaActionPhaseWindowData {
    int zumboAlive = 0;
    engine::Ref<ArenaHero> controllingHero; // may be none
};

struct ArenaEndGameWindowData {
    std::string characterId;
    int characterSkinId = 0;
    std::string weaponId;
    bool isWin = false;
    int position = 0; // 1 for the winner
    std::string matchId;
};

struct StartGameWindowProperties : engine::WindowProperties, ArenaStartGameWindowData {};
struct ActionPhaseWindowProperties : engine::WindowProperties, ArenaActionPhaseWindowData {};
struct EndGameWindowProperties : engine::WindowProperties, ArenaEndGameWindowData {};

} // namespace arena
