#pragma once
#include <cstdint>
#include <glm/vec2.hpp>
#include <string>
#include <variant>

namespace engine {

/// A finger or the mouse with its left button held. Places are reference units, y downwards, as on the `Canvas`.
struct PointerEvent {
    enum class Phase : std::uint8_t { Down, Move, Up, Cancel };

    int pointer = 0; // the mouse is 0, fingers count from 1
    Phase phase = Phase::Down;
    glm::vec2 position{};
    double time = 0; // seconds; only differences mean something
};

struct WheelEvent {
    glm::vec2 position{};
    glm::vec2 steps{}; // right and up are positive
};

/// Letters and digits stand for themselves: `Key('A')`, `Key('7')`.
enum class Key : std::uint16_t {
    Unknown = 0,
    Space = ' ',
    Back = 256, // the back key of a phone, Escape on a keyboard
    Enter,
    Tab,
    Backspace,
    Delete,
    Left,
    Right,
    Up,
    Down,
    Home,
    End,
    PageUp,
    PageDown,
};

struct KeyEvent {
    Key key = Key::Unknown;
    bool isDown = true;
    bool isRepeat = false;
    bool shift = false;
    bool control = false;
};

/// Text as the keyboard or an input method composed it, in UTF-8.
struct TextEvent {
    std::string text;
};

struct AppEvent {
    enum class Kind : std::uint8_t { Paused, Resumed, FocusGained, FocusLost, Quit };
    Kind kind = Kind::Quit;
};

/// Everything that reaches the game from outside its window. Tests feed the same events.
using InputEvent = std::variant<PointerEvent, WheelEvent, KeyEvent, TextEvent, AppEvent>;

} // namespace engine
