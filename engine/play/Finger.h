#pragma once
#include <glm/vec2.hpp>

namespace engine {

class Joystick;

/// One more finger on the screen, which works sticks. It lets no time pass, so several can move in one frame.
class Finger {
public:
    Finger();

    /// Right and up, 1 is fully. A finger that isn't down yet first comes down in the stick's middle.
    void Deflect(const Joystick& stick, glm::vec2 deflection);
    void PutDown(glm::vec2 where);
    void Lift();
    bool IsDown() const { return isDown; }

private:
    int pointer;
    bool isDown = false;
    glm::vec2 place{};
};

} // namespace engine
