#include "tests/engine/ui/Gallery.h"
#include "engine/core/App.h"
#include "engine/play/Play.h"
#include "engine/ui/Display.h"
#include "engine/ui/UiInput.h"
#include "engine/ui/UiRect.h"

#include <cstdlib>

using namespace engine;

namespace {

void Save(const std::string& name) {
    const char* folder = std::getenv("PICTURES");
    if (!folder) return;
    for (PixelSize size : {PixelSize{540, 960}, PixelSize{1080, 1920}}) {
        display->SetSize(size);
        Play().Run(0.02);
        Play().SavePicture(fmt::format("{}/{}-{}.png", folder, name, size.width));
    }
}

TEST(Gallery, ShowsEveryWidgetInEveryState) {
    App app{{.virtualTime = true}};
    ShowWidgetGallery();
    Play play;
    play.Run(0.1);
    glm::vec2 pressed = play.Find("btnPressed").rect->CanvasArea().Center();
    uiInput->Feed(PointerEvent{.pointer = 2, .phase = PointerEvent::Phase::Down, .position = pressed});
    play.Tap("ipfGuild");
    for (int i = 0; i < 5; ++i) uiInput->Feed(KeyEvent{.key = Key::Left, .shift = true});
    play.Run(0.1);
    Save("widgets");
    play.Tap("ddlLanguage");
    Save("widgets-open");
}

TEST(Gallery, ShowsPicturesAndTexts) {
    App app{{.virtualTime = true}};
    ShowPictureGallery();
    Play play;
    play.Run(0.1);
    Save("pictures");
}

} // namespace
