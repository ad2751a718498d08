#pragma once
#include <functional>

namespace engine {
class Play;
}

namespace game {

/// Leaves whatever the player is in as a player would, until the lobby hears the player. Fails where there is no way
/// out. Who was logged out, or has to be, signs in again: `fillIn` types a member's account into the form, and without
/// it a guest logs in.
void ComeHome(engine::Play& play, const std::function<void()>& fillIn = {});

} // namespace game
