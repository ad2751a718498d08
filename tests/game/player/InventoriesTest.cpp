#include "game/content/ContentManager.h"
#include "game/content/EquipmentType.h"
#include "game/content/TableInfo.h"
#include "game/core/FactoryHelper.h"
#include "game/core/events/APIEventManager.h"
#include "game/player/PlayerClasses.h"
#include "game/player/UserInventoryManager.h"
#include "game/session/APIData.h"
#include "game/session/EquipmentViewModel.h"
#include "game/session/ListHeroViewModel.h"
#include "game/session/MyInfoViewModel.h"
#include "tests/game/backend/BackendRig.h"

using namespace game;

namespace {

struct InventoryRig : BackendRig {
    InventoryRig() {
        AddContentClasses(*engine::classes);
        AddPlayerClasses(*engine::classes);
        FactoryHelper::Setup({AddCoreProducts});
        engine::SceneObject::Create("Content").AddComponent<ContentManager>();
        app.GetLoop().RunFrame(0.1);
        UserInventoryManager::Instance();
    }
};

struct Listener : engine::Watched {
    void Count() { count++; }
    int count = 0;
};

TEST(UserInventory, CountsAllBoxesOfAKindAndNeverBelowZero) {
    InventoryRig rig;
    Listener listener;
    APIEventManager::Dispatcher().RegisterListener(EventID::UserInventoryItemUpdate, &listener, &Listener::Count);
    rig.Answer("/v1/my/info", R"({"data": {"id": 7, "gem": 5, "gold": 100, "energy": 100, "boxes": [
        {"id": 701001, "amount": 2}, {"id": 701002, "amount": 1}, {"id": 701001, "amount": 3}]}})");
    rig.Wait(APIManager::Data().VmMyInfo->FetchMyInfo());

    auto& manager = UserInventoryManager::Instance();
    EXPECT_EQ(listener.count, 1);
    EXPECT_TRUE(manager.IsInventoryHasItems({{701001, 5}, {402001, 5}}));
    EXPECT_FALSE(manager.IsInventoryHasItems({{402001, 6}}));
    manager.UserInventory.RemoveItem(401002, 150);
    EXPECT_EQ(manager.UserInventory.TryGetItem(401002)->count, 0);
    manager.UserInventory.AddItem(999999, 1);
    EXPECT_FALSE(manager.UserInventory.HasItem(999999)) << "no such item in the content";
}

TEST(UserEquipInventory, KnowsWhatIsWornAndWhatIsBetter) {
    InventoryRig rig;
    auto item = [](int id, int contentId, int rarity) {
        return fmt::format(R"({{"id": {}, "ingame_id": {}, "rarity": {}}})", id, contentId, rarity);
    };
    std::string bow = item(1, 201001, 1), coat = item(2, 231001, 1), otherBow = item(3, 201001, 1);
    rig.Answer("/v1/hero/my", fmt::format(R"({{"data": {{"total": 2, "data": [
            {{"id": 1, "ingame_id": 101001, "shown": true, "equipped": [{{"equipment": {}}}, {{"equipment": {}}}]}},
            {{"id": 2, "ingame_id": 101002, "equipped": [{{"equipment": {}}}, {{"equipment": {}}}]}}]}}}})",
                                          bow, coat, otherBow, coat));
    rig.Answer("/v1/equipment/my",
               fmt::format(R"({{"data": {{"total": 7, "data": [{}, {}, {}, {}, {}, {}, {}]}}}})", bow, coat, otherBow,
                           item(4, 231001, 2), item(5, 241001, 1), item(5, 241001, 1), item(6, 299999, 1)));
    rig.Wait(APIManager::Data().VmListHero->InitCacheHeroes());
    rig.Wait(APIManager::Data().EquipmentViewModel->GetListEquipmentDataModelAsync(0, 50));

    auto& equipment = UserInventoryManager::Instance().EquipInventoryData;
    equipment.Init();
    auto own = [&](int id) -> const EquipmentDataModel& { return *equipment.GetEquipSavedByKey(id); };
    EXPECT_FALSE(equipment.IsEquipedByOtherCharacter(own(1)));
    EXPECT_TRUE(equipment.IsEquipedByOtherCharacter(own(3)));
    EXPECT_FALSE(equipment.IsEquipedByOtherCharacter(own(2))) << "all heroes share what is no weapon";
    EXPECT_TRUE(equipment.IsHighestRarity(own(4)));
    EXPECT_FALSE(equipment.IsHighestRarity(own(2)));
    EXPECT_TRUE(equipment.IsEmtpyEquipedItem()) << "nobody wears the boots";
    EXPECT_EQ(equipment.GetAllEquipByType(EquipmentType::Boots).size(), 1) << "the server may send an item twice";
    EXPECT_EQ(equipment.GetAllEquipByType(4).size(), 2) << "of the same kind as number 4";
    EXPECT_TRUE(equipment.GetAllEquipByType(99).empty());
    EXPECT_TRUE(equipment.GetEquipSavedByKey(6));
    EXPECT_NE(rig.log.find("299999not config"), std::string::npos);
}

} // namespace
