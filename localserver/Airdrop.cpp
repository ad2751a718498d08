#include "game/meta/events/airdrop/ApiAirdrop.h"
#include "localserver/Routes.h"

using namespace game;

namespace localserver {
namespace {

/// There is no airdrop on this machine: an event that lies in the past.
Answer GetConfig(Call& call) {
    return Data(ModelApiAirdropConfig());
}

constexpr Route routes[]{
    {"GET", "v1/airdrop-event/config", GetConfig},
};

} // namespace

Family AirdropFamily() {
    return {.routes = routes};
}

} // namespace localserver
