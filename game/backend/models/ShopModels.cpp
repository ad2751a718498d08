#include "game/backend/models/ShopModels.h"

#include "game/core/storage/LocalSaveManager.h"

namespace game {

LunarEventSavedData LunarEventSaveDataHelper::GetSavedData() {
    auto data = LocalSaveManager::LoadData<LunarEventSavedData>(
        LocalSaveManager::KeyFor<LunarEventSavedData>(LunarEventSavedData().GetKey()));
    if (!data) SavedData({});
    return data.value_or(LunarEventSavedData());
}

void LunarEventSaveDataHelper::SavedData(const LunarEventSavedData& data) {
    LocalSaveManager::Save(data);
}

} // namespace game
