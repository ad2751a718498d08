#pragma once

namespace engine {

class SceneObject;

/// Something on a screen that the back key may close.
struct IBackTaker {
    virtual ~IBackTaker() = default;
    /// Says whether it did something; else the next one below is asked.
    virtual bool TakeBack() = 0;
    /// The frontmost of the things that it holds, whose screen decides when it is asked; none means its own object.
    virtual SceneObject* Frontmost() { return nullptr; }
};

/// Asks the active takers in turn, the topmost screen first and on one screen the youngest first.
class BackKey {
public:
    /// As if the key had been pressed; false when nobody wanted it.
    static bool Press();
    /// From now on the key is heard. Takers call it when they are created.
    static void Listen();
};

} // namespace engine
