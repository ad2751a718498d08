#pragma once
#include "engine/core/App.h"
#include "engine/draw/Color.h"

#include <functional>
#include <optional>
#include <string_view>

namespace engine {

/// The app's own names for colours, which count before common ones; the theme of its screens gives them.
struct ColorNames {
    std::function<std::optional<Color>(std::string_view name)> find;
};
inline const PerApp<ColorNames> colorNames;

} // namespace engine
