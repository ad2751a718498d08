#pragma once
#include "engine/draw/Canvas.h"
#include "engine/input/InputEvent.h"

#include <memory>
#include <string>
#include <vector>

namespace engine {

/// The game's window: shows frames and hears the player. Drawn by the graphics card where there is a real one.
class Window {
public:
    /// Throws when there is no display.
    Window(const std::string& title, PixelSize size);
    ~Window();

    PixelSize Size() const;

    /// Adds what happened since the last call.
    void Listen(std::vector<InputEvent>& events);

    /// Draws one frame and shows what changed of it.
    void Show(const Canvas::Draw& draw);

    /// Between these, `TextEvent`s come; on phones the keyboard stands beside `field`, in reference units.
    void BeginTextInput(const Rect& field);
    void EndTextInput();

private:
    struct Parts;
    std::unique_ptr<Parts> parts;
};

} // namespace engine
