#pragma once
#include "engine/assets/DataAsset.h"
#include "engine/data/Reflect.h"
#include "game/account/ads/ShowAdEventData.h"
#include "game/core/Singleton.h"

#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace game {

/// One place in the game that shows ads.
struct ScriptableAdConfig {
    std::string name; // what requests call it, and what the server is told
    engine::AdKind adType{};
    std::string androidUnitId; // the only unit that is used
    std::string iosUnitId, testUnitId;
    std::string trackEventName; // the end of the names of its attribution events
    REFLECT(ScriptableAdConfig, name, adType, androidUnitId, iosUnitId, testUnitId, trackEventName)
};

struct ScriptableAdUnitConfig : engine::DataAsset {
    std::vector<ScriptableAdConfig> configs;
    REFLECT(ScriptableAdUnitConfig, configs)
};

/// The game's one way to full-screen ads. It keeps one loaded for each placement and serves `EventID::ShowAds`; each ad
/// that is shown keeps its own request to the end. Lives as long as the game.
class AdService final : public helper::PersistentSingleton<AdService> {
public:
    engine::Ref<ScriptableAdUnitConfig> unitConfigs;
    REFLECT(AdService, unitConfigs)

    bool CanShowAd(engine::AdKind adType, const std::string& name) const;

    void OnStarted() override;
    void OnDestroyed() override;

private:
    using Placement = std::pair<engine::AdKind, std::string>;
    using Request = std::shared_ptr<ShowAdEventData>;

    struct AdItem {
        std::string adUnitId;
        std::shared_ptr<engine::Ad> item; // none while it loads, and after a load has failed
    };

    engine::Task<> Initialize();
    engine::Task<> Load(Placement placement);
    void OnShowAd(Request request);
    void Show(std::shared_ptr<engine::Ad> ad, const Request& request);
    engine::Task<> OnClosed(Request request);
    void OnFailedToOpen(Request request, const std::string& reason);
    void Track(const std::string& prefix, const std::string& name) const;

    std::map<Placement, AdItem> ads;
};

} // namespace game
