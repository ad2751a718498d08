#pragma once
#include "game/backend/clients/GameServerClient.h"

namespace game {

/// The client of quests and achievements.
class APIQuest : public GameServerClient {};

} // namespace game
