#include "engine/draw/Picture.h"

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

TEST(Picture, RefusesBrokenFiles) {
    std::vector<std::uint8_t> png = Striped()->Encode();
    for (std::size_t length = 0; length + 13 < png.size(); ++length) {
        EXPECT_THROW(Picture::Decode(std::span(png).first(length)), BadPicture) << length;
    }
    std::vector<std::uint8_t> huge = png;
    huge[16] = 0x7F; // its width
    EXPECT_THROW(Picture::Decode(huge), BadPicture);

    // Whatever else is wrong with it, it is read or refused.
    std::mt19937 random(1);
    for (int i = 0; i < 2000; ++i) {
        std::vector<std::uint8_t> damaged = png;
        for (int change = 0; change < 3; ++change)
            damaged[random() % damaged.size()] = static_cast<std::uint8_t>(random());
        try {
            Picture::Decode(damaged);
        } catch (const BadPicture&) {
        }
    }
}

} // namespace
