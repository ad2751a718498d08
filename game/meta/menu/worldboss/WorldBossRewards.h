#pragma once
#include "engine/core/Task.h"

namespace game {

/// Asks what the ranks with the bosses of the last fetched list have earned, and offers these rewards one after
/// another: first the player's own, then, to a guild's master, those of the guild. A failed claim ends the chain.
/// `cancel` only ends the asking.
engine::Task<> ShowWorldBossRewards(engine::CancelToken cancel);

} // namespace game
