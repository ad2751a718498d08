#include "engine/draw/Canvas.h"

#include "engine/draw/Atlas.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Picture.h"

#include <random>

using namespace engine;

namespace {

constexpr Color white;

/// One unit is one pixel in all pictures here.
void Draw(Painter& painter, Picture& picture, const Canvas::Draw& draw) {
    painter.Draw(picture, draw, {picture.Size().width, picture.Size().height});
}

std::shared_ptr<Picture> Drawn(PixelSize size, const Canvas::Draw& draw) {
    Painter painter;
    auto picture = std::make_shared<Picture>(size);
    Draw(painter, *picture, draw);
    return picture;
}

/// How many pixels' worth a picture covers.
double CoveredArea(const Picture& picture) {
    double sum = 0;
    for (std::uint32_t pixel : picture.Pixels()) sum += pixel >> 24;
    return sum / 255;
}

std::shared_ptr<Picture> PlainPicture(PixelSize size, std::uint32_t color) {
    auto picture = std::make_shared<Picture>(size);
    std::ranges::fill(picture->Edit(), color);
    return picture;
}

TEST(Canvas, ShapesCoverTheirTrueArea) {
    constexpr double pi = std::numbers::pi;
    auto textured = PlainPicture({40, 40}, 0xFFFFFFFF);
    struct Case {
        const char* name;
        double area;
        Canvas::Draw draw;
    };
    const Case cases[] = {
        {"rect", 60 * 40, [](Canvas& c) { c.FillRect({20, 30, 60, 40}, white); }},
        {"turned rect", 60 * 40,
         [](Canvas& c) {
             c.Move({100, 100});
             c.Turn(30);
             c.FillRect({-30, -20, 60, 40}, white);
         }},
        {"rounded", 90 * 61 - (4 - pi) * 20 * 20, [](Canvas& c) { c.FillRounded({20, 30, 90, 61}, 20, white); }},
        {"pill of odd height", 80 * 31 - (4 - pi) * 15.5 * 15.5,
         [](Canvas& c) { c.FillRounded({20, 30, 80, 31}, 99, white); }},
        {"turned rounded", 90 * 61 - (4 - pi) * 20 * 20,
         [](Canvas& c) {
             c.Move({100, 100});
             c.Turn(-70);
             c.FillRounded({-45, -30, 90, 61}, 20, white);
         }},
        {"dot", pi * 9 * 9, [](Canvas& c) { c.FillCircle({50, 50}, 9, white); }},
        {"disc", pi * 60 * 60, [](Canvas& c) { c.FillCircle({100, 100}, 60, white); }},
        {"ellipse", pi * 60 * 30, [](Canvas& c) { c.FillEllipse({100, 100}, {60, 30}, white, 25); }},
        {"narrow sector", pi * 80 * 80 / 8, [](Canvas& c) { c.FillSector({100, 100}, 80, 10, 55, white); }},
        {"wide sector", pi * 80 * 80 * 3 / 4, [](Canvas& c) { c.FillSector({100, 100}, 80, -90, 180, white); }},
        {"sweep", 80 * 60 * 0.75, [](Canvas& c) { c.FillSweep({20, 20, 80, 60}, 0, 270, white); }},
        {"triangle", 100 * 80 / 2.0, [](Canvas& c) { c.FillConvex({{20, 20}, {120, 20}, {50, 100}}, white); }},
        {"ring", pi * (60 * 60 - 54 * 54), [](Canvas& c) { c.StrokeCircle({100, 100}, 60, 6, white); }},
        {"large ring", pi * (95 * 95 - 85 * 85), [](Canvas& c) { c.StrokeCircle({100, 100}, 95, 10, white); }},
        {"line", 100 * 7, [](Canvas& c) { c.Line({30, 40}, {110, 100}, 7, white); }},
        {"stretched image", 90 * 50, [&](Canvas& c) { c.Image({10, 10, 90, 50}, *textured); }},
        {"disc image", pi * 45 * 45, [&](Canvas& c) { c.Image({10, 10, 90, 90}, *textured, {.radius = 45}); }},
        {"image sweep", 80 * 80 / 2.0, [&](Canvas& c) { c.ImageSweep({10, 10, 80, 80}, *textured, 0, 180); }},
        {"nine-slice", 110 * 70, [&](Canvas& c) { c.NineSlice({10, 10, 110, 70}, *textured, {8, 8, 8, 8}, 1.5f); }},
        {"repeated image", 100 * 50,
         [&](Canvas& c) { c.Image({10, 10, 100, 50}, *textured, {.part = {-0.7f, 0.4f, 2.5f, 1.25f}}); }},
    };
    for (const Case& shape : cases) {
        double covered = CoveredArea(*Drawn({200, 200}, shape.draw));
        EXPECT_NEAR(covered, shape.area, shape.area * 0.01 + 3) << shape.name;
    }
}

TEST(Canvas, FadesClipsAndAddsLight) {
    auto picture = Drawn({40, 20}, [](Canvas& canvas) {
        canvas.FillRect({0, 0, 40, 20}, Rgb(0x400000));
        {
            auto restore = canvas.Save();
            canvas.Clip({0, 0, 10, 20});
            canvas.Fade(0.5f);
            canvas.FillRect({0, 0, 40, 20}, Rgb(0x0000FF));
        }
        canvas.FillRect({20, 0, 10, 20}, Paint(Rgb(0xF00040)).Glowing());
    });
    auto expect = [&](int x, int red, int blue) {
        EXPECT_NEAR(static_cast<int>(picture->At(x, 10) >> 16 & 255), red, 2) << x;
        EXPECT_NEAR(static_cast<int>(picture->At(x, 10) & 255), blue, 2) << x;
    };
    expect(5, 0x20, 0x80);  // half covered
    expect(15, 0x40, 0);    // clipped
    expect(25, 0xFF, 0x40); // added and stopped at white
    expect(35, 0x40, 0);    // restored
}

/// Something of everything, some of it moving.
void DrawBusyScene(Canvas& canvas, int frame) {
    std::mt19937 random(7);
    auto upTo = [&](float end) { return std::uniform_real_distribution<float>(0, end)(random); };
    canvas.FillRect({0, 0, 300, 400}, {Rgb(0x10142B), Rgb(0x2A2F6B)});
    for (int i = 0; i < 60; ++i) {
        float x = upTo(300);
        float y = upTo(400) + (i % 10 == 0 ? static_cast<float>(frame) * 3 : 0);
        Color color{upTo(1), upTo(1), upTo(1), upTo(1)};
        switch (i % 6) {
        case 0: canvas.FillRounded({x, y, 60, 30}, 12, {color, white}); break;
        case 1: canvas.FillSoft({x, y, 50, 50}, 10, 24, color); break;
        case 2: canvas.FillSector({x, y}, 30, 20, 300, color); break;
        case 3: canvas.Text({x, y}, "Ánh Tuyết", {.size = 20, .color = color, .outline = 2}); break;
        case 4: canvas.Glow({x, y}, 25, color); break;
        default: canvas.Line({x, y}, {x + 50, y + 20}, 5, color); break;
        }
    }
}

TEST(Canvas, DrawsAShadowThatHasOnlyBegunToGrow) {
    for (float height : {0.5f, 0.01f, 0.0001f}) {
        Drawn({200, 200}, [&](Canvas& canvas) {
            canvas.Move({100, 100});
            canvas.Scale({1, height});
            canvas.FillSoft({-90, -60, 180, 120}, 28, 24, white);
        });
    }
}

TEST(Painter, RedrawsOnlyWhatChangedWithTheSameResult) {
    Painter painter;
    Picture kept({300, 400});
    std::uint32_t before = 0;
    for (int frame = 0; frame < 12; ++frame) {
        auto draw = [&](Canvas& canvas) { DrawBusyScene(canvas, frame / 2); };
        Draw(painter, kept, draw);
        EXPECT_EQ(kept.Revision() != before, frame % 2 == 0) << "an unchanged frame must leave the picture alone";
        before = kept.Revision();
        Picture fresh({300, 400});
        Draw(painter, fresh, draw);
        ASSERT_TRUE(std::ranges::equal(kept.Pixels(), fresh.Pixels())) << "frame " << frame;
    }
}

TEST(Painter, ShowsAnEditedPictureAnew) {
    Painter painter;
    Picture screen({64, 64});
    auto shown = PlainPicture({32, 32}, 0xFFFF0000);
    auto draw = [&](Canvas& canvas) { canvas.Image({10, 10, 32, 32}, *shown); };
    Draw(painter, screen, draw);
    std::ranges::fill(shown->Edit(), 0xFF00FF00);
    Draw(painter, screen, draw);
    EXPECT_EQ(screen.At(20, 20), 0xFF00FF00);
}

TEST(Canvas, GlowsThatGrowFrameByFrameDontFillTheAtlas) {
    Canvas canvas;
    const std::uint64_t before = canvas.GetAtlas().Generation();
    for (float radius = 50; radius < 180; ++radius)
        canvas.Record(Viewport({1080, 1920}), [&](Canvas& frame) { frame.Glow({540, 960}, radius, white); });
    EXPECT_EQ(canvas.GetAtlas().Generation(), before) << "a frame had to make all its letters and pictures anew";
}

TEST(Painter, DrawsWholeFramesPastAFullAtlas) {
    Painter painter;
    Picture screen({100, 400});
    std::vector<std::shared_ptr<Picture>> pictures;
    for (std::uint32_t i = 0; i < 12; ++i) pictures.push_back(PlainPicture({900, 900}, 0xFF000000 | (i + 1) * 20));

    // First one after the other, which fills it in time; then more at once than it holds at its first size.
    auto show = [&](std::size_t first, std::size_t count) {
        Draw(painter, screen, [&](Canvas& canvas) {
            canvas.Text({50, 0}, "88", {.size = 30});
            for (std::size_t i = 0; i < count; ++i) {
                // Large, so that no smaller copy will do; clipped to a small place.
                auto restore = canvas.Save();
                canvas.Clip({0, static_cast<float>(i) * 30, 30, 30});
                canvas.Image({-100, -100, 900, 900}, *pictures[first + i]);
            }
        });
        for (std::size_t i = 0; i < count; ++i) {
            EXPECT_EQ(screen.At(15, static_cast<int>(i) * 30 + 15), 0xFF000000 | (first + i + 1) * 20)
                << first << "+" << i;
        }
        EXPECT_TRUE(std::ranges::any_of(screen.Pixels().first(100 * 40), [](std::uint32_t p) {
            return p == 0xFFFFFFFF;
        })) << "the text is gone";
    };
    for (std::size_t i = 0; i < pictures.size(); ++i) show(i, 1);
    show(0, pictures.size());
}

} // namespace
