/*
 * Ties the screens to the app's loop: input is fed to the UI, then layout and drawing follow
 * through their own events. A window is optional; without one nothing is drawn until a picture is
 * asked for, and input is still processed.
 */
#include "engine/ui/Display.h"

#include "engine/core/Loop.h"
#include "engine/draw/Painter.h"
#include "engine/ui/ScreenTree.h"
#include "engine/ui/UiInput.h"

namespace engine {

Display::Display() {
    App& app = App::Current();
    if (app.IsServer()) throw std::logic_error("a server shows no screens");
    Loop& loop = app.GetLoop();
    loop.onInput.Add(this, &Display::Listen);
    loop.onLayout.Add(this, &LayOutScreens);
    loop.onDraw.Add(this, &Display::Show);
}

Display::~Display() {
    // The loop's events hold this object, so it has to be taken out before it goes.
    Loop& loop = App::Current().GetLoop();
    loop.onInput.RemoveAllOf(this);
    loop.onLayout.RemoveAllOf(this);
    loop.onDraw.RemoveAllOf(this);
}

void Display::OpenWindow(const std::string& title, std::optional<PixelSize> windowSize) {
    window = std::make_unique<Window>(title, windowSize);
    // The window's real size counts, which may differ from the one asked for.
    SetSize(window->Size());
    dotsPerInch = window->DotsPerInch().value_or(dotsPerInch);
}

void Display::SetSize(PixelSize newSize) {
    size = newSize;
    viewport = Viewport(size);
}

Rect Display::ScreenArea() const {
    Rect whole = viewport.Whole();
    return {0, whole.y, Viewport::screenUnits.x, whole.height};
}

void Display::Listen() {
    if (window) {
        // A resize is taken over before the events are fed, so they meet the new viewport.
        if (PixelSize now = window->Size(); now != size) SetSize(now);
        std::vector<InputEvent> events;
        window->Listen(events);
        for (InputEvent& event : events) uiInput->Feed(std::move(event));
    }
    uiInput->Process();
}

void Display::Show() {
    if (window) window->Show(DrawScreens);
}

std::shared_ptr<Picture> Display::TakePicture() {
    // Made at the first picture and kept for later ones.
    if (!painter) painter = std::make_unique<Painter>();
    auto picture = std::make_shared<Picture>(size);
    painter->Draw(*picture, DrawScreens);
    return picture;
}

void Display::SavePicture(const std::filesystem::path& file) {
    TakePicture()->Save(file);
}

} // namespace engine
