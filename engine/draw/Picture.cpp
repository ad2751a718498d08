/*
 * Turns PNG and JPEG bytes into pixels with alpha multiplied in, and such pixels back into PNG.
 * Decoding looks at the first bytes, picks a reader and hands it to one shared routine: learn the
 * size, check it, make the picture, let the library write straight into its rows, then multiply
 * alpha in. A reader keeps the library's state between those two calls, so the size must be read
 * before the pixels. Library errors jump back into the reader's method that is running and leave
 * it as `BadPicture`.
 */
#include "engine/draw/Picture.h"

#include <atomic>
#include <csetjmp>
#include <fstream>
#include <jerror.h>
#include <jpeglib.h>
#include <png.h>

namespace engine {
namespace {

constexpr int largestSide = 4096; // pixels; a small file can unpack to any size
constexpr int mostScans = 100;    // of a progressive JPEG; each costs as much as a whole picture

// Ids start at 1, and the atomic counter gives threads that make pictures at the same time
// different ones.
std::uint64_t NextId() {
    static std::atomic<std::uint64_t> last = 0;
    return ++last;
}

/// Frees what libpng holds however a function ends.
struct PngImage : png_image {
    // Members that are not named become zero, which libpng expects next to the version before the
    // first call.
    PngImage() : png_image{.version = PNG_IMAGE_VERSION} {}
    ~PngImage() { png_image_free(this); }
};

// Rounds by adding 127 before the division: 200 at alpha 128 gives (25600 + 127) / 255 = 100. At
// alpha 255 a channel stays as it is.
std::uint32_t WithAlphaMultiplied(std::uint32_t pixel) {
    std::uint32_t alpha = pixel >> 24;
    auto channel = [&](int shift) { return ((pixel >> shift & 255) * alpha + 127) / 255 << shift; };
    return alpha << 24 | channel(16) | channel(8) | channel(0);
}

// Rounded again, so a round trip may be off by a little: 100 at alpha 128 gives (25500 + 64) / 128
// = 199, where 200 went in. A channel above its alpha would pass 255 and spill into its neighbour,
// hence the limit. Alpha 0 has no colour to recover and can't be divided by.
std::uint32_t WithAlphaDivided(std::uint32_t pixel) {
    std::uint32_t alpha = pixel >> 24;
    if (alpha == 0) return 0;
    auto channel = [&](int shift) {
        return std::min(((pixel >> shift & 255) * 255 + alpha / 2) / alpha, 255u) << shift;
    };
    return alpha << 24 | channel(16) | channel(8) | channel(0);
}

// Both libraries report a damaged file by a jump, which must not pass over destructors. So a function that calls them
// has none of its own, and the readers free what the libraries hold.

class PngReader {
public:
    explicit PngReader(std::span<const std::uint8_t> file) : file(file) {}
    // Does nothing while `png` is still null, so a reader that never got to `ReadSize` can be
    // destroyed too.
    ~PngReader() { png_destroy_read_struct(&png, &info, nullptr); }
    PngReader(const PngReader&) = delete;
    PngReader& operator=(const PngReader&) = delete;

    PixelSize ReadSize() {
        // A jump may only go to a function that is still running, so each method that calls the
        // library sets its own target. The exception then unwinds in the usual way.
        if (setjmp(jump)) throw BadPicture(message); // NOLINT(cert-err52-cpp)
        png = png_create_read_struct(PNG_LIBPNG_VER_STRING, this, &PngReader::OnError, &PngReader::OnWarning);
        info = png_create_info_struct(png);
        png_set_read_fn(png, this, &PngReader::OnRead);
        png_read_info(png, info);
        return {static_cast<int>(png_get_image_width(png, info)), static_cast<int>(png_get_image_height(png, info))};
    }

