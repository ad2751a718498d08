#pragma once
#include "engine/draw/Canvas.h"
#include "engine/input/InputEvent.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace engine {

class Picture;

/// The game's window: shows frames and hears the player. Drawn by the graphics card where there is a real one.
class Window {
public:
    /// Without a size, the window is upright and as high as is comfortable. It is never larger than the screen.
    /// Throws when there is no display.
    Window(const std::string& title, std::optional<PixelSize> size);
    ~Window();
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;

    /// What title bars and lists of windows show for it.
    void SetIcon(const Picture& picture);

    PixelSize Size() const;
    void Hide();
    /// To the front, also when it was minimised.
    void BringForward();
    /// None when the system doesn't know its screen.
    std::optional<float> DotsPerInch() const;

    /// Adds what happened since the last call.
    void Listen(std::vector<InputEvent>& events);

    /// Draws a frame, shows what changed of it and waits until it is time for the next, 60 times a second. A
    /// minimised or hidden window only waits.
    void Show(const Canvas::Draw& draw);

    /// In between, `TextEvent`s come. `field` is where the text appears, in reference units: lists of proposed words
    /// stand beside it, and keyboards on the screen leave it free.
    void BeginTextInput(const Rect& field);
    void EndTextInput();

private:
    struct Parts;
    std::unique_ptr<Parts> parts;
};

} // namespace engine
