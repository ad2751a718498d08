#pragma once
#include "engine/core/Task.h"

#include <functional>

namespace engine {
class ScreenController;
}

namespace game {

/// True when the player was kicked from the guild. It says so in a popup, whose "Ok" runs `onConfirmed`. A failure is
/// shown and counts as no kick.
engine::Task<bool> CheckAndShowKickedMember(std::function<void()> onConfirmed);
/// The same for a window of members outside the guild window. Its "Ok" closes it and leads there.
engine::Task<bool> CheckAndShowKickedMember(engine::Ref<engine::ScreenController> window);

} // namespace game
