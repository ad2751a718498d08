#include "engine/core/App.h"
#include "engine/play/Program.h"
#include "game/flow/CheckContent.h"
#include "game/flow/StartGame.h"
#include "localserver/LocalServer.h"

using namespace engine;

namespace {

PerApp<std::unique_ptr<localserver::LocalServer>> localServer;

/// The game's own server, for who names no other.
std::string StartLocalServer(const ProgramOptions& options) {
    App& app = App::Current();
    *localServer = std::make_unique<localserver::LocalServer>(localserver::LocalServer::Options{
        .folder = options.profile, .stallInGameTime = app.HasVirtualTime(), .clock = &app.GetClock()});
    return (*localServer)->Url();
}

void Start(const ProgramOptions& options) {
    game::StartGame(options.server.empty() ? StartLocalServer(options) : options.server);
}

} // namespace

int main(int argc, char** argv) {
    return RunProgram({.name = "nimbara",
                       .title = "Nimbara",
                       .start = Start,
                       .tools = {{"--check-content", "load all content and name what is broken", game::CheckContent}}},
                      argc, argv);
}
