#pragma once
#include "engine/core/Component.h"
#include "engine/core/Task.h"
#include "engine/screens/BackKey.h"

namespace engine {

class Dial;

/// What the stand-in for an ad looks like: it covers the game, takes all input and says what it is.
class LocalAdScreen final : public Component, public IBackTaker {
public:
    /// Shows one for this many seconds of real time. False when the player has closed it before.
    static Task<bool> Show(double seconds);

    bool TakeBack() override { return wasClosed = true; }

private:
    Dial& Build();

    bool wasClosed = false;
};

} // namespace engine
