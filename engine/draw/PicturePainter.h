#pragma once
#include "engine/core/App.h"
#include "engine/draw/Painter.h"

namespace engine {

/// Draws all pictures of one app that are not its window: what cameras see, avatars, icons. One after the other, and
/// never from within a drawing.
inline const PerApp<Painter> picturePainter;

} // namespace engine
