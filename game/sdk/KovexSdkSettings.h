#pragma once
#include "engine/data/Reflect.h"
#include "game/core/SingletonScriptableObject.h"

#include <cstdint>
#include <string>

namespace game {

/// Where the maker's services are. Every address ends in "/".
struct KovexEndPoints {
    std::string authEndPoint;
    std::string mpcEndPoint; // profiles
    std::string referralEndPoint;
    std::string quorrentTechEndPoint; // the share platform
    REFLECT(KovexEndPoints, authEndPoint, mpcEndPoint, referralEndPoint, quorrentTechEndPoint)
};

/// How the game reaches the maker's own services and the wallet app. The values are in
/// `assets/content/KovexSdkSettings.json`.
class KovexSdkSettings : public SingletonScriptableObject<KovexSdkSettings> {
public:
    enum class Environment : std::int32_t { Develop, Product };
    enum class CallKovexAppType : std::int32_t { UseUniversalLink, SendNotification };

    Environment environment = Environment::Develop;
    bool autoInit = true; // before the first scene
    std::string client_id_dev;
    std::string client_id_prod;
    std::string appSchema; // of links that open the game, with or without "://"
    CallKovexAppType callKovexAppType = CallKovexAppType::SendNotification;
    bool autoLoginCachedAfterSdkInit = true;
    std::string scope = "openid email offline_access profile";
    std::string referralLink_dev;
    std::string referralLink_prod;
    bool autoReferal = true; // who was brought by nobody gets a fixed referrer
    KovexEndPoints endPoints_dev;
    KovexEndPoints endPoints_prod;
    std::string KovexAppSchema = "kovexapp://";
    std::string KovexAppUniversalLink;
    std::string kovexAppPackage; // the wallet app's name on this system
    std::string twitterUserPage;
    // The browser comes back from a sign-in to the first of these ports that is free on this machine. Without one, it
    // opens a link of the game's own scheme.
    std::int32_t firstSignInPort = 0;
    std::int32_t lastSignInPort = 0;
    // Where the game's collection lives: on the test network, and in production on the main one.
    std::int32_t KOVEX_CHAIN_ID_TESTNET = 0, KOVEX_CHAIN_ID_MAINNET = 0;
    std::string NFT_CONTRACT_ADDRESS_TESTNET, NFT_CONTRACT_ADDRESS_MAINNET;
    REFLECT(KovexSdkSettings, environment, autoInit, client_id_dev, client_id_prod, appSchema, callKovexAppType,
            autoLoginCachedAfterSdkInit, scope, referralLink_dev, referralLink_prod, autoReferal, endPoints_dev,
            endPoints_prod, KovexAppSchema, KovexAppUniversalLink, kovexAppPackage, twitterUserPage, firstSignInPort,
            lastSignInPort, KOVEX_CHAIN_ID_TESTNET, KOVEX_CHAIN_ID_MAINNET, NFT_CONTRACT_ADDRESS_TESTNET,
            NFT_CONTRACT_ADDRESS_MAINNET)

    /// Fails when they are missing.
    static KovexSdkSettings& Instance();

    // Of the current environment; also to be set.
    std::string& ClientID() { return IsProduct() ? client_id_prod : client_id_dev; }
    const std::string& ClientID() const { return IsProduct() ? client_id_prod : client_id_dev; }
    std::string& referralLink() { return IsProduct() ? referralLink_prod : referralLink_dev; }
    const std::string& referralLink() const { return IsProduct() ? referralLink_prod : referralLink_dev; }
    const KovexEndPoints& EndPoints() const { return IsProduct() ? endPoints_prod : endPoints_dev; }
    std::string AppSchema() const;
    /// Where the next sign-in ends. Ask once for each.
    std::string redirect_uri() const;

    /// Finds every service in every environment on this one server ("http://127.0.0.1:8080/").
    void UseServer(const std::string& url);

private:
    bool IsProduct() const { return environment == Environment::Product; }
};
REFLECT_ENUM(KovexSdkSettings::Environment, Develop, Product)
REFLECT_ENUM(KovexSdkSettings::CallKovexAppType, UseUniversalLink, SendNotification)

} // namespace game
