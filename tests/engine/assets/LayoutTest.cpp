#include "engine/assets/LayoutRect.h"
#include "engine/core/App.h"
#include "engine/data/JsonReader.h"
#include "engine/ui/Screen.h"
#include "engine/ui/UiRect.h"

using namespace engine;

namespace {

TEST(Layout, PlacesRectanglesInPlainWords) {
    struct Case {
        const char* words;
        Rect area; // on the canvas, in a parent of 1080 × 1920
    };
    const Case cases[]{
        {R"("fill")", {0, 0, 1080, 1920}},
        {R"({"fill": [10, 20, 30, 40]})", {10, 20, 1040, 1860}},
        {R"({"size": [80, 40]})", {500, 940, 80, 40}},
        {R"({"at": [10, 20], "size": [80, 40]})", {510, 960, 80, 40}},
        {R"({"pin": "top right", "at": [24, 28], "size": [96, 90]})", {960, 28, 96, 90}},
        {R"({"pin": "bottom left", "at": [24, 28], "size": [96, 90]})", {24, 1802, 96, 90}},
        {R"({"pin": "top wide", "at": [32, 200], "size": [0, 148]})", {32, 200, 1016, 148}},
        {R"({"pin": "right high", "at": [5, 100], "size": [60, 0]})", {1015, 100, 60, 1720}},
    };
    App app{{.virtualTime = true}};
    UiRect& rect = UiRect::Create("rect", Screen::Create("screen").GetObject());
    for (const Case& test : cases) {
        JsonReader reader(test.words);
        ReadRect(reader, rect);
        EXPECT_EQ(rect.CanvasArea(), test.area) << test.words;
    }
}

} // namespace
