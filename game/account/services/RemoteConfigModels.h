#pragma once
#include "engine/data/Reflect.h"
#include "game/backend/core/ConfigAPI.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace game {

/// What the operators change without a new version of the app. Each is a JSON text at the remote configuration service
/// under its name in snake case ("maintaining_mode"); the numbers are fixed.
enum class RemoteConfigType : std::int32_t {
    CoreFeatureStatus = 0,
    Environment = 1,
    GuildSeasonPoolReward = 2,
    InAppPurchaseProduct = 3,
    MaintainingMode = 5,
    Version = 6,
    GuildMaintainingMode = 7,
    KovexShopLink = 8,
    ArenaFeatureConfig = 9,
};
REFLECT_ENUM(RemoteConfigType, CoreFeatureStatus, Environment, GuildSeasonPoolReward, InAppPurchaseProduct,
             MaintainingMode, Version, GuildMaintainingMode, KovexShopLink, ArenaFeatureConfig)

// Their records, found by `RemoteConfigService::Get`. An absent part tells nothing: who asks leaves things as they are.
// Where there are parts for two platforms, this client goes by the first.

/// Which buttons the lobby shows.
struct RemoteConfigFeatureByEnvModel {
    bool guildStatus = false;
    bool referralStatus = false;
    bool guildSeasonStatus = false;
    bool monsterDefeatStatus = false;
    bool personalLeaderboardStatus = false;
    bool zumboRaceStatus = false;
    bool worldBossStatus = false;
    bool mysticalShop = false;
    bool lunarEventShop = false;
    bool lunarDailyCheckIn = false;
    bool reneverseAd = false;
    bool rental = false;
    bool showUserCodeRedeem = false;
    bool showUserKovexInfo = false;
    REFLECT(RemoteConfigFeatureByEnvModel, guildStatus, referralStatus, guildSeasonStatus, monsterDefeatStatus,
            personalLeaderboardStatus, zumboRaceStatus, worldBossStatus, mysticalShop, lunarEventShop,
            lunarDailyCheckIn, reneverseAd, rental, showUserCodeRedeem, showUserKovexInfo)
};

struct RemoteConfigFeatureModel {
    static constexpr auto type = RemoteConfigType::CoreFeatureStatus;

    std::optional<RemoteConfigFeatureByEnvModel> dev;
    std::optional<RemoteConfigFeatureByEnvModel> prod;
    REFLECT(RemoteConfigFeatureModel, dev, prod)
};

/// Which versions of the app talk to which installation of the backend.
struct RemoteConfigEnvironmentData {
    std::vector<std::string> production;
    std::vector<std::string> alpha_test;
    REFLECT(RemoteConfigEnvironmentData, (production, NullWhenEmpty), (alpha_test, NullWhenEmpty))
};

struct RemoteConfigEnvironmentModel {
    static constexpr auto type = RemoteConfigType::Environment;

    std::optional<RemoteConfigEnvironmentData> android;
    std::optional<RemoteConfigEnvironmentData> iOS;
    REFLECT(RemoteConfigEnvironmentModel, android, iOS)

    const std::optional<RemoteConfigEnvironmentData>& GetPlatform() const { return android; }
};

/// What a rank in the guild season wins.
struct RemoteConfigGuildRewardData {
    std::int32_t rankPos = 0;
    std::string rewardValue; // a whole number of US dollars, or any other text
    float nftValue = 0;      // summon turns
    REFLECT(RemoteConfigGuildRewardData, rankPos, (rewardValue, NullWhenEmpty), nftValue)
};

struct RemoteConfigGuildRewardModel {
    static constexpr auto type = RemoteConfigType::GuildSeasonPoolReward;

    std::vector<RemoteConfigGuildRewardData> special_page;
    std::vector<RemoteConfigGuildRewardData> normal_page;
    REFLECT(RemoteConfigGuildRewardModel, (special_page, NullWhenEmpty), (normal_page, NullWhenEmpty))
};

/// The store's ids of everything that is sold for money.
struct RemoteConfigIapData {
    std::vector<std::string> consumable;
    std::vector<std::string> subscriptions;
    std::vector<std::string> nonconsumable;
    REFLECT(RemoteConfigIapData, (consumable, NullWhenEmpty), (subscriptions, NullWhenEmpty),
            (nonconsumable, NullWhenEmpty))
};

