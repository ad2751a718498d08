#pragma once
#include "engine/draw/PixelMemory.h"
#include "engine/draw/Rect.h"

#include <cstdint>
#include <filesystem>
#include <memory>
#include <span>
#include <stdexcept>
#include <vector>

namespace engine {

/// A picture that can't be read or written. Says why.
struct BadPicture : std::runtime_error {
    using std::runtime_error::runtime_error;
};

/// Pixels that can be drawn, drawn into, loaded and saved: 0xAARRGGBB with alpha multiplied in, row by row.
/// Keep it as long as it is shown; what canvases remember of it goes by its identity.
class Picture {
public:
    explicit Picture(PixelSize size);
    Picture(const Picture&) = delete;
    Picture& operator=(const Picture&) = delete;

    PixelSize Size() const { return size; }
    std::span<const std::uint32_t> Pixels() const { return {pixels.get(), PixelCount()}; }
    std::uint32_t At(int x, int y) const { return pixels[static_cast<std::size_t>(y) * size.width + x]; }

    /// The pixels to be changed. Whoever shows the picture takes it in anew.
    std::span<std::uint32_t> Edit();

    /// Both read PNG and JPEG, of at most 4096 pixels a side. Throw `BadPicture`, also for a file that is damaged or
    /// cut.
    static std::shared_ptr<Picture> Load(const std::filesystem::path& file);
    static std::shared_ptr<Picture> Decode(std::span<const std::uint8_t> file);

    /// Both write PNG.
    void Save(const std::filesystem::path& file) const;
    std::vector<std::uint8_t> Encode() const;

    std::uint64_t Id() const { return id; }
    std::uint32_t Revision() const { return revision; } // grows with every change

private:
    friend class Painter;
    template <class Reader>
    static std::shared_ptr<Picture> DecodeWith(Reader&& reader);
    std::size_t PixelCount() const { return static_cast<std::size_t>(size.width) * size.height; }

    PixelSize size;
    PixelMemory pixels;
    std::uint64_t id;
    std::uint32_t revision = 0;
    std::vector<std::uint64_t> drawnBands; // what a painter drew here last; empty after any other change
};

} // namespace engine
