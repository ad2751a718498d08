#pragma once
#include "engine/core/Watched.h"
#include "engine/data/Json.h"
#include "engine/services/RemoteConfig.h"

namespace engine {

/// Serves `remote-config.json`, key by key, and reads it anew at each fetch that names no cache age. A value that is no
/// text is handed out as JSON.
class LocalRemoteConfig final : public RemoteConfig, public Watched {
public:
    Task<> SetDefaults(std::map<std::string, std::string> texts) override;
    Task<> Fetch(std::optional<double> maxCacheAge) override;
    bool LastFetchSucceeded() const override { return succeeded; }
    Task<bool> Activate() override;
    std::string Text(const std::string& key) const override;

private:
    std::map<std::string, std::string> defaults;
    Json fetched = Json::Object();
    Json active = Json::Object();
    double fetchedAt = 0; // unscaled time
    bool succeeded = false;
};

} // namespace engine
