#pragma once
#include "game/arena/session/core/GameController.h"
#include "game/backend/models/ArenaModels.h"

namespace arena {

/// The backend's description of a free-for-all match. Only `id`, `mode`, `is_over` and `players` are filled.
struct ArenaSoleGameData final : game::ArenaMatchData, IGameData {
    std::string GameId() const override { return id; }
};

/// What the backend is told at the end of the match.
struct ArenaPvpGameResult final : IGameResult {
    std::vector<game::ArenaSoleGameUserResult> stats;
    REFLECT(ArenaPvpGameResult, stats)
};

} // namespace arena
