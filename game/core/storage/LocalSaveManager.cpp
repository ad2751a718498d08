#include "game/core/storage/LocalSaveManager.h"

#include "engine/core/Log.h"
#include "engine/data/Json.h"
#include "engine/device/Preferences.h"
#include "game/core/storage/ServerScope.h"

namespace game {

std::string LocalSaveManager::PlayerKey(std::string_view name) {
    std::string key = serverScope->PlayerKey(name);
    // What the device has kept without a player's id belongs to who logs in first.
    if (key != name && !engine::preferences->Has(key) && engine::preferences->Has(name)) {
        engine::preferences->SetText(key, engine::preferences->GetText(name));
        engine::preferences->Remove(name);
    }
    return key;
}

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
