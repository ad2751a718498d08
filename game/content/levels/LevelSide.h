#pragma once
#include "engine/data/Reflect.h"

#include <string>

namespace game {

/// Top is the far side.
enum class LevelSide { Left, Right, Top, Bottom };
REFLECT_NAMED_ENUM(LevelSide, Left, Right, Top, Bottom)

/// The prop that closes one side of a level: the one made for that side and length, such as "Walls_3_Left12", or else
/// the theme's `BoundaryWall` for all of them, "Walls_3".
std::string WallModelKey(int themeID, LevelSide side, int length);

} // namespace game
