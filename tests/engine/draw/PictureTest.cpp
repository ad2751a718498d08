#include "engine/draw/Picture.h"

#include <jpeglib.h>
#include <png.h>
#include <random>

using namespace engine;

namespace {

std::shared_ptr<Picture> Striped() {
    auto picture = std::make_shared<Picture>(PixelSize{13, 7});
    std::span<std::uint32_t> pixels = picture->Edit();
    for (std::uint32_t i = 0; i < pixels.size(); ++i) {
        std::uint32_t alpha = i * 2 + 60;
        pixels[i] = alpha << 24 | alpha << 16 | alpha / 2 << 8 | i % 50;
    }
    return picture;
}

TEST(Picture, KeepsItsPixelsInAFile) {
    auto picture = Striped();
    auto read = Picture::Decode(picture->Encode());
    ASSERT_EQ(read->Size(), picture->Size());
    for (std::size_t i = 0; i < picture->Pixels().size(); ++i) {
        for (int shift = 0; shift < 32; shift += 8) {
            int before = static_cast<int>(picture->Pixels()[i] >> shift & 255);
            EXPECT_NEAR(static_cast<int>(read->Pixels()[i] >> shift & 255), before, 1) << i;
        }
    }
}

using Bytes = std::vector<std::uint8_t>;

/// Orange at the left and blue at the right, half seen through if the kind has alpha.
Bytes TwoColoredPng(int kind, int bits, int interlace) {
    Bytes file;
    png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
    png_infop info = png_create_info_struct(png);
    png_set_write_fn(
        png, &file,
        [](png_structp writer, png_bytep bytes, std::size_t count) {
            static_cast<Bytes*>(png_get_io_ptr(writer))
                ->insert(static_cast<Bytes*>(png_get_io_ptr(writer))->end(), bytes, bytes + count);
        },
        nullptr);
    png_set_IHDR(png, info, 20, 20, bits, kind, interlace, PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
    png_write_info(png, info);
    Bytes row;
    for (int x = 0; x < 20; ++x) {
        Bytes pixel = x < 10 ? Bytes{250, 120, 10} : Bytes{10, 40, 250};
        if (kind & PNG_COLOR_MASK_ALPHA) pixel.push_back(128);
        for (std::uint8_t channel : pixel) row.insert(row.end(), bits / 8, channel);
    }
    std::vector<png_bytep> rows(20, row.data());
    png_write_image(png, rows.data());
    png_write_end(png, nullptr);
    png_destroy_write_struct(&png, &info);
    return file;
}

/// The same; `space` is that of the file.
Bytes TwoColoredJpeg(J_COLOR_SPACE space, bool isProgressive) {
    jpeg_compress_struct jpeg{};
    jpeg_error_mgr errors{};
    jpeg.err = jpeg_std_error(&errors);
    jpeg_create_compress(&jpeg);
    unsigned char* memory = nullptr;
    unsigned long size = 0;
    jpeg_mem_dest(&jpeg, &memory, &size);
    const bool isForPrint = space == JCS_YCCK || space == JCS_CMYK;
    jpeg.image_width = jpeg.image_height = 64;
    jpeg.input_components = isForPrint ? 4 : 3;
    jpeg.in_color_space = isForPrint ? JCS_CMYK : JCS_RGB;
    jpeg_set_defaults(&jpeg);
    jpeg_set_colorspace(&jpeg, space);
    jpeg_set_quality(&jpeg, 95, TRUE);
    if (isProgressive) jpeg_simple_progression(&jpeg);
    if (space == JCS_CMYK) jpeg.write_Adobe_marker = FALSE;
    jpeg_start_compress(&jpeg, TRUE);
    Bytes row;
    for (int x = 0; x < 64; ++x) {
        Bytes pixel = x < 32 ? Bytes{250, 120, 10} : Bytes{10, 40, 250};
        if (isForPrint) pixel.push_back(255); // no black; with Adobe's marker, inks are stored as the light they leave
        if (space == JCS_CMYK) std::ranges::transform(pixel, pixel.begin(), [](int light) { return 255 - light; });
        row.insert(row.end(), pixel.begin(), pixel.end());
    }
    JSAMPROW line = row.data();
    while (jpeg.next_scanline < jpeg.image_height) jpeg_write_scanlines(&jpeg, &line, 1);
    jpeg_finish_compress(&jpeg);
    Bytes file(memory, memory + size);
    jpeg_destroy_compress(&jpeg);
    std::free(memory);
    return file;
}

TEST(Picture, ReadsWhatPlayersUpload) {
    struct Case {
        const char* what;
        Bytes file;
        std::uint32_t left = 0xFFFA780A, right = 0xFF0A28FA;
    };
    constexpr std::uint32_t paleLeft = 0x807D3C05, paleRight = 0x8005147D; // alpha is multiplied in
    const Case cases[]{
        {"PNG", TwoColoredPng(PNG_COLOR_TYPE_RGB, 8, PNG_INTERLACE_NONE)},
        {"interlaced", TwoColoredPng(PNG_COLOR_TYPE_RGB, 8, PNG_INTERLACE_ADAM7)},
        {"16 bits", TwoColoredPng(PNG_COLOR_TYPE_RGB, 16, PNG_INTERLACE_NONE)},
        {"16 bits, interlaced", TwoColoredPng(PNG_COLOR_TYPE_RGB, 16, PNG_INTERLACE_ADAM7)},
        {"alpha", TwoColoredPng(PNG_COLOR_TYPE_RGBA, 8, PNG_INTERLACE_NONE), paleLeft, paleRight},
        {"alpha of 16 bits, interlaced", TwoColoredPng(PNG_COLOR_TYPE_RGBA, 16, PNG_INTERLACE_ADAM7), paleLeft,
         paleRight},
        {"JPEG", TwoColoredJpeg(JCS_YCbCr, false)},
        {"progressive JPEG", TwoColoredJpeg(JCS_YCbCr, true)},
        {"grey JPEG", TwoColoredJpeg(JCS_GRAYSCALE, false), 0xFF929292, 0xFF373737},
        {"JPEG for print", TwoColoredJpeg(JCS_YCCK, false)},
        {"JPEG for print without a marker", TwoColoredJpeg(JCS_CMYK, false)},
    };
    for (const Case& test : cases) {
        auto picture = Picture::Decode(test.file);
        const PixelSize size = picture->Size();
        for (auto [x, color] : {std::pair(size.width / 8, test.left), {size.width - 2, test.right}}) {
            for (int shift = 0; shift < 32; shift += 8) {
                const int expected = static_cast<int>(color >> shift & 255);
                EXPECT_NEAR(static_cast<int>(picture->At(x, size.height / 2) >> shift & 255), expected, 3)
                    << test.what << " at " << x;
            }
        }
    }
}

TEST(Picture, RefusesBrokenFiles) {
    const Bytes png = Striped()->Encode();
    for (std::size_t length = 0; length + 13 < png.size(); ++length) {
        EXPECT_THROW(Picture::Decode(std::span(png).first(length)), BadPicture) << length;
    }
    const Bytes jpeg = TwoColoredJpeg(JCS_YCbCr, false), progressive = TwoColoredJpeg(JCS_YCbCr, true);
    for (const Bytes& file : {jpeg, progressive}) {
        for (std::size_t length = 0; length + 2 < file.size(); ++length) {
            EXPECT_THROW(Picture::Decode(std::span(file).first(length)), BadPicture) << length;
        }
    }
    Bytes hugePng = png, hugeJpeg = jpeg;
    hugePng[16] = 0x7F; // its width
    EXPECT_THROW(Picture::Decode(hugePng), BadPicture);
    constexpr std::uint8_t frame[] = {0xFF, 0xC0};
    *(std::ranges::search(hugeJpeg, frame).begin() + 5) = 0x7F; // its height
    EXPECT_THROW(Picture::Decode(hugeJpeg), BadPicture);

    // Whatever else is wrong with it, it is read or refused.
    std::mt19937 random(1);
    for (int i = 0; i < 3000; ++i) {
        Bytes damaged = i % 3 == 0 ? jpeg : i % 3 == 1 ? progressive : png;
        for (int change = 0; change < 3; ++change)
            damaged[random() % damaged.size()] = static_cast<std::uint8_t>(random());
        try {
            Picture::Decode(damaged);
        } catch (const BadPicture&) {
        }
    }
}

} // namespace
