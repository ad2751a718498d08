#pragma once

namespace game {

// For tools that keep data assets loaded between two tries of the game.

/// Forgets what the last try has left in a data asset, before the next one.
struct IResetOnStartPlay {
    virtual ~IResetOnStartPlay() = default;
    virtual void ResetOnStartPlay() = 0;
};

/// The same before the asset is written for an app that ships.
struct IResetOnBuild {
    virtual ~IResetOnBuild() = default;
    virtual void ResetOnBuild() = 0;
};

} // namespace game
