#pragma once
#include <cstdint>

namespace game {

enum class HeroUnlockType : std::int32_t;

/// Whether a hero's special way to be won is open now. If it isn't, the hero is offered for coins.
bool IsUseSpecialConfig(HeroUnlockType type);

} // namespace game
