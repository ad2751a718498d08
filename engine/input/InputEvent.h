#pragma once
#include <cstdint>
#include <glm/vec2.hpp>
#include <optional>
#include <string>
#include <string_view>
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

/// The mouse has moved, with or without a button held.
struct CursorEvent {
    glm::vec2 position{};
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
    MouseLeft, // only among the held keys, for a press that no widget took; its event is a `PointerEvent`
    MouseRight,
};

/// A letter, a digit, or an enumerator in lower case, such as "space", "left" or "mouseright"; "escape" is "back".
std::optional<Key> KeyByName(std::string_view name);

struct KeyEvent {
    Key key = Key::Unknown;      // what is written on it
    Key position = Key::Unknown; // the key that lies there on a QWERTY keyboard; unknown: the same as `key`
    bool isDown = true;
    bool isRepeat = false;
    bool shift = false;
    bool control = false;
};

/// Text as the keyboard or an input method composed it, in UTF-8.
struct TextEvent {
    std::string text;
};

/// The word that an input method is still composing, as it looks by now; empty once it has ended. A `TextEvent` brings
/// what came of it.
struct CompositionEvent {
    std::string text;
};

struct AppEvent {
    /// `Woken`: the machine has slept. The window is still in front, but nobody may be there yet.
    enum class Kind : std::uint8_t { Paused, Resumed, FocusGained, FocusLost, Woken, Quit };
    Kind kind = Kind::Quit;
};

/// Everything that reaches the game from outside its window. Tests feed the same events.
using InputEvent = std::variant<PointerEvent, CursorEvent, WheelEvent, KeyEvent, TextEvent, CompositionEvent, AppEvent>;

} // namespace engine
