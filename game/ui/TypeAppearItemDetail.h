#pragma once
#include <cstdint>

namespace game {

/// On which side of the tapped item its details appear.
enum class TypeAppearItemDetail : std::int32_t { None, Left, Right, Below, Above };

} // namespace game
