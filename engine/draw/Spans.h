#pragma once
#include <algorithm>
#include <cstdint>
#include <cstring>

/// Rows of pixels, 0xAARRGGBB with alpha multiplied in, four at a time. The compiler turns the vector types into the
/// machine's own instructions.
namespace engine::spans {

using Pixels = std::uint32_t __attribute__((ext_vector_type(4)));
using Bytes = std::uint8_t __attribute__((ext_vector_type(16)));
using Words = std::uint16_t __attribute__((ext_vector_type(8)));
using HalfBytes = std::uint8_t __attribute__((ext_vector_type(8)));
using OnePixel = std::uint8_t __attribute__((ext_vector_type(4)));
using Channels = float __attribute__((ext_vector_type(4))); // blue, green, red, alpha; 0 to 255

constexpr std::uint32_t evenBytes = 0x00FF00FF;

inline Pixels Load(const std::uint32_t* from) {
    Pixels pixels;
    std::memcpy(&pixels, from, sizeof(pixels));
    return pixels;
}
inline void Store(std::uint32_t* to, Pixels pixels) {
    std::memcpy(to, &pixels, sizeof(pixels));
}

/// Every byte times its own factor of 0 to 256, given for even and odd bytes.
inline Pixels Scale(Pixels pixels, Words even, Words odd) {
    Words low = (Words)(pixels & evenBytes) * even >> 8;
    Words high = (Words)(pixels >> 8 & evenBytes) * odd & (Words)(0xFF00);
    return (Pixels)(low | high);
}

/// Sums stop at white.
inline Pixels Add(Pixels lower, Pixels upper) {
    return (Pixels)__builtin_elementwise_add_sat((Bytes)lower, (Bytes)upper);
}

/// Lays `upper` over `lower`. Colours without alpha add light.
inline Pixels Cover(Pixels lower, Pixels upper) {
    Pixels alpha = upper >> 24;
    Pixels left = 256 - alpha - (alpha >> 7);
    Words factor = (Words)(left | left << 16);
    return Add(Scale(lower, factor, factor), upper);
}

inline std::uint32_t CoverOne(std::uint32_t lower, std::uint32_t upper) {
    return Cover((Pixels)(lower), (Pixels)(upper))[0];
}

/// A colour that texels are multiplied with.
struct Tint {
    explicit Tint(std::uint32_t color)
        : even((Words)((Pixels)(color)&evenBytes)), odd((Words)((Pixels)(color) >> 8 & evenBytes)) {
        even += even >> 7;
        odd += odd >> 7;
    }
    Pixels operator()(Pixels texels) const { return Scale(texels, even, odd); }
    std::uint32_t operator()(std::uint32_t texel) const { return (*this)((Pixels)(texel))[0]; }
    /// Without alpha it covers nothing, as a glow.
    bool IsLight() const { return odd[1] == 0; }

