#pragma once
#include "engine/screens/ScreenController.h"
#include "game/ui/windows/IHeaderBarAppearanceConfig.h"

namespace game {

/// Base of the records of main-menu windows. Each sets its wishes for the header bar in its constructor.
struct BaseMenuWindowProperties : engine::WindowProperties, IHeaderBarAppearanceConfig {};

} // namespace game
