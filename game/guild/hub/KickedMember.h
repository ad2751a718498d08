#pragma once
#include "engine/core/Task.h"

#include <functional>

namespace game {

/// True when the player was kicked from the guild. It says so in a popup, whose "Ok" runs `onConfirmed`. A failure is
/// shown and counts as no kick.
engine::Task<bool> CheckAndShowKickedMember(std::function<void()> onConfirmed);

} // namespace game
