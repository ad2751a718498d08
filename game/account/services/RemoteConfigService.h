#pragma once
#include "engine/core/Task.h"
#include "game/account/services/RemoteConfigModels.h"

#include <memory>
#include <optional>

namespace game {

/// The operators' settings as last fetched. A fetch replaces the records, so who keeps one has it unchanged.
///
///     auto shop = RemoteConfigService::Get<RemoteConfigKovexShopLinkModel>();
///     if (shop && shop->GetActive(environment)) ShowBonusButton();
class RemoteConfigService {
public:
    /// Begins with empty records and fetches the operators', past the service's cache. Once, early in the game's start.
    /// False when some of them are not to be had: the reason is logged and the game goes on with what it has.
    static engine::Task<bool> Init();

    /// Fails when the settings can't be fetched, or one of them can't be read. The others are in force all the same.
    static engine::Task<> FetchAsync() { return Fetch({}); }

    /// None, and an error in the log, before `Init`.
    template <class Model>
    static std::shared_ptr<const Model> Get() {
        return std::static_pointer_cast<const Model>(Find(Model::type));
    }

private:
    static engine::Task<> Fetch(std::optional<double> maxCacheAge); // seconds
    static std::shared_ptr<const void> Find(RemoteConfigType type);
    static void SyncAllModels();
};

} // namespace game
