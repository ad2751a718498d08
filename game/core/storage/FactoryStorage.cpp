#include "game/core/storage/FactoryStorage.h"

#include "engine/device/Preferences.h"
#include "game/core/extensions/ExtensionString.h"
#include "game/core/storage/ServerScope.h"

namespace game {

std::string IStorage::GetKey(StorageType type) {
    return "storage_" + ExtensionString::PascalToSnake(engine::EnumName(type));
}

void FactoryStorage::Init() {
    ForEach([](IStorage& storage) { storage.Init(); });
}

void FactoryStorage::SaveAll() {
    ForEach([](IStorage& storage) { storage.Save(); });
    engine::preferences->Flush();
}

void FactoryStorage::ChangePlayer(std::int32_t id) {
    ForEach([](IStorage& storage) { storage.Save(); });
    serverScope->SetPlayer(id);
    ForEach([](IStorage& storage) { storage.ChangePlayer(); });
}

} // namespace game
