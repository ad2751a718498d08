#pragma once
#include "engine/draw/Rect.h"

#include <cstdint>

namespace engine {

class Atlas;
class Bands;
struct DrawList;

/// Somebody else's pixels, 0xAARRGGBB with alpha multiplied in.
struct PixelBuffer {
    std::uint32_t* pixels = nullptr;
    PixelSize size;
    int stride = 0; // pixels from one row to the next
};

/// Draws one band of a frame. Several threads may draw different bands at once.
void DrawBand(const Bands& bands, int band, const DrawList& list, const Atlas& atlas, const PixelBuffer& target);

} // namespace engine
