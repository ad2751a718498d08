/*
 * Keeps fetched values apart from those in force: `Fetch` fills `fetched`, `Activate` copies it to
 * `active`, and `Text` looks there before the defaults.
 */
#include "engine/services/local/LocalRemoteConfig.h"

#include "engine/core/Loop.h"
#include "engine/core/Time.h"
#include "engine/services/local/LocalSettings.h"

namespace engine {

Task<> LocalRemoteConfig::SetDefaults(std::map<std::string, std::string> texts) {
    defaults = std::move(texts);
    co_return;
}

Task<> LocalRemoteConfig::Fetch(std::optional<double> maxCacheAge) {
    co_await NextFrame();
    // Fetched at 10 with an age of 60, the values still do at 50. Without an age the limit is 0
    // and the file is read.
    if (succeeded && Time::UnscaledNow() - fetchedAt < maxCacheAge.value_or(0)) co_return;
    // Stays false if reading throws; the values fetched before are then kept.
    succeeded = false;
    fetched = ReadServiceFile("remote-config.json");
    succeeded = true;
    fetchedAt = Time::UnscaledNow();
}

Task<bool> LocalRemoteConfig::Activate() {
    bool isNew = !(active == fetched);
    active = fetched;
    co_return isNew;
}

std::string LocalRemoteConfig::Text(const std::string& key) const {
    const Json& value = active[key];
    if (!value.IsAbsent()) return value.Text();
    auto found = defaults.find(key);
    return found == defaults.end() ? "" : found->second;
}

} // namespace engine
