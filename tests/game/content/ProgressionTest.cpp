/*
 * Checks what upgrades cost and give back, how item packs are listed, how saved equipment gets its
 * keys and how menu models turn. The progression tests share a fixture that loads a small set of
 * tables, and the services are then asked through static calls. A purse with a fixed number of
 * coins stands in for the player's inventory and decides whether a cost can be met. The motion
 * tests need no tables and step an app by hand.
 */
#include "engine/core/Rotation.h"
#include "game/content/progression/EquipService.h"
#include "game/content/progression/ItemPackService.h"
#include "game/content/progression/LevelUpService.h"
#include "game/content/progression/RarityService.h"
#include "game/content/rows/GameItem.h"
#include "game/content/rows/RarityData.h"
#include "game/meta/heroes/visuals/MenuMotions.h"
#include "game/session/SavedBelongings.h"
#include "tests/game/content/ContentRig.h"

#include <gtest/gtest.h>

using namespace engine;
using namespace game;

namespace {

constexpr int hero = 7, sword = 8;

/// So many of item 1, and nothing else.
struct Purse : IUserInventory {
    explicit Purse(unsigned coins) : coins(coins) {}
    const OrderedMap<int, SavedInventoryItem>& DicItemByItem() const override { return none; }
    bool HaveItems(const ItemAmounts& items) const override {
        // An empty cost is met by any purse, while an item other than 1 is refused whatever its
        // amount.
        return std::ranges::all_of(items, [&](const auto& item) { return item.first == 1 && item.second <= coins; });
    }
    unsigned coins;
    OrderedMap<int, SavedInventoryItem> none;
};

struct Progression : testing::Test, ContentRig {
    Progression() {
        // Item 1 is the only one with a row of its own. Item 99 is asked for in the hero's cost
        // without having one, and the first test depends on that.
        Add(R"({
            "Scriptable/GameConfig/GameItemConfigs": [{"ID": 1, "IdPackageItem": 5}],
            "Scriptable/GameConfig/RarityData": [{"ID": 1, "Name": "Common", "MaxLevelUnlock": 2}],
            "Scriptable/GameConfig/LevelUpData": {"Hero": {"LevelUpDatas": [
                {"objUpgradeId": 7, "level": 2, "ItemIDs": [1, 99], "ItemCounts": [10, 1]}]}},
            "Scriptable/GameConfig/EquipLevelUpData": {"Sword": {"EquipLevelUpDatas": [
                {"objUpgradeId": 8, "level": 1, "ItemDetachIDs": [1], "ItemDetachCounts": [3]}]}},
            "Scriptable/GameConfig/EquipRarityUpData": {"Sword": {"EquipRarityUpDatas": [
                {"ObjUpgradeId": 8, "RarityID": 1, "ItemDetachIDs": [1], "ItemDetachCounts": [4]},
                {"ObjUpgradeId": 8, "RarityID": 2, "ItemIDs": [1], "ItemCounts": [20]}]}},
            "Scriptable/GameConfig/ItemPackData": [
                {"ID": 5, "EquipDetail": {"ItemIDs": [11, 12], "ItemAmounts": [1, 5], "ItemRarities": [1, 2]},
                 "GameItemDetail": {"ItemIDs": [1], "ItemAmounts": [1]}}]})");
        Load();
    }
};

TEST_F(Progression, ALevelNeedsExactlyItsCostAndItemsWithoutARowAreFree) {
    std::vector<int> reached;
    // Level 2 costs 10, so 9 coins fail and 10 succeed. Levels 1 and 3 have no row, and the
    // callback must stay silent for them. The purse would refuse item 99, so the service has to
    // leave it out before asking.
    for (auto [level, coins] : {std::pair(2, 9u), {2, 10u}, {1, 10u}, {3, 10u}}) {
        LevelUpService::Levelup(LevelUpService::GetLevelUp(level, hero), Purse(coins),
                                [&](int at) { reached.push_back(at); });
    }
    EXPECT_EQ(reached, std::vector{2});
    // Rarities are found by name whatever the case of the letters, and the cap itself already
    // counts as the highest level.
    EXPECT_TRUE(LevelUpService::IsMaxLevel(RarityService::GetRarityData("cOMMON"), 2));
    EXPECT_FALSE(LevelUpService::IsMaxLevel(RarityService::GetRarityData(1, false), 1));
}

