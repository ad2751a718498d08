#pragma once
#include "engine/data/Reflect.h"

#include <cstdint>
#include <optional>
#include <string>

namespace game {

struct RemoteConfigEnvironmentVersionData;
struct RemoteConfigFeatureByEnvModel;
struct RemoteConfigFeatureModel;
struct RemoteConfigVersionModel;

/// The installation of the backend that the game talks to. `ConfigAPI` knows which one it is.
struct VersionEnvironment {
    enum class Env : std::int32_t { Dev, AlphaTest, Production };

    // What the operators set for it; may be absent.
    static const std::optional<RemoteConfigEnvironmentVersionData>&
    GetEnvironmentVersion(const RemoteConfigVersionModel& model);
    static const std::optional<RemoteConfigFeatureByEnvModel>&
    GetEnvFeatureConfig(const RemoteConfigFeatureModel& model);
};
REFLECT_ENUM(VersionEnvironment::Env, Dev, AlphaTest, Production)

/// The maker's account service.
struct ConfigAPIKovexID {
    std::string baseUrl;
    std::string webUrl; // of the pages where accounts are made and passwords renewed
    std::string clientIdEmailPassword;
    std::string clientIdSocial;
    std::string scope = "openid email offline_access profile";
    std::string redirect_uri = "nimbara://kovexid-sso-callback";
    REFLECT(ConfigAPIKovexID, baseUrl, webUrl, clientIdEmailPassword, clientIdSocial, scope, redirect_uri)
};

struct ConfigAPIKovexHub {
    std::string baseUrl;
    std::string baseUrlDev;
    REFLECT(ConfigAPIKovexHub, baseUrl, baseUrlDev)

    const std::string& GetFinalUrl(VersionEnvironment::Env environment) const;
};

struct ConfigAPIGame {
    std::string baseUrl;
    std::string baseUrlAlpha;
    std::string baseUrlDev;
    std::string authorizationHeader = "authorization"; // carries the player's access token
    std::string checkHealthyDev;
    std::string checkHealthyAlphaTest;
    std::string checkHealthyProd;
    std::string endGameSalt;   // the server knows it too: it ends every signed report of a run
    std::string developerCode; // opens the developers' requests
    REFLECT(ConfigAPIGame, baseUrl, baseUrlAlpha, baseUrlDev, authorizationHeader, checkHealthyDev,
            checkHealthyAlphaTest, checkHealthyProd, endGameSalt, developerCode)

    const std::string& GetFinalUrl(VersionEnvironment::Env currentEnvironment) const;
    const std::string& GetCheckHealthyUrl(VersionEnvironment::Env currentEnvironment) const;
};

/// The upload of analytics events.
struct ConfigAPITracking {
    bool isShowLog = false;
    std::string baseUrl;
    std::string baseUrlDev;
    std::int32_t appId = 5;
    std::int32_t numOfEventsPerRequest = 50;
    std::string checksumKey;
    REFLECT(ConfigAPITracking, isShowLog, baseUrl, baseUrlDev, appId, numOfEventsPerRequest, checksumKey)

    const std::string& GetFinalUrl(VersionEnvironment::Env environment) const;

    // Of the cipher that signs uploads, 16 bytes each; made from `checksumKey` at the first call.
    const std::string& Key();
    const std::string& Iv();

private:
    void BuildCipher();

    std::string _key;
    std::string _iv;
};

struct ConfigMatchMaking {
    std::string baseUrl;
    std::string baseUrlDev;
    std::string baseSocketUrl;
    std::string baseSocketUrlDev;
    REFLECT(ConfigMatchMaking, baseUrl, baseUrlDev, baseSocketUrl, baseSocketUrlDev)

    const std::string& GetFinalUrl(VersionEnvironment::Env currentEnvironment) const;
    const std::string& GetFinalSocketUrl(VersionEnvironment::Env currentEnvironment) const;
};

/// The outside service that is told of a few milestones of the player. It gives out all of these values.
struct ConfigAPIEarnAlliance {
    std::string baseUrl;
    std::string clientId;
    std::string secretId; // signs every request and is never sent
    std::string gameId;
    REFLECT(ConfigAPIEarnAlliance, baseUrl, clientId, secretId, gameId)
};

/// Where each backend service is and how it is spoken to. The values are in `assets/content/APIManager.json`.
struct ConfigAPI {
    bool isActiveLog = true;     // whether the console shows anything
    bool ignoreMaintain = false; // the lobby opens during maintenance
    bool forceDev = true;        // the environment is `Dev` and no update is asked for
    VersionEnvironment::Env Environment = VersionEnvironment::Env::Dev; // chosen when the game starts
    std::string banAppealUrl;
    std::string updateUrl; // where the newest version is to be had
    ConfigAPIKovexID kovexID;
    ConfigAPIKovexHub kovexHub;
    ConfigAPIGame game;
    ConfigAPITracking tracking;
    ConfigMatchMaking matchMaking;
    ConfigAPIEarnAlliance earnAlliance;
    REFLECT(ConfigAPI, isActiveLog, ignoreMaintain, forceDev, Environment, banAppealUrl, updateUrl, kovexID, kovexHub,
            game, tracking, matchMaking, earnAlliance)

    std::string GenerateRegisterLink() const;
    std::string GeneratepForgotPassLink() const;

    /// Finds every service in every environment on this one server ("http://127.0.0.1:8080/").
    void UseServer(const std::string& url);
};

} // namespace game