    /// As 0xAARRGGBB on little-endian machines.
    void ReadPixels(png_bytepp rows) {
        if (setjmp(jump)) throw BadPicture(message); // NOLINT(cert-err52-cpp)
        // Alpha is left unmultiplied here, as `DecodeWith` multiplies it in for both formats. The
        // steps below bring palettes, greys, 16-bit channels and pictures without alpha to the
        // same four bytes: blue, green, red, alpha.
        png_set_alpha_mode(png, PNG_ALPHA_PNG, PNG_DEFAULT_sRGB);
        png_set_expand(png);
        png_set_scale_16(png);
        png_set_gray_to_rgb(png);
        png_set_add_alpha(png, 255, PNG_FILLER_AFTER);
        png_set_bgr(png);
        png_set_interlace_handling(png);
        // Settles the row layout, so all conversions must be chosen before it.
        png_read_update_info(png, info);
        png_read_image(png, rows);
        // Reads on to the end mark, so a file that is cut after its pixels fails as well.
        png_read_end(png, nullptr);
    }

private:
    // Must not return to libpng. The text is copied into the reader, shortened if need be, to
    // outlive the jump.
    static void OnError(png_structp png, const char* text) {
        auto* self = static_cast<PngReader*>(png_get_error_ptr(png));
        std::snprintf(self->message, sizeof self->message, "%s", text);
        std::longjmp(self->jump, 1); // NOLINT(cert-err52-cpp)
    }
    static void OnWarning(png_structp, const char*) {}
    static void OnRead(png_structp png, png_bytep bytes, std::size_t count) {
        auto* self = static_cast<PngReader*>(png_get_io_ptr(png));
        if (count > self->file.size()) png_error(png, "the file ends too early");
        std::copy_n(self->file.begin(), count, bytes);
        self->file = self->file.subspan(count);
    }

    std::span<const std::uint8_t> file;
    // These are members, not locals: locals changed after `setjmp` have no certain value after the
    // jump, and the destructor needs both.
    png_structp png = nullptr;
    png_infop info = nullptr;
    std::jmp_buf jump;
    char message[200] = "";
};

class JpegReader {
public:
    explicit JpegReader(std::span<const std::uint8_t> file) : file(file) {
        jpeg.err = jpeg_std_error(&errors);
        jpeg.client_data = this;
        errors.error_exit = &JpegReader::OnError;
        errors.emit_message = &JpegReader::OnMessage;
        progress.progress_monitor = &JpegReader::OnProgress;
    }
    // The struct starts zeroed, which libjpeg takes as nothing to free, so this also holds before
    // `ReadSize`.
    ~JpegReader() { jpeg_destroy_decompress(&jpeg); }
    JpegReader(const JpegReader&) = delete;
    JpegReader& operator=(const JpegReader&) = delete;

    PixelSize ReadSize() {
        if (setjmp(jump)) throw BadPicture(message); // NOLINT(cert-err52-cpp)
        jpeg_create_decompress(&jpeg);
        // Creating clears the struct except for the error handler and `client_data`, so this can't
        // move to the constructor.
        jpeg.progress = &progress;
        jpeg_mem_src(&jpeg, file.data(), file.size());
        jpeg_read_header(&jpeg, TRUE);
        return {static_cast<int>(jpeg.image_width), static_cast<int>(jpeg.image_height)};
    }

    /// As 0xAARRGGBB on little-endian machines.
    void ReadPixels(JSAMPARRAY rows) {
        if (setjmp(jump)) throw BadPicture(message); // NOLINT(cert-err52-cpp)
        // libjpeg does not turn printing inks into red, green and blue; it gets no further than
        // CMYK. Both outputs take four bytes a pixel, so a row fits the picture and can be
        // converted in place.
        const bool isForPrint = jpeg.jpeg_color_space == JCS_CMYK || jpeg.jpeg_color_space == JCS_YCCK;
        jpeg.out_color_space = isForPrint ? JCS_CMYK : JCS_EXT_BGRA;
        jpeg_start_decompress(&jpeg);
        while (jpeg.output_scanline < jpeg.output_height) {
            JSAMPROW row = rows[jpeg.output_scanline];
            jpeg_read_scanlines(&jpeg, &row, 1);
            if (isForPrint) MixInks(row);
        }
        jpeg_finish_decompress(&jpeg);
    }

private:
    /// From cyan, magenta, yellow and black. Programs that write the Adobe marker store how much light is left.
    void MixInks(JSAMPROW row) const {
        // A flip of all bits turns an amount of ink into the light that is left. Without the
        // marker, cyan 55 and black 0 give red (200 * 255) / 255 = 200. All three lights are
        // worked out before the first byte is overwritten.
        const int inverted = jpeg.saw_Adobe_marker ? 0 : 255;
        for (JSAMPROW pixel = row; pixel < row + std::size_t(4) * jpeg.output_width; pixel += 4) {
            auto light = [&](int ink) {
                return static_cast<JSAMPLE>((pixel[ink] ^ inverted) * (pixel[3] ^ inverted) / 255);
            };
            const JSAMPLE red = light(0), green = light(1), blue = light(2);
            pixel[0] = blue;
            pixel[1] = green;
            pixel[2] = red;
            pixel[3] = 255;
        }
    }

