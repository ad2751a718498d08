/*
 * Loads the named looks of the user interface from a JSON file and paints boxes in them. Lookups
 * return a plain default for an unknown name, so a gap in the file changes how a screen looks but
 * doesn't stop it. A box is painted from back to front: shadow, lip, rim, face, then edge. Its
 * pressed, disabled and lit states are worked out from the same style at each drawing.
 */
#include "engine/ui/Theme.h"

#include "engine/core/App.h"
#include "engine/core/Faults.h"
#include "engine/core/Paths.h"
#include "engine/data/Json.h"
#include "engine/data/Numbers.h"
#include "engine/device/Files.h"
#include "engine/draw/Canvas.h"

#include <algorithm>
#include <set>

namespace engine {
namespace {

constexpr Color shadowColor = Rgb(0x060816, 120);
constexpr Color darkestOff = Rgb(0x1F2650); // what is switched off loses its own colours
constexpr Color lightestOff = Rgb(0x6E79B4);
constexpr float rimHeight = 4;      // units of light along the upper edge
constexpr float shadowFeather = 24; // units over which a shadow runs out
constexpr float sinkShare = 0.7f;   // how much of its lip a pressed button sinks

const PerApp<std::set<std::string>> reported; // unknown names

template <class Map>
const typename Map::mapped_type& Look(const Map& map, std::string_view name, const char* kind) {
    auto found = map.find(name);
    if (found != map.end()) return found->second;
    // `second` is true only when the name is new to the set, which keeps a box drawn in every
    // frame from filling the log.
    if (reported->emplace(name).second) Faults::Report("The theme has no {} '{}'", kind, name);
    // Static because a reference to it is returned; there is one for each type of map.
    static const typename Map::mapped_type plain{};
    return plain;
}

} // namespace

Theme::Theme() {
    std::filesystem::path file = Paths::Assets() / "ui" / "theme.json";
    try {
        // A file that can't be read counts as an empty object. One that can't be parsed is
        // reported below, and the constructor still finishes.
        ReadJson(ReadFile(file).value_or("{}"), *this);
    } catch (const std::exception& error) {
        Faults::Report("{}: {}", file.string(), error.what());
    }
}

const BoxStyle& Theme::Box(std::string_view name) const {
    return Look(boxes, name, "box");
}
const TextKind& Theme::Text(std::string_view name) const {
    return Look(texts, name, "text style");
}
Color Theme::ColorOf(std::string_view name) const {
    return Look(colors, name, "colour");
}

std::optional<Color> Theme::FindColor(std::string_view name) const {
    std::optional<int> percent = 100;
    // Splits at the last space, and only if a percent sign ends the name, so names may contain
    // spaces themselves. "ink 40%" gives "ink" and 40. Unlike ColorOf, an unknown name gives none
    // and isn't reported.
    if (std::size_t gap = name.rfind(' '); gap != name.npos && name.ends_with('%')) {
        percent = ParseNumber<int>(name.substr(gap + 1, name.size() - gap - 2));
        name = name.substr(0, gap);
    }
    auto found = colors.find(name);
    if (found == colors.end() || !percent) return std::nullopt;
    return found->second.Faded(static_cast<float>(*percent) / 100);
}

float BoxStyle::Sink(const BoxState& state) const {
    return state.isPressed ? lip * sinkShare : 0;
}
float BoxStyle::ContentShift(const BoxState& state) const {
    // The face is shorter than the rectangle by the lip, so at rest its middle lies half a lip
    // higher. A lip of 10 gives -5 at rest and 7 - 5 = 2 when pressed.
    return Sink(state) - lip / 2;
}

void DrawBox(Canvas& canvas, const Rect& area, const BoxStyle& style, const BoxState& state, const Color& tint) {
    if (state.isLit && !style.lit.empty()) {
        // `isLit` isn't passed on, so this goes one step only, even if the lit style names a lit
        // style too.
        return DrawBox(canvas, area, theme->Box(style.lit),
                       {.isPressed = state.isPressed, .isDisabled = state.isDisabled}, tint);
    }
    auto shown = [&](const Color& color) {
        Color tinted{color.r * tint.r, color.g * tint.g, color.b * tint.b, color.a * tint.a};
        if (!state.isDisabled) return tinted;
        // The weights add up to 1, so brightness stays between 0 and 1 for such colours. What is
        // switched off keeps its contrasts and its opacity, but not its hue.
        float light = 0.3f * tinted.r + 0.59f * tinted.g + 0.11f * tinted.b;
        return Mix(darkestOff, lightestOff, light).Faded(tinted.a);
    };
    // Half the shorter side is the limit: `round` on a box of 300 by 80 gives 40.
    float radius = std::min({style.radius, area.height / 2, area.width / 2});
    float sink = style.Sink(state);
    if (style.shadow > 0) {
        Rect shadow = area;
        shadow.y += style.shadow;
        canvas.FillSoft(shadow, radius, shadowFeather, shadowColor.Faded(tint.a));
    }
    Rect face = area;
    if (style.lip > 0) {
        // The lower edge stays in place while the upper one sinks. Pressed, a box 100 high with a
        // lip of 10 has its body from 7 to 100 and its face from 7 to 97, so 3 units of lip still
        // show.
        canvas.FillRounded({area.x, area.y + sink, area.width, area.height - sink}, radius, shown(style.lipColor));
        face = {area.x, area.y + sink, area.width, area.height - style.lip};
    }
    // Taken before the rim shortens the face, so that the edge runs around both.
    Rect outline = face;
    if (style.rim.a > 0) {
        // The rim fills the whole face, and the face then covers all but the upper 4 units of it.
        canvas.FillRounded(face, radius, shown(style.rim));
        face.y += rimHeight;
        face.height -= rimHeight;
    }
    if (radius > 0) {
        canvas.FillRounded(face, radius, Paint(shown(style.top), shown(style.bottom)));
    } else {
        canvas.FillRect(face, Paint(shown(style.top), shown(style.bottom)));
    }
    if (style.edgeWidth > 0) canvas.StrokeRounded(outline, radius, style.edgeWidth, shown(style.edge));
}

} // namespace engine
