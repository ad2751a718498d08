#include "engine/draw/PixelMemory.h"

#include <algorithm>
#include <new>
#ifdef __GLIBC__
#include <malloc.h>
#endif

namespace engine {

/// What icons and posters leave is used again: memory that is new to the process takes longer than painting them.
/// Larger pictures are rare and go back to the system, as the gaps that they leave are seldom filled.
static void KeepFreedMemory() {
#ifdef __GLIBC__
    constexpr int largestReused = 4 << 20, mostKept = 64 << 20; // bytes
    static const bool isSet = mallopt(M_MMAP_THRESHOLD, largestReused) && mallopt(M_TRIM_THRESHOLD, mostKept);
    static_cast<void>(isSet);
#endif
}

PixelMemory TakePixels(std::size_t count) {
    KeepFreedMemory();
    PixelMemory pixels(
        static_cast<std::uint32_t*>(std::calloc(std::max<std::size_t>(count, 1), sizeof(std::uint32_t))));
    if (!pixels) throw std::bad_alloc();
    return pixels;
}

} // namespace engine
