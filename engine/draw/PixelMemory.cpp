#include "engine/draw/PixelMemory.h"

#include <algorithm>
#include <new>
#ifdef __GLIBC__
#include <malloc.h>
#endif

namespace engine {

/// Pictures come and go by the megabyte. What they leave is used again.
static void KeepFreedMemory() {
#ifdef __GLIBC__
    constexpr int largestReused = 8 << 20, mostKept = 64 << 20; // bytes; an atlas is larger
    static const bool isSet = mallopt(M_MMAP_THRESHOLD, largestReused) && mallopt(M_TRIM_THRESHOLD, mostKept);
    static_cast<void>(isSet);
#endif
}

void ReturnFreedPixels() {
#ifdef __GLIBC__
    malloc_trim(0);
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
