#pragma once
#include "engine/core/App.h"
#include "engine/draw/Canvas.h"

#include <functional>
#include <memory>
#include <string_view>

namespace engine {

class Picture;

/// A picture with the borders that keep their size when it is stretched.
struct Sprite {
    std::shared_ptr<const Picture> picture;
    Borders borders;
    float unitsPerPixel = 1;
};

/// Where images find their sprites by name. Asked whenever one is drawn, so it must keep what it has loaded; none for
/// an unknown name. One per app.
struct SpriteSource {
    std::function<std::shared_ptr<const Sprite>(std::string_view name)> find;
};
inline const PerApp<SpriteSource> sprites;

} // namespace engine
