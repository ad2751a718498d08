#pragma once
#include <string>

namespace engine {
class PlaySteps;
}

namespace game {

/// The game's steps for scripts and tests; `docs/tests.md` lists them. Those that change the local game server are in
/// `localserver/ServerSteps.h`.
void AddGameSteps(engine::PlaySteps& steps, const std::string& serverUrl);

/// The lobby announces the airdrop once for each start of the game. This uses that time up.
void SkipAirdropNews();

/// Opens every feature to the player who is logged in, as far as this device knows.
void UnlockFeatures();

} // namespace game
