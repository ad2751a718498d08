#include "game/sdk/KovexSdkSettings.h"

#include "engine/net/HttpServer.h"

#include <stdexcept>

namespace game {

KovexSdkSettings& KovexSdkSettings::Instance() {
    KovexSdkSettings* settings = GetInstance();
    if (!settings) throw std::runtime_error("The settings ScriptableObjects/KovexSdkSettings are missing");
    return *settings;
}

std::string KovexSdkSettings::AppSchema() const {
    return appSchema.empty() || appSchema.ends_with("://") ? appSchema : appSchema + "://";
}

std::string KovexSdkSettings::redirect_uri() const {
    int port = firstSignInPort > 0 ? engine::HttpServer::FindFreePort(firstSignInPort, lastSignInPort) : 0;
    return (port ? fmt::format("http://localhost:{}/", port) : AppSchema()) + "kovexid-sso-callback";
}

void KovexSdkSettings::UseServer(const std::string& url) {
    endPoints_dev = endPoints_prod = {.authEndPoint = url + "api/auth/",
                                      .mpcEndPoint = url + "mpc/",
                                      .referralEndPoint = url + "referral/",
                                      .quorrentTechEndPoint = url + "quorrent/"};
    referralLink_dev = referralLink_prod = url + "referral";
    KovexAppUniversalLink = url + "wallet/";
}

} // namespace game
