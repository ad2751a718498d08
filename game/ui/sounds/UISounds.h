#pragma once

namespace game {

// What screens want to be heard. Found in the scenes: the managers of sounds and music are components that answer it.

struct IUISounds {
    virtual ~IUISounds() = default;
    /// At the player's own volume, or not at all. Duration and delay are seconds.
    virtual void PlayUISfx(int sfxID, float pitch, float volume, float duration, float delay) = 0;
};

struct IUIMusic {
    virtual ~IUIMusic() = default;
    virtual void PlayBGMusic(int configID) = 0;
};

/// The window at the end of a battle, which has a music for each outcome.
struct IGameResultWindow {
    virtual ~IGameResultWindow() = default;
    virtual bool DidGameWin() const = 0;
};

} // namespace game
