/*
 * Translates SDL events into the engine's input events and appends them to the caller's list. The
 * left mouse button and the fingers share one list of touches: `Press` adds to it, `Drag` updates
 * it, `Lift` and `CancelAll` remove from it, and events for a touch that isn't in it are dropped.
 * While an input method composes a word, keys are held back until its text has been sent. One flag
 * for pausing keeps `Paused` and `Resumed` strictly alternating.
 */
#include "engine/input/SdlInput.h"

#include <SDL.h>
#include <algorithm>

namespace engine {
namespace {

// Stands in for a finger's id, so that the left button can use the same list.
constexpr std::int64_t mouseFinger = -1;

Key KeyOf(SDL_Keycode code) {
    // SDL names letters by their lower case, `Key` by their upper case: 'w' becomes `Key('W')`.
    if (code >= 'a' && code <= 'z') return static_cast<Key>(code - 'a' + 'A');
    if (code >= '0' && code <= '9') return static_cast<Key>(code);
    switch (code) {
    case SDLK_SPACE: return Key::Space;
    case SDLK_ESCAPE:
    case SDLK_AC_BACK: return Key::Back;
    case SDLK_RETURN:
    case SDLK_KP_ENTER: return Key::Enter;
    case SDLK_TAB: return Key::Tab;
    case SDLK_BACKSPACE: return Key::Backspace;
    case SDLK_DELETE: return Key::Delete;
    case SDLK_LEFT: return Key::Left;
    case SDLK_RIGHT: return Key::Right;
    case SDLK_UP: return Key::Up;
    case SDLK_DOWN: return Key::Down;
    case SDLK_HOME: return Key::Home;
    case SDLK_END: return Key::End;
    case SDLK_PAGEUP: return Key::PageUp;
    case SDLK_PAGEDOWN: return Key::PageDown;
    default: return Key::Unknown;
    }
}

Key KeyAt(SDL_Scancode code) {
    if (code >= SDL_SCANCODE_A && code <= SDL_SCANCODE_Z) return static_cast<Key>('A' + (code - SDL_SCANCODE_A));
    // SDL puts the 0 behind the 9 in its scancodes, as on the keyboard, so it can't be part of
    // this range.
    if (code >= SDL_SCANCODE_1 && code <= SDL_SCANCODE_9) return static_cast<Key>('1' + (code - SDL_SCANCODE_1));
    return code == SDL_SCANCODE_0 ? Key('0') : Key::Unknown; // all other keys lie alike everywhere
}

KeyEvent KeyEventOf(const SDL_KeyboardEvent& key) {
    return {.key = KeyOf(key.keysym.sym),
            .position = KeyAt(key.keysym.scancode),
            .isDown = key.state == SDL_PRESSED,
            .isRepeat = key.repeat != 0,
            .shift = (key.keysym.mod & KMOD_SHIFT) != 0,
            .control = (key.keysym.mod & KMOD_CTRL) != 0};
}

} // namespace

// Goes from the place on a QWERTY keyboard to what the current layout has there: `Key('W')` gives
// "Z" on a French AZERTY keyboard. `position` must be a letter from A to Z, because the scancode
// is computed as a distance from A.
std::string LetterAt(Key position) {
    const auto letter = static_cast<char>(position);
    const std::string name = SDL_GetKeyName(SDL_GetKeyFromScancode(SDL_Scancode(SDL_SCANCODE_A + (letter - 'A'))));
    return name.empty() ? std::string(1, letter) : name; // there is no keyboard without a window
}

std::vector<SdlInput::Touch>::iterator SdlInput::Find(std::int64_t finger) {
    return std::ranges::find(touches, finger, &Touch::finger);
}

void SdlInput::Press(std::int64_t finger, glm::vec2 position, double time, std::vector<InputEvent>& events) {
    // A second press without a lift is ignored, so each pointer gets one `Down` before its `Up` or
    // `Cancel`.
    if (Find(finger) != touches.end()) return;
    // Fingers take the lowest free number from 1: with 1 and 3 down, the next is 2. The mouse
    // keeps 0, which no finger can take.
    int pointer = finger == mouseFinger ? 0 : 1;
    while (std::ranges::find(touches, pointer, &Touch::pointer) != touches.end()) ++pointer;
    touches.push_back({finger, pointer, position});
    events.push_back(PointerEvent{pointer, PointerEvent::Phase::Down, position, time});
}

void SdlInput::Drag(std::int64_t finger, glm::vec2 position, double time, std::vector<InputEvent>& events) {
    auto touch = Find(finger);
    if (touch == touches.end()) return;
    // Remembered for `CancelAll`, which has no position of its own to report.
    touch->position = position;
    events.push_back(PointerEvent{touch->pointer, PointerEvent::Phase::Move, position, time});
}

void SdlInput::Lift(std::int64_t finger, glm::vec2 position, double time, std::vector<InputEvent>& events) {
    auto touch = Find(finger);
    if (touch == touches.end()) return;
    // The event comes first, because erasing invalidates `touch`.
    events.push_back(PointerEvent{touch->pointer, PointerEvent::Phase::Up, position, time});
    touches.erase(touch);
}

void SdlInput::CancelAll(double time, std::vector<InputEvent>& events) {
    for (const Touch& touch : touches) {
        events.push_back(PointerEvent{touch.pointer, PointerEvent::Phase::Cancel, touch.position, time});
    }
    // A lift that arrives after this finds no touch, so no `Up` follows a `Cancel`.
    touches.clear();
}

void SdlInput::Pause(double time, std::vector<InputEvent>& events) {
    // Minimizing and going to the background both lead here, and may do so for the same pause. The
    // touches are cancelled before `Paused` is told.
    if (isPaused) return;
    isPaused = true;
    CancelAll(time, events);
    events.push_back(AppEvent{AppEvent::Kind::Paused});
}

void SdlInput::Resume(std::vector<InputEvent>& events) {
    // A window also counts as restored when it was only made smaller.
    if (!isPaused) return;
    isPaused = false;
    events.push_back(AppEvent{AppEvent::Kind::Resumed});
}

void SdlInput::Compose(std::string word, std::vector<InputEvent>& events) {
    // Must be read before the word is moved away. An empty word ends the composing, and is still
    // passed on so that the unfinished word can disappear.
    isComposing = !word.empty();
    events.push_back(CompositionEvent{std::move(word)});
}

void SdlInput::Finish(std::vector<InputEvent>& events) {
    // Appends the held keys in the order they were pressed and leaves the list empty for the next
    // word.
    std::ranges::move(std::exchange(keysBehindWord, {}), std::back_inserter(events));
}

void SdlInput::Translate(const SDL_Event& event, const Viewport& viewport, std::vector<InputEvent>& events) {
    // SDL counts milliseconds: 2500 becomes 2.5.
    double time = event.common.timestamp / 1000.0;
    auto pixel = [&](auto x, auto y) { return viewport.ToUnits({static_cast<float>(x), static_cast<float>(y)}); };
    auto finger = [&] {
        // SDL gives finger positions as fractions of the window, so 0.5 in a width of 1280 is
        // pixel 640. Mouse positions need no such step.
        return pixel(event.tfinger.x * static_cast<float>(viewport.size.width),
                     event.tfinger.y * static_cast<float>(viewport.size.height));
    };
    auto tell = [&](AppEvent::Kind kind) { events.push_back(AppEvent{kind}); };

    switch (event.type) {
    case SDL_MOUSEBUTTONDOWN:
        // The right button is told as a key, without a position, and never enters the list of
        // touches.
        if (event.button.button == SDL_BUTTON_RIGHT) events.push_back(KeyEvent{.key = Key::MouseRight});
        if (event.button.button != SDL_BUTTON_LEFT) return;
        return Press(mouseFinger, pixel(event.button.x, event.button.y), time, events);
    case SDL_MOUSEBUTTONUP:
        if (event.button.button == SDL_BUTTON_RIGHT)
            events.push_back(KeyEvent{.key = Key::MouseRight, .isDown = false});
        if (event.button.button != SDL_BUTTON_LEFT) return;
        return Lift(mouseFinger, pixel(event.button.x, event.button.y), time, events);
    case SDL_MOUSEMOTION:
        // Kept because the wheel event below reports the last known place of the mouse.
        mouse = pixel(event.motion.x, event.motion.y);
        events.push_back(CursorEvent{mouse});
        // Yields a `Move` only while the left button is down.
        return Drag(mouseFinger, mouse, time, events);
    case SDL_MOUSEWHEEL: events.push_back(WheelEvent{mouse, {event.wheel.preciseX, event.wheel.preciseY}}); return;
    case SDL_FINGERDOWN: return Press(event.tfinger.fingerId, finger(), time, events);
    case SDL_FINGERMOTION: return Drag(event.tfinger.fingerId, finger(), time, events);
    case SDL_FINGERUP: return Lift(event.tfinger.fingerId, finger(), time, events);
    case SDL_KEYDOWN:
    // An Enter pressed while a word is being composed thus reaches the game after the `TextEvent`,
    // not before it.
    case SDL_KEYUP: (isComposing ? keysBehindWord : events).push_back(KeyEventOf(event.key)); return;
    case SDL_TEXTINPUT:
        isComposing = false;
        events.push_back(TextEvent{event.text.text});
        return Finish(events);
    case SDL_TEXTEDITING: return Compose(event.edit.text, events);
    case SDL_TEXTEDITING_EXT:
        Compose(event.editExt.text, events);
        // SDL allocates the text of this event and leaves freeing it to the receiver. `Compose`
        // has taken its own copy by then.
        SDL_free(event.editExt.text);
        return;
    case SDL_QUIT: return tell(AppEvent::Kind::Quit);
    case SDL_APP_WILLENTERBACKGROUND: return Pause(time, events);
    case SDL_APP_DIDENTERFOREGROUND: return Resume(events);
    default: break;
    }
    if (event.type != SDL_WINDOWEVENT) return;
    switch (event.window.event) {
    case SDL_WINDOWEVENT_MINIMIZED: return Pause(time, events);
    case SDL_WINDOWEVENT_RESTORED: return Resume(events);
    case SDL_WINDOWEVENT_FOCUS_GAINED: return tell(AppEvent::Kind::FocusGained);
    // The release may go to another window, so waiting for it could leave a touch down forever.
    // Losing focus alone is not a pause.
    case SDL_WINDOWEVENT_FOCUS_LOST: CancelAll(time, events); return tell(AppEvent::Kind::FocusLost);
    default: return;
    }
}

} // namespace engine
