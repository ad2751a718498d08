#include "localserver/ServerSteps.h"

#include "engine/core/Random.h"
#include "engine/play/PlaySteps.h"
#include "game/backend/core/APIManager.h"
#include "game/session/APIData.h"
#include "game/session/MyInfoViewModel.h"
#include "localserver/Belongings.h"
#include "localserver/LocalServer.h"
#include "localserver/World.h"

using namespace engine;

namespace localserver {
namespace {

void GiveStep(Play& play, StepArguments& arguments, LocalServer& server) {
    const Thing thing{.id = arguments.Integer(), .amount = arguments.Integer()};
    ChangePlayer(play, server, [&](World& world, Account& account) { Give(world, account, thing); });
}

void SeedStep(Play&, StepArguments& arguments, LocalServer& server) {
    server.Between([seed = arguments.Integer()](World&) { Random::Seed(seed); });
}

void OfflineStep(Play&, StepArguments&, LocalServer& server) {
    server.Disturb("", {.isUnreachable = true});
}

void OnlineStep(Play&, StepArguments&, LocalServer& server) {
    server.Recover();
}

} // namespace

void ChangePlayer(Play& play, LocalServer& server, const std::function<void(World&, Account&)>& change) {
    auto profile = game::APIManager::Data().VmMyInfo;
    if (!profile->MyInfo()) throw PlayFailure("nobody is logged in");
    const int id = profile->MyInfo()->id;
    server.Between([&](World& world) { change(world, world.Edit<Account>(id)); });
    auto fetching = profile->FetchMyInfo();
    play.WaitUntil([&] { return !fetching.IsRunning(); });
}

void AddServerSteps(PlaySteps& steps, LocalServer& server) {
    auto add = [&](const std::string& name, void (*step)(Play&, StepArguments&, LocalServer&)) {
        steps.Add(name, [step, &server](Play& play, StepArguments& arguments) { step(play, arguments, server); });
    };
    add("give", GiveStep);
    add("seed", SeedStep);
    add("offline", OfflineStep);
    add("online", OnlineStep);
}

} // namespace localserver
