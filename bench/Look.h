#pragma once
#include "engine/draw/Canvas.h"

/// The game's colours and a few of its parts, as the example scenes draw them.
namespace look {

using engine::Color;
using engine::Paint;
using engine::Rgb;

/// A colour with its lighter top and the darker lip below a button.
struct Accent {
    Color light;
    Color face;
    Color lip;
};
constexpr Accent gold{Rgb(0xFFDD6B), Rgb(0xFFC93C), Rgb(0xC98A12)};
constexpr Accent blue{Rgb(0x6FA6FF), Rgb(0x4D8DFF), Rgb(0x2A59B8)};
constexpr Accent green{Rgb(0x63E8A8), Rgb(0x3DD68C), Rgb(0x1F9A60)};
constexpr Accent red{Rgb(0xFF8593), Rgb(0xFF5266), Rgb(0xB82C40)};
constexpr Accent purple{Rgb(0xB48FFF), Rgb(0x9B6CFF), Rgb(0x6239BE)};
constexpr Accent cyan{Rgb(0x74E4F5), Rgb(0x38D3EC), Rgb(0x1A8FA6)};
constexpr Accent orange{Rgb(0xFFAA6E), Rgb(0xFF8C42), Rgb(0xBE5A18)};
constexpr Accent pink{Rgb(0xFF97CB), Rgb(0xFF6FB5), Rgb(0xB83A7C)};
constexpr Accent slate{Rgb(0x8F9BD8), Rgb(0x6573BC), Rgb(0x3D4885)};
constexpr Accent night{Rgb(0x4F5CA8), Rgb(0x3C4788), Rgb(0x171C3D)};

constexpr Color background = Rgb(0x10142B);
constexpr Color well = Rgb(0x0B0F24);
constexpr Color panel = Rgb(0x262E5C);
constexpr Color panelTop = Rgb(0x323C74);
constexpr Color text = Rgb(0xF5F7FF);
constexpr Color dimText = Rgb(0xB4BEE6);
constexpr Color ink = Rgb(0x0C1024);
constexpr Color onGold = Rgb(0x5A3600);
constexpr Color white = Rgb(0xFFFFFF);
constexpr Color shadow = Rgb(0x060816, 120);

void Panel(engine::Canvas& canvas, const engine::Rect& area, float radius, const Paint& paint, float shadowFeather);

/// The house button: a lip below the face and a thin light rim above it.
void Button(engine::Canvas& canvas, const engine::Rect& area, float radius, const Accent& accent, float lip = 10);

/// The red mark that says how much is new.
void Badge(engine::Canvas& canvas, glm::vec2 center, std::string_view count);

} // namespace look
