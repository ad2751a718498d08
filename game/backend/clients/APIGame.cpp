#include "game/backend/clients/APIGame.h"

#include "game/backend/core/APIManager.h"
#include "game/core/OfLogin.h"

namespace game {

static const engine::PerApp<OfLogin<std::string>> raceEvent;
static const engine::PerApp<OfLogin<std::string>> survivalEvent;

std::string& APIGame::RaceEvent() {
    return **raceEvent;
}

std::string& APIGame::SurvivalEvent() {
    return **survivalEvent;
}

engine::Task<bool> APIGame::CheckHealthy() const {
    const ConfigAPI& config = APIManager::Config();
    return RequestRaw<bool>({.path = config.game.GetCheckHealthyUrl(config.Environment),
                             .selectToken = "status",
                             .headers = AuthorizationHeader()});
}

} // namespace game
