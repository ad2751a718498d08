#pragma once

namespace engine {
class PlaySteps;
}

namespace game {

/// The script steps around a run: `hero`, `unlock`, `start`, `autoplay` and `career`. The local server arranges its
/// side first.
void AddRunSteps(engine::PlaySteps& steps);

} // namespace game
