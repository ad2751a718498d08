#pragma once
#include "engine/core/App.h"
#include "engine/core/Watched.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Window.h"
#include "engine/ui/UiRect.h"

#include <filesystem>
#include <memory>
#include <optional>
#include <string>

namespace engine {

class Painter;

/// Shows all screens of the app: a player's in a window, a headless one only in the pictures that are asked for, a
/// server's not at all. One per app, started by its first screen.
class Display : public Watched {
public:
    Display();
    ~Display();

    /// Throws when there is no display to open a window on.
    void OpenWindow(const std::string& title, std::optional<PixelSize> size);
    Window* GetWindow() const { return window.get(); }

    /// The size that screens are laid out for: the window's, or what pictures are wanted in.
    PixelSize Size() const { return size; }
    void SetSize(PixelSize newSize);
    const Viewport& GetViewport() const { return viewport; }
    /// The laid-out part in canvas units: 1080 wide, and as high as the window is.
    Rect ScreenArea() const;
    float dotsPerInch = 160; // of the window's screen; stays so where it isn't known
    /// Margins that notches and rounded corners take, in units.
    UiRect::Margins safeMargins;

    /// What a player would see now.
    std::shared_ptr<Picture> TakePicture();
    void SavePicture(const std::filesystem::path& file);

private:
    void Listen();
    void Show();

    PixelSize size{1080, 1920};
    Viewport viewport{{1080, 1920}};
    std::unique_ptr<Window> window;
    std::unique_ptr<Painter> painter;
};

inline const PerApp<Display> display;

} // namespace engine
