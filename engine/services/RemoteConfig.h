#pragma once
#include "engine/core/Task.h"

#include <map>
#include <optional>
#include <string>

namespace engine {

/// Settings that the operators change without a new version of the app. Texts by key.
class RemoteConfig {
public:
    virtual ~RemoteConfig() = default;

    /// What counts for keys that the operators never set.
    virtual Task<> SetDefaults(std::map<std::string, std::string> texts) = 0;

    /// Gets the newest values; throws when they can't be had. They count once they are activated. Values that were
    /// fetched less than `maxCacheAge` seconds ago are new enough; without it the service decides.
    virtual Task<> Fetch(std::optional<double> maxCacheAge = {}) = 0;
    virtual bool LastFetchSucceeded() const = 0;
    /// False when nothing new was fetched.
    virtual Task<bool> Activate() = 0;

    /// The value in force, empty when there is none.
    virtual std::string Text(const std::string& key) const = 0;
};

} // namespace engine
