#pragma once
#include "engine/draw/Color.h"

namespace engine {

/// Reads "#RGB", "#RGBA", "#RRGGBB", "#RRGGBBAA" or a common HTML colour name in any case. `Color::Parse` differs in
/// the names: it lightens them for text on dark panels.
std::optional<Color> ParseHtmlColor(std::string_view text);

} // namespace engine
