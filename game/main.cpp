#include "engine/core/App.h"
#include "engine/play/PlaySteps.h"
#include "engine/play/Program.h"
#include "game/flow/CheckContent.h"
#include "game/flow/MatchServer.h"
#include "game/flow/StartGame.h"
#include "localserver/LocalServer.h"
#include "localserver/Rooms.h"
#include "localserver/ServerSteps.h"

using namespace engine;

namespace {

PerApp<std::unique_ptr<localserver::LocalServer>> localServer;

std::shared_ptr<localserver::Rooms> MakeRooms(const App& app) {
    if (app.HasVirtualTime()) return std::make_shared<localserver::MemoryRooms>();
    return std::make_shared<localserver::ProcessRooms>(app.Profile());
}

void StartWithServer(const ProgramOptions& options) {
    if (!options.server.empty()) return game::StartGame(options.server, {.isForeignServer = true});
    App& app = App::Current();
    *localServer = std::make_unique<localserver::LocalServer>(
        localserver::LocalServer::Options{.folder = options.profile,
                                          .stallInGameTime = app.HasVirtualTime(),
                                          .clock = &app.GetClock(),
                                          .rooms = MakeRooms(app)});
    localserver::AddServerSteps(*playSteps, **localServer);
    game::StartGame((*localServer)->Url(), {.notice = (*localServer)->Notice()});
}

} // namespace

int main(int argc, char** argv) {
    return RunProgram({.name = "nimbara",
                       .title = "Nimbara",
                       .icon = "Atlas/normal_hero_101001",
                       .start = StartWithServer,
                       .tools = {{"--check-content", "load all content and name what is broken", game::CheckContent},
                                 {"--match-server", "run one arena match; see docs/arena.md", game::RunMatchServer}}},
                      argc, argv);
}
