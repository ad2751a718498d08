#include "engine/draw/Picture.h"

#include <atomic>
#include <fstream>
#include <png.h>

namespace engine {
namespace {

constexpr png_uint_32 largestSide = 4096; // pixels; a small file can unpack to any size

std::uint64_t NextId() {
    static std::atomic<std::uint64_t> last = 0;
    return ++last;
}

/// Frees what libpng holds however a function ends.
struct PngImage : png_image {
    PngImage() : png_image{.version = PNG_IMAGE_VERSION} {}
    ~PngImage() { png_image_free(this); }
};

std::uint32_t WithAlphaMultiplied(std::uint32_t pixel) {
    std::uint32_t alpha = pixel >> 24;
    auto channel = [&](int shift) { return ((pixel >> shift & 255) * alpha + 127) / 255 << shift; };
    return alpha << 24 | channel(16) | channel(8) | channel(0);
}

std::uint32_t WithAlphaDivided(std::uint32_t pixel) {
    std::uint32_t alpha = pixel >> 24;
    if (alpha == 0) return 0;
    auto channel = [&](int shift) {
        return std::min(((pixel >> shift & 255) * 255 + alpha / 2) / alpha, 255u) << shift;
    };
    return alpha << 24 | channel(16) | channel(8) | channel(0);
}

} // namespace

Picture::Picture(PixelSize size)
    : size{std::max(size.width, 0), std::max(size.height, 0)}, pixels(TakePixels(PixelCount())), id(NextId()) {}

std::span<std::uint32_t> Picture::Edit() {
    ++revision;
    drawnBands.clear();
    return {pixels.get(), PixelCount()};
}

std::shared_ptr<Picture> Picture::Decode(std::span<const std::uint8_t> png) {
    PngImage image;
    if (!png_image_begin_read_from_memory(&image, png.data(), png.size())) throw BadPicture(image.message);
    if (image.width > largestSide || image.height > largestSide) throw BadPicture("the picture is too large");

    auto picture = std::make_shared<Picture>(PixelSize(static_cast<int>(image.width), static_cast<int>(image.height)));
    image.format = PNG_FORMAT_BGRA; // 0xAARRGGBB on little-endian machines
    if (!png_image_finish_read(&image, nullptr, picture->pixels.get(), 0, nullptr)) throw BadPicture(image.message);
    for (std::uint32_t& pixel : picture->Edit()) pixel = WithAlphaMultiplied(pixel);
    return picture;
}

std::shared_ptr<Picture> Picture::Load(const std::filesystem::path& file) {
    std::ifstream stream(file, std::ios::binary);
    std::vector<std::uint8_t> png{std::istreambuf_iterator<char>(stream), {}};
    if (!stream) throw BadPicture("can't read " + file.string());
    try {
        return Decode(png);
    } catch (const BadPicture& reason) {
        throw BadPicture(file.string() + ": " + reason.what());
    }
}

std::vector<std::uint8_t> Picture::Encode() const {
    std::vector<std::uint32_t> straight(PixelCount());
    std::ranges::transform(Pixels(), straight.begin(), WithAlphaDivided);

    PngImage image;
    image.width = static_cast<png_uint_32>(size.width);
    image.height = static_cast<png_uint_32>(size.height);
    image.format = PNG_FORMAT_BGRA;
    std::vector<std::uint8_t> png(PNG_IMAGE_PNG_SIZE_MAX(image));
    png_alloc_size_t length = png.size();
    if (!png_image_write_to_memory(&image, png.data(), &length, 0, straight.data(), 0, nullptr)) {
        throw BadPicture(image.message);
    }
    png.resize(length);
    return png;
}

void Picture::Save(const std::filesystem::path& file) const {
    std::vector<std::uint8_t> png = Encode();
    std::ofstream stream(file, std::ios::binary);
    stream.write(reinterpret_cast<const char*>(png.data()), static_cast<std::streamsize>(png.size()));
    stream.close();
    if (!stream) throw BadPicture("can't write " + file.string());
}

} // namespace engine
