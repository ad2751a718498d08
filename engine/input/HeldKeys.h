#pragma once
#include "engine/input/InputEvent.h"

#include <algorithm>
#include <vector>

namespace engine {

/// The keys and mouse buttons that are down. Keys count by their position, so WASD lies alike on every keyboard.
class HeldKeys {
public:
    /// A key that went down and up between two frames counts as held for one frame.
    bool IsHeld(Key key) const { return std::ranges::count(down, key) + std::ranges::count(pressedInFrame, key) > 0; }
    /// Counts the calls of `LetGo`, which tells an interruption from a release by the player.
    int Interruptions() const { return interruptions; }

    void BeginFrame() { pressedInFrame.clear(); }
    void Press(Key key) {
        if (std::ranges::count(down, key) > 0) return;
        down.push_back(key);
        pressedInFrame.push_back(key);
    }
    void Release(Key key) { std::erase(down, key); }
    /// Forgets all keys, for when their releases won't be heard.
    void LetGo() {
        down.clear();
        pressedInFrame.clear();
        ++interruptions;
    }

private:
    std::vector<Key> down, pressedInFrame;
    int interruptions = 0;
};

} // namespace engine