struct RemoteConfigIapModel {
    static constexpr auto type = RemoteConfigType::InAppPurchaseProduct;

    std::optional<RemoteConfigIapData> android;
    std::optional<RemoteConfigIapData> ios;
    REFLECT(RemoteConfigIapModel, android, ios)

    const std::optional<RemoteConfigIapData>& GetPlatform() const { return android; }
};

/// Whether the game, or its guilds, are closed for a while.
struct RemoteConfigMaintenanceData {
    bool ios = false;
    bool android = false;
    std::string message;                 // what players are told
    std::vector<std::int32_t> whitelist; // user ids that may play all the same
    REFLECT(RemoteConfigMaintenanceData, ios, android, (message, NullWhenEmpty), (whitelist, NullWhenEmpty))

    bool GetIsOnMaintainMode() const { return android; }
    bool IsInWhiteList(std::int32_t userId) const;
};

struct RemoteConfigMaintenanceModel {
    static constexpr auto type = RemoteConfigType::MaintainingMode;

    RemoteConfigMaintenanceData production;
    RemoteConfigMaintenanceData dev;
    REFLECT(RemoteConfigMaintenanceModel, production, dev)

    const RemoteConfigMaintenanceData& GetMaintainMode(VersionEnvironment::Env environment) const;
};

struct RemoteConfigGuildMaintainingModel {
    static constexpr auto type = RemoteConfigType::GuildMaintainingMode;

    std::optional<RemoteConfigMaintenanceData> production;
    std::optional<RemoteConfigMaintenanceData> dev;
    REFLECT(RemoteConfigGuildMaintainingModel, production, dev)

    const std::optional<RemoteConfigMaintenanceData>& GetMaintainMode(VersionEnvironment::Env environment) const;
};

/// The newest version of the app.
struct RemoteConfigVersionData {
    std::string version; // "1.2.10"
    std::optional<bool> forceUpdate;
    REFLECT(RemoteConfigVersionData, (version, NullWhenEmpty), forceUpdate)
};

struct RemoteConfigEnvironmentVersionData {
    std::optional<RemoteConfigVersionData> android;
    std::optional<RemoteConfigVersionData> iOS;
    REFLECT(RemoteConfigEnvironmentVersionData, android, iOS)

    const std::optional<RemoteConfigVersionData>& GetPlatform() const { return android; }
};

struct RemoteConfigVersionModel {
    static constexpr auto type = RemoteConfigType::Version;

    std::optional<RemoteConfigEnvironmentVersionData> dev;
    std::optional<RemoteConfigEnvironmentVersionData> alpha_test;
    std::optional<RemoteConfigEnvironmentVersionData> production;
    REFLECT(RemoteConfigVersionModel, dev, alpha_test, production)
};

/// The maker's web shop.
struct RemoteConfigKovexShopLinkModel {
    static constexpr auto type = RemoteConfigType::KovexShopLink;

    std::string prod;
    std::string dev;
    bool useOldAction = false;
    bool activeDev = false;
    bool activeProd = false;
    REFLECT(RemoteConfigKovexShopLinkModel, (prod, NullWhenEmpty), (dev, NullWhenEmpty), useOldAction, activeDev,
            activeProd)

    const std::string& GetLink(VersionEnvironment::Env environment) const;
    bool GetActive(VersionEnvironment::Env environment) const;
};

/// Who may enter the arena.
struct RemoteArenaFeatureConfigData {
    bool active = false;
    bool isMaintaining = false;
    std::string maintainContent; // what players are told meanwhile
    bool ignoreWhitelist = false;
    std::string version;                // the oldest one that may
    std::vector<std::string> whitelist; // ids of maker accounts
    REFLECT(RemoteArenaFeatureConfigData, active, isMaintaining, (maintainContent, NullWhenEmpty), ignoreWhitelist,
            (version, NullWhenEmpty), (whitelist, NullWhenEmpty))
};

struct RemoteArenaFeatureConfig {
    static constexpr auto type = RemoteConfigType::ArenaFeatureConfig;

    std::optional<RemoteArenaFeatureConfigData> production;
    std::optional<RemoteArenaFeatureConfigData> development;
    REFLECT(RemoteArenaFeatureConfig, production, development)

    const std::optional<RemoteArenaFeatureConfigData>& GetConfig(VersionEnvironment::Env environment) const;
};

} // namespace game
