#include "game/core/storage/FactoryStorage.h"

#include "engine/device/Preferences.h"

namespace game {

void FactoryStorage::SaveAll() {
    ForEach([](IStorage& storage) { storage.Save(); });
    engine::preferences->Flush();
}

} // namespace game
