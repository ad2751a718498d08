#pragma once
#include "game/backend/models/AccountModels.h"

namespace game {

/// The state of one login: its tokens and what the game server has told. Made anew at each logout.
struct APIData {
    DataLoginToken tokenData;
};

} // namespace game
