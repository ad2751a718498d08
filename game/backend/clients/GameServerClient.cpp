#include "game/backend/clients/GameServerClient.h"

#include "game/backend/core/APIManager.h"
#include "game/backend/core/LoginSavedData.h"

namespace game {

std::string GameServerClient::Authorization() const {
    return APIManager::Config().game.authorizationHeader + ":" + LoginSavedDataHerlper::GetSavedData().accessToken;
}

std::string GameServerClient::BaseUrl() const {
    const ConfigAPI& config = APIManager::Config();
    return config.game.GetFinalUrl(config.Environment);
}

} // namespace game
