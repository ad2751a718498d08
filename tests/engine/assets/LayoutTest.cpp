/*
 * Checks how layout words in JSON become canvas rectangles, and that a settled layout costs no
 * allocations. The first test reads case after case into the same rectangle, so a later case also
 * shows that nothing of the earlier ones is left. The second nests a row and a grid in a column
 * and compares allocation counts before and after a further second of frames.
 */
#include "engine/ui/Layout.h"
#include "engine/assets/LayoutRect.h"
#include "engine/core/App.h"
#include "engine/core/Loop.h"
#include "engine/data/JsonReader.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiRect.h"
#include "tests/Allocations.h"

using namespace engine;

namespace {

TEST(Layout, PlacesRectanglesInPlainWords) {
    struct Case {
        const char* words;
        Rect area; // on the canvas, in a parent of 1080 × 1920
    };
    // Without a pin the rectangle is centred, so a size of 80 × 40 lies at (1080 - 80) / 2 = 500
    // and (1920 - 40) / 2 = 940, and "at" moves it from there. At a pinned edge "at" counts
    // inwards: 1080 - 24 - 96 = 960 from the right.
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

TEST(Layout, AllocatesNothingWhileNothingChanges) {
    App app{{.virtualTime = true}};
    auto& column = UiRect::Create("column", Screen::Create("screen").GetObject()).GetObject();
    column.AddComponent<VerticalLayout>().height = LayoutGroup::ChildSize::Wished;
    for (const char* name : {"row", "grid"}) {
        auto& group = UiRect::Create(name, column).GetObject();
        // The string_view makes this compare characters, where two plain pointers would compare
        // addresses.
        if (name == std::string_view("row")) {
            group.AddComponent<HorizontalLayout>().width = LayoutGroup::ChildSize::Fill;
        } else {
            group.AddComponent<GridLayout>();
        }
        for (const char* word : {"Hello", "there"}) {
            UiRect::Create(word, group).GetObject().AddComponent<Text>().text = word;
        }
    }
    // Lets texts and groups settle first, so their one-time allocations fall before the count.
    app.GetLoop().Run(0.1);
    const std::size_t before = CountAllocations();
    app.GetLoop().Run(1);
    EXPECT_EQ(CountAllocations(), before);
}

} // namespace
