#include "game/backend/clients/APIKovexID.h"

#include "game/backend/core/APIManager.h"
#include "game/backend/models/AccountModels.h"

namespace game {

using engine::Task;

std::string APIKovexID::BaseUrl() const {
    return APIManager::Config().kovexID.baseUrl;
}

Task<std::shared_ptr<DataAccessTokenResponse>> APIKovexID::LoginWithEmailPassword(std::string email,
                                                                                  std::string password) const {
    const ConfigAPIKovexID& config = APIManager::Config().kovexID;
    return Request<std::shared_ptr<DataAccessTokenResponse>>(
        {.path = "login",
         .data = CreatePostBodyData({{"email", email},
                                     {"password", password},
                                     {"client_id", config.clientIdEmailPassword},
                                     {"scope", config.scope}})});
}

Task<std::string> APIKovexID::RequestOAuthUrl(LoginType type) const {
    const ConfigAPIKovexID& config = APIManager::Config().kovexID;
    // The service wants its own settings back unescaped.
    std::string path = fmt::format("request-oauth?type={}&client_id={}&redirect_uri={}&scope={}",
                                   engine::EnumName(type), config.clientIdSocial, config.redirect_uri, config.scope);
    return Request<std::string>({.path = path, .selectToken = "url"});
}

Task<std::shared_ptr<DataAccessTokenResponse>> APIKovexID::RequestAccessTokenOAuth(std::string code,
                                                                                   std::string state) const {
    const ConfigAPIKovexID& config = APIManager::Config().kovexID;
    return Request<std::shared_ptr<DataAccessTokenResponse>>(
        {.path = "token",
         .data = CreatePostBodyData({{"client_id", config.clientIdSocial},
                                     {"redirect_uri", config.redirect_uri},
                                     {"scope", config.scope},
                                     {"code", code},
                                     {"state", state}})});
}

} // namespace game
