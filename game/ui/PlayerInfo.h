#pragma once
#include "engine/core/App.h"
#include "engine/core/Event.h"
#include "engine/core/Task.h"

#include <functional>

namespace game {

struct DataMyInfo;

/// The few things that common screens show of the signed-in player. The state of the login (`game/session/`) fills it
/// when the game starts, and posts `onChanged` whenever the profile changes.
struct PlayerInfo {
    std::function<const DataMyInfo*()> myInfo;        // none before the profile was fetched
    std::function<engine::Task<int>()> countNewMails; // asks the game server
    engine::Event<> onChanged;

    const DataMyInfo* MyInfo() const { return myInfo ? myInfo() : nullptr; }
};

inline const engine::PerApp<PlayerInfo> playerInfo;

} // namespace game
