#pragma once
#include <functional>

namespace engine {
class Play;
class PlaySteps;
} // namespace engine

namespace localserver {

class LocalServer;
class World;
struct Account;

/// The steps of scripts and tests that change the server which runs inside the game; `docs/tests.md` lists them.
void AddServerSteps(engine::PlaySteps& steps, LocalServer& server);

/// Changes the account of the player who is logged in, and plays on until the game has fetched the profile again.
void ChangePlayer(engine::Play& play, LocalServer& server, const std::function<void(World&, Account&)>& change);

} // namespace localserver
