#pragma once
#include "engine/data/Reflect.h"

namespace game {

/// Where a spell is in its cycle. `Unknown` is for scripts that run a phase of their own: only telegraphs go on in it.
enum class SpellState { Ready, Casting, Channeling, WaitForCast, Cooldown, Reload, Dashing, Unknown = -1 };
REFLECT_ENUM(SpellState, Ready, Casting, Channeling, WaitForCast, Cooldown, Reload, Dashing, Unknown)

/// Whether a spell may be cast, whatever its state. `LockedByDebuff` is final.
enum class SpellStatus { Activated, Disabled, Locked, LockedByDebuff };
REFLECT_ENUM(SpellStatus, Activated, Disabled, Locked, LockedByDebuff)

} // namespace game
