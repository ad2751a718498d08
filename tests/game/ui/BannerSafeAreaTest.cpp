/*
 * Checks the banner height for several devices, and that a page with its ads at the bottom keeps
 * that room free.
 */
#include "game/ui/widgets/BannerSafeArea.h"
#include "engine/core/App.h"
#include "engine/core/Loop.h"
#include "engine/ui/Display.h"
#include "engine/ui/Screen.h"
#include "engine/ui/UiRect.h"

using game::BannerSafeArea;

namespace {

TEST(BannerSafeArea, LeavesRoomForTheAdvertisementThatFits) {
    struct Case {
        int screenHeight;
        float dotsPerInch;
        int banner; // pixels
    };
    // The heights agree with a scale of dotsPerInch / 160, rounded with halves going to the even
    // number. 420 gives 3, and 2400 / 3 = 800 units get 90 * 3 = 270 pixels. 240 gives 1.5 and so
    // 2, which makes 1440 exactly 720 units and the banner 50 * 2. 400 gives 2.5 and also 2, and
    // 1441 is just above that step.
    for (const Case& device : {Case{2400, 420, 270}, {1440, 240, 100}, {1441, 400, 180}, {400, 160, 32}}) {
        EXPECT_EQ(BannerSafeArea::BannerHeight(device.screenHeight, device.dotsPerInch), device.banner);
    }

    engine::App app{{.virtualTime = true}};
    engine::display->SetSize({540, 960}); // half a pixel for each unit
    engine::display->safeMargins = {.left = 30, .top = 80};
    auto& rect = engine::UiRect::Create("page", engine::Screen::Create("Canvas").GetObject());
    rect.GetObject().AddComponent<BannerSafeArea>().adsPosition = BannerSafeArea::AdsPosition::BOTTOM;
    app.GetLoop().RunFrame(0.1);
    // 180 units are 90 pixels at this scale. The top margin leaves the upper offset at zero.
    EXPECT_EQ(rect.OffsetMin(), glm::vec2(30, 180));
    EXPECT_EQ(rect.OffsetMax(), glm::vec2(0, 0));
}

} // namespace
