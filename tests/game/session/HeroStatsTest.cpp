/*
 * Checks how a hero's health adds up from its base value, NFT, level, rarity, equipment and set
 * bonus. HeroRig loads a small configuration, then the test changes one HeroDataModel in place and
 * asks the same HeroInfoViewModel for the sum again. The steps build on each other: the 13300
 * reached by level, rarity and NFT is the ground to which equipment is added later, so a change to
 * an early step shifts the numbers below it.
 */
#include "game/session/HeroInfoViewModel.h"

#include "game/backend/models/HeroModels.h"
#include "tests/game/content/ContentRig.h"

using namespace game;

namespace {

/// Hero 1 and equipment whose every part gives another amount of health, so that a sum shows what it is made of.
struct HeroRig : ContentRig {
    // Tables have to be added before Load is called. The upgrades and bonuses name stat 10, which
    // adds to stat 1, so that they end up in health.
    HeroRig() {
        std::string definitions;
        for (int id = 1; id <= 13; id++) {
            definitions += fmt::format(R"({}{{"ID": {}, "CodeName": "S{}", "ValueFormat": "Int", "Max": 100000}})",
                                       id == 1 ? "" : ",", id, id);
        }
        Add(R"({"Scriptable/GameConfig/StatDefinitions": [)" + definitions + "]}");
        Add(R"({
            "Scriptable/GameConfig/StatAddedConfigs": [
                {"ID": 10, "BaseStatID": 1, "AddMethod": "BaseBonus", "ValueFormat": "Float_Flat"}],
            "Scriptable/GameConfig/CharacterBaseStats": [{"CharID": 1, "MaxHP": 10000}],
            "Scriptable/GameConfig/LevelUpData": [{"LevelUpDatas": [
                {"ID": 1, "objUpgradeId": 1, "level": 2, "StatIDs": [10], "StatValues": [2000]}]}],
            "Scriptable/GameConfig/RarityUpData": [
                {"ID": 1, "ObjUpgradeId": 1, "RarityID": 2, "StatIDs": [10], "StatValues": [300]}],
            "Scriptable/GameConfig/EquipmentData": [
                {"ID": 500, "SetID": 3, "BonusStatIDs": [10], "BonusStatValues": [1]},
                {"ID": 501, "SetID": 4, "BonusStatIDs": [10], "BonusStatValues": [1]}],
            "Scriptable/GameConfig/EquipLevelUpData": [{"EquipLevelUpDatas": [
                {"ID": 1, "objUpgradeId": 500, "level": 1, "StatIDs": [10], "StatValues": [20]}]}],
            "Scriptable/GameConfig/EquipRarityUpData": [{"EquipRarityUpDatas": [
                {"ID": 1, "ObjUpgradeId": 500, "RarityID": 1, "BaseValueBonus": 0.5},
                {"ID": 2, "ObjUpgradeId": 500, "RarityID": 2, "StatIDs": [10], "StatValues": [4]}]}],
            "Scriptable/GameConfig/EquipmentSetData": [{"EquipmentSetDatas": [
                {"ID": 3, "Name": "Flame", "Stats": [10], "Set2Value": [7], "Set4Value": [9000]}]}]
        })");
        Load();
    }
};

HeroEquipmentDataModel Worn(int row, int level, int rarity) {
    return {1, std::make_shared<EquipmentDataModel>(
                   EquipmentDataModel{.ingame_id = row, .level = level, .rarity = rarity})};
}

// Takes the first stat of the list for health; at throws if the list is empty.
float Health(const std::vector<Stat>& stats) {
    return stats.at(0).Total();
}

TEST(HeroStats, ComeFromAllThatTheHeroHas) {
    HeroRig rig;
    auto hero = std::make_shared<HeroInfoViewModel>(
        std::make_shared<HeroDataModel>(HeroDataModel{.ingame_id = 1, .level = 1, .rarity = 1}));
    HeroDataModel& data = *hero->HeroData;
    EXPECT_EQ(Health(hero->GetFinalStatListCalculated()), 10000);

    data.level = data.rarity = 2;
    data.nft_data = {.stats = {{.id = 1, .value = 10}}};
    // The NFT's 10 acts as a percentage of the base value: 10000 + 1000 = 11000. Level and rarity
    // are missing from the base list and add 2000 + 300 in the final one, which gives 13300.
    EXPECT_EQ(Health(hero->GetBaseStatListCalculated()), 11000);
    EXPECT_EQ(Health(hero->GetFinalStatListCalculated()), 13300);

    data.equipped = {Worn(501, 1, 1)}; // has no levels, so that only its own bonus counts
    EXPECT_EQ(Health(hero->GetFinalStatListCalculated()), 13301);
    data.equipped = {Worn(500, 1, 2)}; // its bonus, its level, half of that for the first rarity, the second rarity
    EXPECT_EQ(Health(hero->GetFinalStatListCalculated()), 13300 + 1 + 20 + 10 + 4);
    // A single piece of set 3 is not yet a set.
    EXPECT_TRUE(hero->GetDictSetEquipVerified().empty());

    data.equipped = {Worn(500, 1, 2), Worn(500, 1, 2), Worn(500, 1, 2)};
    // A piece gives 1 + 20 + 10 + 4 = 35. Three pieces reach the set's bonus for two, 7, but not
    // the 9000 for four: 13300 + 105 + 7 = 13412.
    EXPECT_EQ(Health(hero->GetFinalStatListCalculated()), 13300 + 3 * 35 + 7);
    auto set = hero->GetDictSetEquipVerified()[3];
    EXPECT_EQ(set.setTitle + ": " + set.setValueStr, "2 Flame Set: S1 + 7.00");
}

} // namespace