    static void OnError(j_common_ptr jpeg) {
        auto* self = static_cast<JpegReader*>(jpeg->client_data);
        jpeg->err->format_message(jpeg, self->message);
        std::longjmp(self->jump, 1); // NOLINT(cert-err52-cpp)
    }
    /// libjpeg fills up what is damaged and only warns. Other warnings are about harmless oddities of cameras.
    static void OnMessage(j_common_ptr jpeg, int) {
        switch (jpeg->err->msg_code) {
        case JWRN_BOGUS_PROGRESSION:
        case JWRN_HIT_MARKER:
        case JWRN_HUFF_BAD_CODE:
        case JWRN_JPEG_EOF:
        case JWRN_MUST_RESYNC: OnError(jpeg);
        default: break;
        }
    }
    // libjpeg calls this while it works. Scan 100 still passes; scan 101 ends the reading.
    static void OnProgress(j_common_ptr jpeg) {
        if (reinterpret_cast<j_decompress_ptr>(jpeg)->input_scan_number <= mostScans) return;
        jpeg->err->msg_code = JERR_BAD_PROGRESSION;
        OnError(jpeg);
    }

    std::span<const std::uint8_t> file;
    jpeg_decompress_struct jpeg{};
    jpeg_error_mgr errors{};
    jpeg_progress_mgr progress{};
    std::jmp_buf jump;
    char message[JMSG_LENGTH_MAX] = "";
};

} // namespace

// `size` is declared before `pixels`, so `PixelCount` already sees the sides without negative
// values.
Picture::Picture(PixelSize size)
    : size{std::max(size.width, 0), std::max(size.height, 0)}, pixels(TakePixels(PixelCount())), id(NextId()) {}

// The change is noted at the call, not at the writing: pixels written later through a span kept
// from before go unnoticed.
std::span<std::uint32_t> Picture::Edit() {
    ++revision;
    drawnBands.clear();
    return {pixels.get(), PixelCount()};
}

template <class Reader>
std::shared_ptr<Picture> Picture::DecodeWith(Reader&& reader) {
    const PixelSize size = reader.ReadSize();
    // Checked before memory is taken: 4096 by 4096 pixels of four bytes make 64 MB at most.
    if (size.width > largestSide || size.height > largestSide) throw BadPicture("the picture is too large");
    auto picture = std::make_shared<Picture>(size);
    // The rows and the picture live here, outside the reach of the jumps, so an exception from the
    // reader frees them.
    std::vector<std::uint8_t*> rows;
    for (int y = 0; y < size.height; ++y) {
        rows.push_back(
            reinterpret_cast<std::uint8_t*>(picture->pixels.get() + static_cast<std::size_t>(y) * size.width));
    }
    reader.ReadPixels(rows.data());
    for (std::uint32_t& pixel : picture->Edit()) pixel = WithAlphaMultiplied(pixel);
    return picture;
}

// Whatever does not start as a JPEG goes to the PNG reader, which refuses what it doesn't know, an
// empty file included.
std::shared_ptr<Picture> Picture::Decode(std::span<const std::uint8_t> file) {
    constexpr std::uint8_t jpegMark[] = {0xFF, 0xD8};
    const bool isJpeg = file.size() >= 2 && std::ranges::equal(file.first(2), jpegMark);
    return isJpeg ? DecodeWith(JpegReader(file)) : DecodeWith(PngReader(file));
}

std::shared_ptr<Picture> Picture::Load(const std::filesystem::path& file) {
    std::ifstream stream(file, std::ios::binary);
    std::vector<std::uint8_t> bytes{std::istreambuf_iterator<char>(stream), {}};
    // Reading through buffer iterators leaves the stream's state alone, so this catches a file
    // that could not be opened. An empty one fails in `Decode`.
    if (!stream) throw BadPicture("can't read " + file.string());
    try {
        return Decode(bytes);
    } catch (const BadPicture& reason) {
        throw BadPicture(file.string() + ": " + reason.what());
    }
}

// PNG stores colours without alpha multiplied in, so they are divided first. The buffer is as
// large as the file could get and is cut to the length written.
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
    // Encoding comes before opening, so a failure there leaves an existing file untouched.
    std::vector<std::uint8_t> png = Encode();
    std::ofstream stream(file, std::ios::binary);
    stream.write(reinterpret_cast<const char*>(png.data()), static_cast<std::streamsize>(png.size()));
    // Closed by hand, as the last bytes are written here and the destructor would swallow an
    // error.
    stream.close();
    if (!stream) throw BadPicture("can't write " + file.string());
}

} // namespace engine