    Words even;
    Words odd;
};

inline void Fill(std::uint32_t* to, int count, std::uint32_t color) {
    if (color == 0 || count <= 0) return;
    bool isOpaque = color >> 24 == 255;
    if (count < 4) {
        if (isOpaque) {
            to[0] = to[count / 2] = to[count - 1] = color;
        } else {
            Pixels three = Cover(Pixels{to[0], to[count / 2], to[count - 1], 0}, (Pixels)(color));
            to[0] = three.x;
            to[count / 2] = three.y;
            to[count - 1] = three.z;
        }
        return;
    }
    // Most rows are short. The last four pixels overlap those before them, which spares a loop for the rest.
    std::uint32_t* last = to + count - 4;
    if (isOpaque) {
        for (; to < last; to += 4) Store(to, (Pixels)(color));
        return Store(last, (Pixels)(color));
    }
    Pixels end = Cover(Load(last), (Pixels)(color));
    for (; to < last; to += 4) Store(to, Cover(Load(to), (Pixels)(color)));
    Store(last, end);
}

/// Texels that fall exactly on pixels; with `step` -1 they are read from right to left.
inline void FillTexels(std::uint32_t* to, int count, const std::uint32_t* texels, int step, Tint tint) {
    int i = 0;
    if (step > 0 && tint.IsLight()) {
        for (; i + 4 <= count; i += 4) Store(to + i, Add(Load(to + i), tint(Load(texels + i))));
    }
    for (; i + 4 <= count; i += 4) {
        Pixels four = step > 0 ? Load(texels + i) : Load(texels - i - 3).wzyx;
        Store(to + i, Cover(Load(to + i), tint(four))); // Skipping empty texels costs more in missed branches.
    }
    for (; i < count; ++i) to[i] = CoverOne(to[i], tint(texels[i * step]));
}

inline Channels Clamped(Channels color) {
    return __builtin_elementwise_min(__builtin_elementwise_max(color, (Channels)(0.0f)), (Channels)(255.0f));
}

/// Four values as bytes, kept within 0 to 255.
inline OnePixel Rounded(Channels values) {
    using Whole = std::int32_t __attribute__((ext_vector_type(4)));
    return __builtin_convertvector(__builtin_convertvector(Clamped(values) + 0.5f, Whole), OnePixel);
}

/// A texel between four others: `below` is the row after `above`, shares run from 0 to 256.
inline std::uint32_t Between(const std::uint32_t* above, const std::uint32_t* below, int right, int down) {
    auto two = [](const std::uint32_t* from) {
        HalfBytes bytes;
        std::memcpy(&bytes, from, sizeof(bytes));
        return __builtin_convertvector(bytes, Words);
    };
    auto low = static_cast<std::uint16_t>(down);
    auto high = static_cast<std::uint16_t>(256 - down);
    auto far = static_cast<std::uint16_t>(right);
    auto near = static_cast<std::uint16_t>(256 - right);
    Words mixed = (two(above) * high + two(below) * low) >> 8;
    mixed *= Words{near, near, near, near, far, far, far, far};
    auto sum = __builtin_convertvector((mixed.lo + mixed.hi) >> 8, OnePixel);
    return __builtin_bit_cast(std::uint32_t, sum);
}

/// A colour that changes evenly from pixel to pixel.
inline void FillShaded(std::uint32_t* to, int count, Channels color, Channels step) {
    // Whole numbers in steps of 1/256 are exact enough for this many pixels.
    constexpr int most = 64;
    using Fixed = std::int32_t __attribute__((ext_vector_type(4)));
    while (count > 0) {
        int length = std::min(count, most);
        Channels first = Clamped(color);
        Channels last = Clamped(color + step * static_cast<float>(length - 1));
        Channels slope = (last - first) * (256.0f / static_cast<float>(std::max(length - 1, 1)));
        Fixed start = __builtin_convertvector(first * 256.0f + 128.0f, Fixed);
        Fixed change = __builtin_convertvector(slope, Fixed);

        auto pair = [](Fixed left, Fixed right) {
            return __builtin_convertvector(__builtin_shufflevector(left, right, 0, 1, 2, 3, 4, 5, 6, 7), Words);
        };
        Words firstTwo = pair(start, start + change);
        Words lastTwo = pair(start + change * 2, start + change * 3);
        Words four = pair(change * 4, change * 4);
        auto next = [&] {
            HalfBytes left = __builtin_convertvector(firstTwo >> 8, HalfBytes);
            HalfBytes right = __builtin_convertvector(lastTwo >> 8, HalfBytes);
            firstTwo += four;
            lastTwo += four;
            return (Pixels)__builtin_shufflevector(left, right, 0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15);
        };
        int i = 0;
        for (; i + 4 <= length; i += 4) Store(to + i, Cover(Load(to + i), next()));
        if (i < length) {
            Pixels rest = next();
            for (int j = 0; i < length; ++i, ++j) to[i] = CoverOne(to[i], rest[j]);
        }
        to += length;
        count -= length;
        color += step * static_cast<float>(length);
    }
}

} // namespace engine::spans
