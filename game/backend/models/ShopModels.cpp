/*
 * Keeps a bundle's counts and contents current between fetches, and loads and saves what the
 * device remembers of the lunar event.
 */
#include "game/backend/models/ShopModels.h"

#include "game/core/storage/LocalSaveManager.h"

namespace game {

void ShopBundleDataModel::CountPurchase() {
    today.purchased_count++;
    all_time.purchased_count++;
    const bool isPerAccount = LimitType == "account";
    // The |= keeps a mark that is already set. With Limit 3 and type "account", the third purchase
    // overall sets it; with other types, the third in today's count does.
    IsSoldOut |= Limit > 0 && (isPerAccount ? AllPurchaseCount() : TodayPurchasedCount()) >= Limit;
}

void ShopBundleDataModel::TakeContents(const ShopBundleDataModel& given) {
    if (given.Id != Id) return;
    HeroIds = given.HeroIds;
    ItemIds = given.ItemIds;
    ItemAmount = given.ItemAmount;
}

LunarEventSavedData LunarEventSaveDataHelper::GetSavedData() {
    auto data = LocalSaveManager::LoadData<LunarEventSavedData>(
        LocalSaveManager::KeyFor<LunarEventSavedData>(LunarEventSavedData().GetKey()));
    // When nothing could be loaded, a default record is written as well as returned.
    if (!data) SavedData({});
    return data.value_or(LunarEventSavedData());
}

void LunarEventSaveDataHelper::SavedData(const LunarEventSavedData& data) {
    LocalSaveManager::Save(data);
}

} // namespace game
