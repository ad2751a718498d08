#include "engine/ui/Theme.h"

#include "engine/core/App.h"
#include "engine/core/Log.h"

#include <algorithm>
#include <set>

namespace engine {
namespace {

constexpr Color ink = Rgb(0x0C1024);
constexpr Color text = Rgb(0xF5F7FF);
constexpr Color muted = Rgb(0xB4BEE6);
constexpr Color faint = Rgb(0x7C88BE);
constexpr Color none = Rgb(0xFFFFFF, 0);
constexpr Color shadowColor = Rgb(0x060816, 120);
constexpr float rimHeight = 4;      // units of light along the upper edge
constexpr float shadowFeather = 24; // units over which a shadow runs out
constexpr float sinkShare = 0.7f;   // how much of its lip a pressed button sinks

/// The house button in one of the accents.
BoxStyle Accent(std::uint32_t light, std::uint32_t face, std::uint32_t lip, Color onIt) {
    return {.top = Rgb(light),
            .bottom = Rgb(face),
            .radius = 28,
            .lip = 10,
            .lipColor = Rgb(lip),
            .rim = Mix(Rgb(light), Rgb(0xFFFFFF), 0.38f),
            .shadow = 12,
            .text = onIt};
}

/// What fills a track.
BoxStyle FillOf(std::uint32_t light, std::uint32_t face) {
    return {.top = Rgb(light), .bottom = Rgb(face), .radius = BoxStyle::round, .text = text};
}

BoxStyle Flat(Color top, Color bottom, float radius) {
    return {.top = top, .bottom = bottom, .radius = radius, .rim = none, .edge = none, .text = text};
}

PerApp<std::set<std::string>> reported; // unknown names

template <class Map> const typename Map::mapped_type& Look(const Map& map, std::string_view name, const char* kind) {
    auto found = map.find(name);
    if (found != map.end()) return found->second;
    if (reported->emplace(name).second) Log::Warning("The theme has no {} '{}'", kind, name);
    static const typename Map::mapped_type plain{};
    return plain;
}

} // namespace

Theme::Theme() {
    boxes = {
        {"button.gold", Accent(0xFFE07A, 0xFFB81F, 0xC98A12, Rgb(0x5A3600))},
        {"button.blue", Accent(0x6FA6FF, 0x4D8DFF, 0x2A59B8, text)},
        {"button.green", Accent(0x63E8A8, 0x3DD68C, 0x1F9A60, Rgb(0x0B3D26))},
        {"button.red", Accent(0xFF8593, 0xFF5266, 0xB82C40, text)},
        {"button.purple", Accent(0xB48FFF, 0x9B6CFF, 0x6239BE, text)},
        {"button.cyan", Accent(0x74E4F5, 0x38D3EC, 0x1A8FA6, Rgb(0x083B46))},
        {"button.orange", Accent(0xFFAA6E, 0xFF8C42, 0xBE5A18, text)},
        {"button.pink", Accent(0xFF97CB, 0xFF6FB5, 0xB83A7C, text)},
        {"button.dark", Accent(0x4F5CA8, 0x3C4788, 0x171C3D, text)},
        {"button.slate", Accent(0x8F9BD8, 0x6573BC, 0x3D4885, text)},
        {"button.flat", Flat(Rgb(0xFFFFFF, 18), Rgb(0xFFFFFF, 18), 28)},
        {"window", {.top = Rgb(0x36407E), .bottom = Rgb(0x2A3266), .radius = 56, .edge = Rgb(0x8D9CF0), .edgeWidth = 4,
                    .shadow = 20, .text = text}},
        {"panel", {.top = Rgb(0x323C74), .bottom = Rgb(0x262E5C), .radius = 36, .shadow = 10, .text = text}},
        {"panel.light", {.top = Rgb(0x46529A), .bottom = Rgb(0x38437F), .radius = 36, .shadow = 10, .text = text}},
        {"card", {.top = Rgb(0x7A5CF0), .bottom = Rgb(0x2E2C78), .radius = 48, .edge = Rgb(0xB9A6FF, 170),
                  .edgeWidth = 5, .shadow = 10, .text = text}},
        {"row", Flat(Rgb(0x323C74), Rgb(0x262E5C), 28)},
        {"tile", Flat(Rgb(0x3D4885), Rgb(0x323C74), 34)},
        {"pill", {.top = Rgb(0x0B0F24, 190), .bottom = Rgb(0x0B0F24, 190), .radius = BoxStyle::round,
                  .edge = Rgb(0x46529A, 120), .edgeWidth = 2, .text = text}},
        {"pill.gold", {.top = Rgb(0xFFDD6B), .bottom = Rgb(0xFFC93C), .radius = BoxStyle::round,
                       .text = Rgb(0x5A3600)}},
        {"well", {.top = Rgb(0x141A3C), .bottom = Rgb(0x141A3C), .radius = 28, .edge = Rgb(0x46529A, 140),
                  .edgeWidth = 2, .text = text, .lit = "well.lit"}},
        {"well.lit", {.top = Rgb(0x171E48), .bottom = Rgb(0x171E48), .radius = 28, .edge = Rgb(0x6FA6FF),
                      .edgeWidth = 4, .text = text}},
        {"track", Flat(Rgb(0x0F1433), Rgb(0x141A3C), BoxStyle::round)},
        {"badge", {.top = Rgb(0xFF5266), .bottom = Rgb(0xFF5266), .radius = BoxStyle::round, .edge = Rgb(0x10142B),
                   .edgeWidth = 4, .text = text}},
        {"tab", {.top = Rgb(0x262E5C), .bottom = Rgb(0x262E5C), .radius = 28, .text = muted, .lit = "tab.lit"}},
        {"tab.lit", {.top = Rgb(0x6F86FF), .bottom = Rgb(0x3A4BC4), .radius = 28, .rim = Rgb(0xA9B6FF),
                     .text = text}},
        {"toast", {.top = Rgb(0x0B0F24, 225), .bottom = Rgb(0x0B0F24, 225), .radius = 36, .edge = Rgb(0x46529A, 160),
                   .edgeWidth = 2, .text = text}},
        {"dim", Flat(Rgb(0x080B1C, 190), Rgb(0x080B1C, 190), 0)},
        {"background", Flat(Rgb(0x2A2F6B), Rgb(0x10142B), 0)},
        {"fill.gold", FillOf(0xFFDD6B, 0xFFC93C)},
        {"fill.blue", FillOf(0x6FA6FF, 0x4D8DFF)},
        {"fill.green", FillOf(0x63E8A8, 0x3DD68C)},
        {"fill.red", FillOf(0xFF8593, 0xFF5266)},
        {"fill.purple", FillOf(0xB48FFF, 0x9B6CFF)},
    };
    texts = {
        {"body", {.face = Face::Medium, .size = 32, .color = text}},
        {"muted", {.face = Face::Medium, .size = 30, .color = muted}},
        {"caption", {.face = Face::Medium, .size = 27, .color = faint}},
        {"label", {.face = Face::Bold, .size = 27, .color = text, .outline = 2.5f}},
        {"row", {.face = Face::Bold, .size = 34, .color = text}},
        {"number", {.face = Face::Bold, .size = 32, .color = text}},
        {"button", {.face = Face::ExtraBold, .size = 38, .color = none}},
        {"button.small", {.face = Face::ExtraBold, .size = 33, .color = none}},
        {"button.large", {.face = Face::ExtraBold, .size = 84, .color = none}},
        {"badge", {.face = Face::ExtraBold, .size = 26, .color = none}},
        {"title", {.face = Face::ExtraBold, .size = 52, .color = text, .shadow = 3}},
        {"heading", {.face = Face::ExtraBold, .size = 36, .color = text}},
        {"hero", {.face = Face::ExtraBold, .size = 72, .color = text, .outline = 4, .shadow = 3}},
    };
    colors = {
        {"background.top", Rgb(0x2A2F6B)},
        {"background.bottom", Rgb(0x10142B)},
        {"text", text},
        {"muted", muted},
        {"faint", faint},
        {"ink", ink},
        {"gold", Rgb(0xFFC93C)},
        {"blue", Rgb(0x4D8DFF)},
        {"green", Rgb(0x3DD68C)},
        {"red", Rgb(0xFF5266)},
        {"purple", Rgb(0x9B6CFF)},
        {"cyan", Rgb(0x38D3EC)},
        {"orange", Rgb(0xFF8C42)},
    };
}

const BoxStyle& Theme::Box(std::string_view name) const { return Look(boxes, name, "box"); }
const TextKind& Theme::Text(std::string_view name) const { return Look(texts, name, "text style"); }
Color Theme::ColorOf(std::string_view name) const { return Look(colors, name, "colour"); }

std::optional<Color> Theme::FindColor(std::string_view name) const {
    auto found = colors.find(name);
    return found == colors.end() ? std::nullopt : std::optional(found->second);
}

float BoxStyle::Sink(const BoxState& state) const { return state.isPressed ? lip * sinkShare : 0; }
float BoxStyle::ContentShift(const BoxState& state) const { return Sink(state) - lip / 2; }

void DrawBox(Canvas& canvas, const Rect& area, const BoxStyle& style, const BoxState& state, const Color& tint) {
    if (state.isLit && !style.lit.empty()) {
        return DrawBox(canvas, area, theme->Box(style.lit),
                       {.isPressed = state.isPressed, .isDisabled = state.isDisabled}, tint);
    }
    auto shown = [&](const Color& color) {
        Color tinted{color.r * tint.r, color.g * tint.g, color.b * tint.b, color.a * tint.a};
        if (!state.isDisabled) return tinted;
        float light = 0.3f * tinted.r + 0.59f * tinted.g + 0.11f * tinted.b;
        return Mix(Color{light, light, light, tinted.a}, Rgb(0x46529A).Faded(tinted.a), 0.7f);
    };
    float radius = std::min({style.radius, area.height / 2, area.width / 2});
    float sink = style.Sink(state);
    if (style.shadow > 0) {
        Rect shadow = area;
        shadow.y += style.shadow;
        canvas.FillSoft(shadow, radius, shadowFeather, shadowColor.Faded(tint.a));
    }
    Rect face = area;
    if (style.lip > 0) {
        canvas.FillRounded({area.x, area.y + sink, area.width, area.height - sink}, radius, shown(style.lipColor));
        face = {area.x, area.y + sink, area.width, area.height - style.lip};
    }
    Rect outline = face;
    if (style.rim.a > 0) {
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
