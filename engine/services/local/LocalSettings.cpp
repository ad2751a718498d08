/*
 * Merges a service's settings from the assets and the profile, in that order, so that the profile
 * wins. Keys are replaced whole, without merging nested objects, and if neither file is there the
 * result is an empty object.
 */
#include "engine/services/local/LocalSettings.h"

#include "engine/core/App.h"
#include "engine/core/Paths.h"
#include "engine/device/Files.h"

namespace engine {

Json ReadServiceFile(const std::string& name) {
    Json settings = Json::Object();
    const std::filesystem::path& profile = App::Current().Profile();
    for (const auto& folder : {Paths::Assets() / "services", profile}) {
        // An empty folder means there is no profile to look in.
        std::optional<std::string> text = folder.empty() ? std::nullopt : ReadFile(folder / name);
        if (!text) continue;
        try {
            Json file = Json::Parse(*text);
            for (const auto& [key, value] : file.Fields()) settings.Set(key, value);
        } catch (const JsonError& error) {
            throw std::runtime_error(fmt::format("{}: {}", (folder / name).string(), error.what()));
        }
    }
    return settings;
}

} // namespace engine
