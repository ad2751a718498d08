#include "game/content/ScriptLabels.h"

#include <algorithm>

namespace game {
namespace {

constexpr std::string_view levelUpHighlight[]{"highlight_color_r", "highlight_color_g", "highlight_color_b",
                                              "highlight_color_a"};

constexpr ScriptLabels scripts[]{
    {"CharacterLevelUpHighlightPlugin", levelUpHighlight},
};

} // namespace

std::span<const std::string_view> LabelsOfScript(std::string_view script) {
    const auto* found = std::ranges::find(scripts, script, &ScriptLabels::script);
    return found == std::end(scripts) ? std::span<const std::string_view>() : found->labels;
}

} // namespace game
