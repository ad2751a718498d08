#pragma once

namespace game {

/// How the input of a cast arrived.
enum class CastType { Up, Down, Hold };

} // namespace game
