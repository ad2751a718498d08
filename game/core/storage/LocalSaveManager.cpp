#include "game/core/storage/LocalSaveManager.h"

#include "engine/core/Log.h"
#include "engine/data/Json.h"
#include "engine/device/Preferences.h"

#include <string>

namespace game {

void LocalSaveManager::Write(std::string_view key, const engine::Type& type, const void* record) {
    std::string text;
    engine::WriteJson(text, type, record);
    engine::preferences->SetText(key, text);
}

bool LocalSaveManager::Read(std::string_view key, const engine::Type& type, void* record) {
    std::string text = engine::preferences->GetText(key);
    if (text.empty()) return false;
    try {
        engine::ReadJson(text, type, record);
        return true;
    } catch (const engine::JsonError& error) {
        // The text may hold a login token, so it is never logged.
        engine::Log::Error("The stored record '{}' can't be read: {}", key, error.what());
        engine::preferences->SetText(std::string(key) + "_unreadable", text);
        return false;
    }
}

} // namespace game
