#include "engine/assets/Assets.h"
#include "engine/assets/Instantiate.h"
#include "engine/core/Random.h"
#include "engine/core/Scenes.h"
#include "game/content/rows/EquipDropableData.h"
#include "game/content/rows/HeartDropableData.h"
#include "game/content/rows/ItemDropableData.h"
#include "game/core/events/APIEventManager.h"
#include "game/modes/loot/DropControls.h"
#include "game/modes/loot/DropViews.h"
#include "game/modes/loot/LootSystem.h"
#include "game/modes/loot/LootSystemService.h"
#include "tests/game/combat/BattleRig.h"

#include <gtest/gtest.h>

using namespace engine;
using namespace game;

namespace {

/// How many pickups each of so many deaths brings.
std::vector<int> PickupsOfDeaths(ILevelDropable& dropable, int deaths) {
    std::vector<int> pickups;
    dropable.OnDrop = [&](int count, const DropPayload&) { pickups.back() += count; };
    for (int death = 0; death < deaths; ++death) {
        pickups.push_back(0);
        dropable.Drop();
    }
    return pickups;
}

int Sum(const std::vector<int>& numbers) {
    return std::accumulate(numbers.begin(), numbers.end(), 0);
}

} // namespace

TEST(Loot, CoinsGoToTheFirstDeaths) {
    AppRig rig;
    CoinDropableServer coins;
    coins.coinDrop = {.amount = 90, .drop_number = 7};
    coins.InitTotalMob(3);
    EXPECT_EQ(PickupsOfDeaths(coins, 4), (std::vector{3, 3, 1, 0}));
    coins.InitTotalMob(0);
    EXPECT_EQ(Sum(PickupsOfDeaths(coins, 4)), 0);
    EXPECT_EQ(coins.TotalCoin, 90);
}

TEST(Loot, AllThatTheServerPlannedHasDroppedByTheLastDeathAndCountsAtTheFloorsEnd) {
    BattleRig battle;
    const auto hero = battle.Hero();
    LootSystem& loot = Instantiate(*Assets::Load<LootSystem>("Battle/Loot"));
    battle.Controller().lootSystem = &loot;
    for (int seed = 0; seed < 30; ++seed) {
        Random::Seed(seed);
        auto items = std::make_shared<ItemDropableServer>(
            std::vector<ItemDrop>{{.amount = 2, .item_id = "301001"}, {.amount = 1, .item_id = "no number"}});
        items->InitTotalMob(5);
        loot.ItemDropControl = std::make_shared<BaseDropControl>(items, loot.itemDropView, hero.Get());
        for (int death = 0; death < 5; ++death) loot.DropAll({});
        EXPECT_EQ(FindAll<ItemDropView>().size(), 2) << seed;
        loot.ClaimAll();
        ASSERT_EQ(loot.CollectedGameItemDatas.size(), 1u) << seed;
        EXPECT_EQ(loot.CollectedGameItemDatas[0].count, 2) << seed;
        loot.Reset(true);
    }
}

TEST(Loot, DropTablesKeepToTheirLimitsAndFloors) {
    BattleRig battle;
    const EquipDropableData always{.ItemIds = {201001}, .LimitAmounts = {2}, .DropPercents = {100}};
    EquipDropable equipment(always);
    EXPECT_EQ(Sum(PickupsOfDeaths(equipment, 9)), 3);

    const EquipDropableData firstTime{.ItemIds = {201001}, .IsFirstTimeArchive = true, .LevelFirstTimeArchive = 3};
    for (auto [floor, drops] : {std::pair{2, 0}, {3, 1}, {4, 0}}) {
        battle.Controller().dungeonPlayerSession->CurrentDungeonFloor = floor;
        EquipDropable gift(firstTime);
        EXPECT_EQ(Sum(PickupsOfDeaths(gift, 9)), drops) << floor;
    }

    const ItemDropableData threes{.ItemIds = {301001}, .LimitAmounts = {4}, .DropPercents = {100}, .Min = 3, .Max = 3};
    ItemDropable items(threes);
    std::vector<int> amounts;
    items.OnDrop = [&](int, const DropPayload& stack) { amounts.push_back(std::get<RewardGameItemData>(stack).count); };
    for (int death = 0; death < 3; ++death) items.Drop();
    EXPECT_EQ(amounts, (std::vector{3, 1}));
}

TEST(Loot, AHeartFliesToTheRevivedHeroAndHealsItEvenInLongFrames) {
    BattleRig battle;
    const HeartDropableData rule{.DropPercent = 1, .LimitAmount = 1, .PercentHeal = 20};
    BaseDropControl hearts(std::make_shared<HeartDropable>(rule), Assets::Load<BaseDropView>("Loot/Heart"),
                           battle.Hero().Get());
    hearts.Drop({0, 0, 6});
    battle.Objects().ClearChampions();
    battle.Run(0.1);
    auto hero = battle.Hero({3, 0, 0});
    APIEventManager::Dispatcher().PostEvent(EventID::HeroRevived, hero);
    hero->Stats().SetCurrentPercentHP(0.5f);

    battle.Run(3, 0.25);
    EXPECT_NEAR(Health(*hero) / MaxHealth(*hero), 0.7, 0.01); // it also regenerates a little
    EXPECT_TRUE(FindAll<HeartDropView>().empty());
}
