#include "game/meta/events/airdrop/ApiAirdrop.h"
#include "localserver/Routes.h"

using namespace game;

namespace localserver {
namespace {

/// There is no airdrop on this machine: an event that lies in the past.
Answer GetConfig(Call& call) {
    call.Player();
    return Data(ModelApiAirdropConfig());
}

constexpr Route routes[]{
    {"GET", "v1/airdrop-event/config", GetConfig},
};

} // namespace

std::span<const Route> AirdropRoutes() {
    return routes;
}

} // namespace localserver
