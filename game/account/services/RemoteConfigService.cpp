#include "game/account/services/RemoteConfigService.h"

#include "engine/core/App.h"
#include "engine/core/Cancel.h"
#include "engine/data/Json.h"
#include "engine/services/Services.h"
#include "game/core/Logger.h"
#include "game/core/extensions/ExtensionString.h"

#include <map>
#include <stdexcept>

using namespace engine;

namespace game {
namespace {

struct Setting {
    RemoteConfigType type;
    const Type& (*model)();
    std::shared_ptr<void> (*makeModel)();

    std::string Key() const { return ExtensionString::PascalToSnake(EnumName(type)); }
};

template <class Model>
constexpr Setting SettingOf() {
    return {Model::type, &TypeOf<Model>, []() -> std::shared_ptr<void> { return std::make_shared<Model>(); }};
}

constexpr Setting settings[]{
    SettingOf<RemoteConfigFeatureModel>(),          SettingOf<RemoteConfigEnvironmentModel>(),
    SettingOf<RemoteConfigGuildRewardModel>(),      SettingOf<RemoteConfigIapModel>(),
    SettingOf<RemoteConfigMaintenanceModel>(),      SettingOf<RemoteConfigVersionModel>(),
    SettingOf<RemoteConfigGuildMaintainingModel>(), SettingOf<RemoteConfigKovexShopLinkModel>(),
    SettingOf<RemoteArenaFeatureConfig>(),
};

PerApp<std::map<RemoteConfigType, std::shared_ptr<void>>> models;

Task<> SetDefaults() {
    std::map<std::string, std::string> texts;
    for (const Setting& setting : settings) {
        std::shared_ptr<void> model = setting.makeModel();
        WriteJson(texts[setting.Key()], setting.model(), model.get());
        models->try_emplace(setting.type, model);
    }
    co_await services->remoteConfig.SetDefaults(texts);
}

constexpr double alwaysAnew = 0; // cache age in seconds

} // namespace

Task<bool> RemoteConfigService::Init() {
    try {
        co_await SetDefaults();
        co_await Fetch(alwaysAnew);
        Logger::Log("RemoteConfig is ready!");
        co_return true;
    } catch (const Cancelled&) {
        throw;
    } catch (const std::exception& error) {
        const bool isFetched = services->remoteConfig.LastFetchSucceeded();
        Logger::LogError(fmt::format(
            "{}: {}", isFetched ? "RemoteConfigService Init Error" : "Fetch was unsuccessful\nLastFetchStatus",
            error.what()));
        co_return false;
    }
}

Task<> RemoteConfigService::Fetch(std::optional<double> maxCacheAge) {
    co_await services->remoteConfig.Fetch(maxCacheAge);
    co_await services->remoteConfig.Activate();
    SyncAllModels();
}

void RemoteConfigService::SyncAllModels() {
    std::string unreadable;
    for (const Setting& setting : settings) {
        std::string text = services->remoteConfig.Text(setting.Key());
        if (text.empty()) continue;
        std::shared_ptr<void> model = setting.makeModel();
        try {
            ReadJson(text, setting.model(), model.get());
            (*models)[setting.type] = model;
        } catch (const JsonError& error) {
            unreadable += fmt::format("\n{}: {}", setting.Key(), error.what());
        }
    }
    if (!unreadable.empty()) throw std::runtime_error("The remote configuration can't be read:" + unreadable);
}

std::shared_ptr<const void> RemoteConfigService::Find(RemoteConfigType type) {
    auto found = models->find(type);
    if (found != models->end()) return found->second;
    Logger::LogError(fmt::format("RemoteConfigType {} not found.", EnumName(type)));
    return nullptr;
}

} // namespace game
