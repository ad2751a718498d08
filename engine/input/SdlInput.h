#pragma once
#include "engine/draw/Viewport.h"
#include "engine/input/InputEvent.h"

#include <cstdint>
#include <vector>

union SDL_Event;

namespace engine {

/// What the player's keyboard shows on the letter key that lies there on a QWERTY one.
std::string LetterAt(Key position);

/// Turns what SDL reports about a window into the game's own events.
class SdlInput {
public:
    void Translate(const SDL_Event& event, const Viewport& viewport, std::vector<InputEvent>& events);
    /// To be called when nothing more has happened for now.
    void Finish(std::vector<InputEvent>& events);

private:
    /// Something that touches the screen right now.
    struct Touch {
        std::int64_t finger = 0; // SDL's number; the mouse has its own
        int pointer = 0;
        glm::vec2 position{};
    };
    void Press(std::int64_t finger, glm::vec2 position, double time, std::vector<InputEvent>& events);
    void Drag(std::int64_t finger, glm::vec2 position, double time, std::vector<InputEvent>& events);
    void Lift(std::int64_t finger, glm::vec2 position, double time, std::vector<InputEvent>& events);
    void CancelAll(double time, std::vector<InputEvent>& events);
    void Pause(double time, std::vector<InputEvent>& events);
    void Resume(std::vector<InputEvent>& events);
    std::vector<Touch>::iterator Find(std::int64_t finger);
    void Compose(std::string word, std::vector<InputEvent>& events);

    std::vector<Touch> touches;
    glm::vec2 mouse{};
    bool isPaused = false;
    bool isComposing = false;
    /// An input method ends its word because of a key, such as Enter, but SDL reports the key first. It waits here.
    std::vector<InputEvent> keysBehindWord;
};

} // namespace engine