TEST_F(Progression, EquipmentRisesToItsCapAndGivesBackWhatItsLevelAndRarityHold) {
    EXPECT_TRUE(EquipService::IsMaxLevel(sword, 2, 1));
    EXPECT_FALSE(EquipService::IsMaxLevel(sword, 2, 3)) << "an unknown rarity has no cap";
    EXPECT_FALSE(EquipService::EquipLevelUp(sword, 1, Purse(99))) << "there is no second level";

    int rarity = 1;
    // The price stands in the row of the rarity to be reached, here 20 for rarity 2. A refusal
    // leaves the variable at 1, and success raises it in place.
    EXPECT_FALSE(EquipService::EquipRarityUp(sword, rarity, Purse(19)));
    EXPECT_TRUE(EquipService::EquipRarityUp(sword, rarity, Purse(20)));
    EXPECT_EQ(rarity, 2);

    const auto returned = EquipService::DetachItems(sword, 1, 1);
    ASSERT_EQ(returned.size(), 1u);
    // Level 1 gives back 3 and rarity 1 gives back 4 of the same item, merged into one entry of 7.
    EXPECT_EQ(returned.begin()->second, 7);
}

TEST_F(Progression, APackListsItsThingsRarityByRarityWithTheFirstAmount) {
    const auto pack = ItemPackService::GetItemPack(ContentManager::Instance()->GetGameItem(1));
    ASSERT_TRUE(pack);
    // Each rarity is combined with each item, and the amount is the first one throughout: the 5
    // listed for item 12 is not used.
    EXPECT_EQ(pack->EquipElements, (std::vector<ElementItemPack>{{11, 1, 1}, {12, 1, 1}, {11, 1, 2}, {12, 1, 2}}));
    // This part of the pack lists an item but no rarities, so there is nothing to combine it with.
    EXPECT_TRUE(pack->GameItemElements.empty());
    EXPECT_FALSE(ItemPackService::GetItemPack(6));
}

TEST_F(Progression, SavedEquipmentIsNumberedAsItComes) {
    EquipInventorySavedData bag{"bag"};
    // The running number keeps two pieces with the same ID apart.
    EXPECT_EQ(bag.AddEquipment(2001, 1).KeySave, "2001_0");
    EXPECT_EQ(bag.AddEquipment(2001, 4).KeySave, "2001_1");
    EXPECT_EQ(bag.saveEquips[1].RarityId, 4);
}

TEST(MenuMotions, ASpinnerThatIsSwitchedOnAgainTurnsOnAtItsOwnPace) {
    AppRig rig;
    SceneObject& coin = SceneObject::Create("Coin", {.isActive = false});
    auto& spin = coin.AddComponent<AutoRotate>();
    spin.axis = {0, 1, 0};
    spin.speed = 10;
    for (bool isOn : {true, false, true}) {
        coin.SetActive(isOn);
        rig.app.GetLoop().Run(0.5, 0.01);
    }
    // The coin is on for 1 of the 1.5 seconds, which makes 100 degrees. Turning on while switched
    // off, or at double pace after the second start, would give 150.
    EXPECT_NEAR(Rotation::ToEuler(coin.GetTransform().Rotation()).y, 100, 3);
}

TEST(MenuMotions, ADragTurnsAModelByOneStepAFrameHoweverFarAndOftenTheFingerMoves) {
    AppRig rig;
    SceneObject& model = SceneObject::Create("Model");
    auto& turn = SceneObject::Create("Stage").AddComponent<RotateCharacter>();
    turn.targetRotate = &model;
    turn.axis = {0, 1, 0};
    turn.speed = 10;
    const auto yawAfter = [&](std::initializer_list<glm::vec2> moves) {
        // A new frame has to begin before the moves, since a model turns only once within a frame.
        rig.app.GetLoop().RunFrame(0.01);
        for (const glm::vec2& move : moves) turn.OnDrag({.delta = move});
        return Rotation::ToEuler(model.GetTransform().Rotation()).y;
    };
    turn.OnEnabled();
    // Enabling puts the model at 180 degrees, and three moves in one frame add a single step of
    // 10, the 300 pixels counting no more than the 5.
    EXPECT_NEAR(yawAfter({{300, 0}, {5, 0}, {5, 0}}), 190, 0.01);
    EXPECT_NEAR(yawAfter({{0, 40}}), 200, 0.01); // straight up or down counts as to the right
    EXPECT_NEAR(yawAfter({{-1, 0}}), 190, 0.01);
}

} // namespace
