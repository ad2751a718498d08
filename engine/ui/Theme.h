#pragma once
#include "engine/draw/Canvas.h"

#include <functional>
#include <map>
#include <string>
#include <string_view>

namespace engine {

/// How a widget's box looks at the moment.
struct BoxState {
    bool isPressed = false;
    bool isDisabled = false;
    bool isLit = false;
};

/// A shape that boxes are drawn in: buttons, panels, pills, wells. Lengths are reference units.
struct BoxStyle {
    Color top; // of the face
    Color bottom;
    float radius = 26; // `round` is half the height
    float lip = 0;     // how thick it looks; it sinks by this when pressed
    Color lipColor;
    Color rim{1, 1, 1, 0}; // light along its upper edge
    Color edge{1, 1, 1, 0};
    float edgeWidth = 0;
    float shadow = 0; // how far below it its shadow lies; 0 is none
    Color text;       // of what stands on it
    std::string lit;  // the style that it shows while lit

    static constexpr float round = 10'000;
};

/// How texts of one kind look.
struct TextKind {
    Face face = Face::Bold;
    float size = 32;
    Color color;
    float outline = 0;
    float shadow = 0;
};

/// The look of all screens, by name. Layouts and wireframes name its styles, so a change here shows everywhere.
/// Names:
///   boxes   button.gold .blue .green .red .purple .cyan .orange .dark .flat, panel, panel.light, window, card, row,
///   tile,
///           pill, pill.gold, well, badge, tab, toast, dim, fill.green .blue .gold .red .purple
///   texts   body, muted, caption, row, button, button.large, title, heading, hero, number
///   colours background.top .bottom, text, muted, faint, ink, gold, blue, green, red, purple, cyan, orange
struct Theme {
    Theme();

    std::map<std::string, BoxStyle, std::less<>> boxes;
    std::map<std::string, TextKind, std::less<>> texts;
    std::map<std::string, Color, std::less<>> colors;

    /// An unknown name is logged once and shows as the plainest style.
    const BoxStyle& Box(std::string_view name) const;
    const TextKind& Text(std::string_view name) const;
    Color ColorOf(std::string_view name) const;

    static const Theme& Current();
    /// The one that is changed, of the running app.
    static Theme& Edit();
};

/// Draws a box; `tint` colours it.
void DrawBox(Canvas& canvas, const Rect& area, const BoxStyle& style, const BoxState& state = {},
             const Color& tint = {});

} // namespace engine
