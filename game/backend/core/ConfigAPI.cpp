#include "game/backend/core/ConfigAPI.h"

#include "engine/data/TextFormat.h"
#include "engine/security/Encoding.h"
#include "engine/security/Hash.h"

namespace game {
namespace {

using Env = VersionEnvironment::Env;

constexpr std::string_view registerLink = "identifier/signup?redirect_uri={0}&client_id={1}";
constexpr std::string_view forgotPassLink = "identifier/forgot-password?redirect_uri={0}&client_id={1}";

std::string AccountLink(const ConfigAPIKovexID& config, std::string_view page) {
    return config.webUrl + engine::FormatText(page, config.redirect_uri, config.clientIdEmailPassword);
}

} // namespace

const std::string& ConfigAPIKovexHub::GetFinalUrl(Env environment) const {
    return environment == Env::Dev ? baseUrlDev : baseUrl;
}

const std::string& ConfigAPIGame::GetFinalUrl(Env currentEnvironment) const {
    if (currentEnvironment == Env::Production) return baseUrl;
    return currentEnvironment == Env::AlphaTest ? baseUrlAlpha : baseUrlDev;
}

const std::string& ConfigAPIGame::GetCheckHealthyUrl(Env currentEnvironment) const {
    if (currentEnvironment == Env::Production) return checkHealthyProd;
    return currentEnvironment == Env::AlphaTest ? checkHealthyAlphaTest : checkHealthyDev;
}

const std::string& ConfigAPITracking::GetFinalUrl(Env environment) const {
    return environment == Env::Production ? baseUrl : baseUrlDev;
}

const std::string& ConfigAPITracking::Key() {
    BuildCipher();
    return _key;
}

const std::string& ConfigAPITracking::Iv() {
    BuildCipher();
    return _iv;
}

void ConfigAPITracking::BuildCipher() {
    if (!_key.empty()) return;
    std::string digits = engine::ToHex(engine::Md5(checksumKey));
    _key = digits.substr(0, 16);
    _iv = digits.substr(16);
}

const std::string& ConfigMatchMaking::GetFinalUrl(Env currentEnvironment) const {
    bool isLive = currentEnvironment == Env::AlphaTest || currentEnvironment == Env::Production;
    return isLive ? baseUrl : baseUrlDev;
}

const std::string& ConfigMatchMaking::GetFinalSocketUrl(Env currentEnvironment) const {
    bool isLive = currentEnvironment == Env::AlphaTest || currentEnvironment == Env::Production;
    return isLive ? baseSocketUrl : baseSocketUrlDev;
}

std::string ConfigAPI::GenerateRegisterLink() const {
    return AccountLink(kovexID, registerLink);
}

std::string ConfigAPI::GeneratepForgotPassLink() const {
    return AccountLink(kovexID, forgotPassLink);
}

void ConfigAPI::UseServer(const std::string& url) {
    game.baseUrl = game.baseUrlAlpha = game.baseUrlDev = url;
    game.checkHealthyProd = game.checkHealthyAlphaTest = game.checkHealthyDev = url;
    kovexID.baseUrl = url + "api/auth/";
    kovexID.webUrl = url;
    kovexHub.baseUrl = kovexHub.baseUrlDev = url + "hub/";
    tracking.baseUrl = tracking.baseUrlDev = url + "tracking/";
    matchMaking.baseUrl = matchMaking.baseUrlDev = url;
    earnAlliance.baseUrl = url + "v2/";
    banAppealUrl = url + "ban-appeal";
    updateUrl = url + "update";
}

} // namespace game
