#pragma once
#include <functional>
#include <string_view>

namespace engine {
class Play;
}

namespace game {

/// Gives a screen the time to change and the player to see it, and waits as long as the game hears nobody.
void Glance(engine::Play& play);

/// Leaves whatever the player is in as a player would, until the lobby hears the player. Fails where there is no way
/// out. Who was logged out, or has to be, signs in again: `fillIn` types a member's account into the form, and without
/// it a guest logs in.
void ComeHome(engine::Play& play, const std::function<void()>& fillIn = {});
/// The next step of that, from anywhere but the lobby. Says what it was.
std::string_view StepHome(engine::Play& play, const std::function<void()>& fillIn = {});

} // namespace game
