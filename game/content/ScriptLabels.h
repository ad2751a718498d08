#pragma once
#include <span>
#include <string_view>

namespace game {

/// The labelled values that a script reads from the row that names it. Whoever writes a script lists them.
struct ScriptLabels {
    std::string_view script;
    std::span<const std::string_view> labels;
};

/// None when the script reads none.
std::span<const std::string_view> LabelsOfScript(std::string_view script);

} // namespace game
