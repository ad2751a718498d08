#pragma once
#include <cstdint>
#include <cstdlib>
#include <memory>

namespace engine {

struct FreePixels {
    void operator()(std::uint32_t* pixels) const { std::free(pixels); }
};
using PixelMemory = std::unique_ptr<std::uint32_t[], FreePixels>;

/// Zeros. New memory is only taken where it is written to, which costs more than painting it: for a picture the threads
/// that paint it share that, and the empty part of an atlas costs nothing. Throws `std::bad_alloc`.
PixelMemory TakePixels(std::size_t count);

} // namespace engine
