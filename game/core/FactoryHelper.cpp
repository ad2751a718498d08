/*
 * Empties the factories, has each table add its products, then loads collections before storages.
 */
#include "game/core/FactoryHelper.h"

#include "game/core/Collection.h"
#include "game/core/FactoryApi.h"
#include "game/core/storage/FactoryStorage.h"
#include "game/core/storage/Storages.h"

namespace game {

void AddCoreProducts() {
    FactoryStorage::Add<StorageAttribution>(StorageType::Attribution);
    FactoryStorage::Add<StorageEarnAlliance>(StorageType::EarnAlliance);
    FactoryStorage::Add<StorageUserInfo>(StorageType::UserInfo);
    FactoryStorage::Add<StorageHeroes>(StorageType::Heroes);
}

void FactoryHelper::Setup(std::initializer_list<void (*)()> tables) {
    // Clearing comes first because `Add` keeps the class a key already has; a leftover product
    // would win over the new one.
    FactoryApi::CleanUp();
    FactoryCollection::CleanUp();
    FactoryStorage::CleanUp();
    for (auto addProducts : tables) addProducts();
    FactoryCollection::Init();
    FactoryStorage::Init();
}

} // namespace game
