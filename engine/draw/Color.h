#pragma once
#include <cstdint>
#include <optional>
#include <string_view>

namespace engine {

/// A colour as the game's data gives it: four shares from 0 to 1, alpha not multiplied in.
struct Color {
    float r = 1;
    float g = 1;
    float b = 1;
    float a = 1;

    bool operator==(const Color&) const = default;

    /// The same colour with `share` of its alpha.
    constexpr Color Faded(float share) const { return {r, g, b, a * share}; }

    /// Reads "#RRGGBB", "#RRGGBBAA", "#RGB", "#RGBA" or a common name such as "red".
    static std::optional<Color> Parse(std::string_view text);
};

/// `Rgb(0xFFC93C)` is opaque, `Rgb(0xFFC93C, 120)` lets a good half through.
constexpr Color Rgb(std::uint32_t code, int alpha = 255) {
    auto share = [](std::uint32_t value) { return static_cast<float>(value & 255) / 255; };
    return {share(code >> 16), share(code >> 8), share(code), static_cast<float>(alpha) / 255};
}

constexpr Color Mix(const Color& from, const Color& to, float share) {
    auto between = [share](float a, float b) { return a + (b - a) * share; };
    return {between(from.r, to.r), between(from.g, to.g), between(from.b, to.b), between(from.a, to.a)};
}

/// What a shape is filled with: one colour, or two that run into each other from its top to its bottom.
struct Paint {
    Color top;
    Color bottom;
    float glow = 0; // 0 covers what lies below, 1 only adds light to it

    constexpr Paint(const Color& color) : top(color), bottom(color) {}
    constexpr Paint(const Color& top, const Color& bottom) : top(top), bottom(bottom) {}

    constexpr Paint Glowing(float share = 1) const {
        Paint paint = *this;
        paint.glow = share;
        return paint;
    }
};

} // namespace engine
