#pragma once
#include "engine/core/App.h"
#include "engine/draw/Canvas.h"
#include "engine/ui/Fields.h"

#include <map>
#include <optional>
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
    float radius = 26; // `round` or more is half the height
    float lip = 0;     // how thick it looks; it sinks by this when pressed
    Color lipColor;
    Color rim{1, 1, 1, 0}; // light along its upper edge
    Color edge{1, 1, 1, 0};
    float edgeWidth = 0;
    float shadow = 0;           // how far below it its shadow lies; 0 is none
    Color text = Rgb(0xF5F7FF); // of what stands on it
    std::string lit;            // the style that it shows while lit
    bool isMainAction = false;  // Enter presses the button in this box
    REFLECT(BoxStyle, top, bottom, radius, lip, lipColor, rim, edge, edgeWidth, shadow, text, lit, isMainAction)

    static constexpr float round = 10'000;

    /// How far its face lies below its place at rest.
    float Sink(const BoxState& state) const;
    /// How far down what stands in the middle of its rectangle must move to stand in the middle of its face.
    float ContentShift(const BoxState& state) const;
};

/// How texts of one kind look.
struct TextKind {
    Face face = Face::Bold;
    float size = 32;
    Color color;
    float outline = 0;
    float shadow = 0;
    REFLECT(TextKind, face, size, color, outline, shadow)
};

/// The look of all screens, by name, from `assets/ui/theme.json`. Layouts name its styles, so a change there
/// shows everywhere. A text style with a clear colour takes the one that the box below it gives.
struct Theme {
    Theme();

    std::map<std::string, BoxStyle, std::less<>> boxes;
    std::map<std::string, TextKind, std::less<>> texts;
    std::map<std::string, Color, std::less<>> colors;
    REFLECT(Theme, boxes, texts, colors)

    /// An unknown name is logged once and shows as the plainest style.
    const BoxStyle& Box(std::string_view name) const;
    const TextKind& Text(std::string_view name) const;
    Color ColorOf(std::string_view name) const;
    /// An opacity may follow the name: "ink 40%".
    std::optional<Color> FindColor(std::string_view name) const;
};

inline const PerApp<Theme> theme;

/// Draws a box; `tint` colours it.
void DrawBox(Canvas& canvas, const Rect& area, const BoxStyle& style, const BoxState& state = {},
             const Color& tint = {});

} // namespace engine
