#include "game/meta/events/airdrop/ApiAirdrop.h"
#include "localserver/Routes.h"

using namespace game;

namespace localserver {
namespace {

/// There is no airdrop on this machine: an event that lies in the past.
Answer GetAirdropConfig(Call& call) {
    return Data(ModelApiAirdropConfig());
}

constexpr Route airdropRoutes[]{
    {"GET", "v1/airdrop-event/config", GetAirdropConfig},
};

} // namespace

Family AirdropFamily() {
    return {.routes = airdropRoutes};
}

} // namespace localserver
