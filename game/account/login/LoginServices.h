#pragma once
#include "engine/core/Task.h"
#include "game/core/Hook.h"

namespace game {

/// What the login needs of the arena, the music and the tutorials. They fill it when the game starts.
struct LoginServices {
    Hook<engine::Task<>()> preloadArena{"loginServices->preloadArena"};
    Hook<void()> stopMusic{"loginServices->stopMusic", [] {}};

    Hook<bool()> hasOpenTutorial{"loginServices->hasOpenTutorial",
                                 [] { return false; }}; // until the player knows the basics
    Hook<void()> playTutorial{"loginServices->playTutorial", [] {}};
    Hook<void()> skipTutorials{"loginServices->skipTutorials", [] {}};
};

inline const Hooks<LoginServices> loginServices;

} // namespace game
