#pragma once
#include "engine/core/App.h"
#include "engine/core/Component.h"
#include "engine/core/Task.h"

#include <memory>

namespace game {

struct ShopBundleDataModel;

/// The lobby's scene, while one of its windows is open. What comes late is shown there: a battle would go on behind it.
inline const engine::PerApp<engine::Ref<engine::Component>> openLobby;

/// Seconds in which a buyer waits for the server, before hearing that it takes longer.
constexpr double longestCheck = 30;

/// Waits for the open lobby. False if the player has logged out before: what was to be shown is nobody else's.
engine::Task<bool> ComesToLobby();

/// For goods that no screen waits for any more: shows them in the lobby, and fetches what they have changed.
engine::Task<> ShowLateGoods(std::shared_ptr<ShopBundleDataModel> given);

} // namespace game
