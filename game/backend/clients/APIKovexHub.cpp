#include "game/backend/clients/APIKovexHub.h"

#include "game/backend/core/APIManager.h"

namespace game {

std::string APIKovexHub::BaseUrl() const {
    const ConfigAPI& config = APIManager::Config();
    return config.kovexHub.GetFinalUrl(config.Environment);
}

} // namespace game
