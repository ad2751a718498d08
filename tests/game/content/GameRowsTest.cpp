#include "engine/data/Json.h"
#include "game/backend/models/ChallengeAdventureConfig.h"
#include "game/backend/models/HeroModels.h"
#include "game/content/Stat.h"
#include "game/content/rows/CharacterData.h"
#include "game/content/rows/CharacterStatsData.h"
#include "game/content/rows/DungeonBuffConfig.h"
#include "game/content/rows/DungeonConfig.h"
#include "game/content/rows/DungeonUnlockCondition.h"
#include "game/content/rows/EnvironmentLightConfig.h"
#include "game/content/rows/EquipDropableData.h"
#include "game/content/rows/EquipmentData.h"
#include "game/content/rows/EquipmentSetData.h"
#include "game/content/rows/GuildBossDungeonConfig.h"
#include "game/content/rows/LevelSpawningAreaConfig.h"
#include "game/content/rows/MonsterData.h"
#include "game/content/rows/SpellData.h"
#include "game/content/rows/StatAddedConfig.h"
#include "game/content/rows/StatDefinition.h"
#include "game/session/HeroModelHelper.h"
#include "tests/game/content/ContentRig.h"
#include "tests/game/content/RowHelpers.h"

using namespace game;

TEST(CharacterRows, RememberTheChosenSkinAndKnowTheirUnlockRules) {
    ContentRig rig;
    rig.Add(R"({"Scriptable/GameConfig/HeroUnlockConfig": {
                    "Week": {"HeroUnlockType": "Login7Day", "Description": "Log in for 7 days"}},
                "Scriptable/GameConfig/HeroShopUnlockConfig": {"Gems": {"CostItemIds": [2], "CostValue": [500]}},
                "Scriptable/GameConfig/CharacterData": [
                    {"CharID": 900001, "ModelCode": "Hero", "SkinID": -1, "DefaultSkin": 2,
                     "SpecialUnlockConfig": "Scriptable/GameConfig/HeroUnlockConfig/Week",
                     "CoinUnlockConfig": "Scriptable/GameConfig/HeroShopUnlockConfig/Gems"}]})");
    const CharacterData* hero = rig.Load().GetCharacterData(900001);
    ASSERT_TRUE(hero && hero->SpecialUnlockConfig && hero->CoinUnlockConfig) << rig.log;
    EXPECT_EQ(hero->SpecialUnlockConfig->HeroUnlockType, HeroUnlockType::Login7Day);
    EXPECT_EQ(hero->CoinUnlockConfig->HeroUnlockType, HeroUnlockType::Shop);

    EXPECT_EQ(hero->GetModelName(), "Hero_02");
    hero->SkinID = 15;
    EXPECT_EQ(ContentManager::Instance()->GetCharacterData(900001)->GetModelName(), "Hero_15");
}

TEST(CharacterRows, AvatarsHaveFamilies) {
    CharacterData hero{.CharID = 7};
    EXPECT_EQ(hero.GetAvatarName(true), "normal_hero_7");
    hero.IsNft = true;
    EXPECT_EQ(hero.GetAvatarName(false), "nft_hero_7");
    EXPECT_EQ(hero.GetAvatarName(true), "mega_nft_hero_7");
}

TEST(CharacterRows, OnlyTheSelectedHeroHasAnAnimatorForItsWeapon) {
    const CharacterData character{.CharID = 7, .AnimatorName = "Plain", .AnimatorWeaponPrefix = "Hero"};
    HeroDataModel selected{.ingame_id = 7};
    auto wear = [&](EquipmentType type, int id) {
        EquipmentDataModel item{.ingame_id = id, .equipment_type = type};
        selected.equipped.emplace_back(1, std::make_shared<EquipmentDataModel>(item));
    };
    EXPECT_EQ(HeroModelHelper::GetAnimatorByWeapon(character, nullptr), "Plain");
    EXPECT_EQ(HeroModelHelper::GetAnimatorByWeapon(character, &selected), "Plain");
    wear(EquipmentType::Weapon, 201001);
    wear(EquipmentType::Weapon, 201003);
    wear(EquipmentType::Hat, 201011);
    EXPECT_EQ(HeroModelHelper::GetAnimatorByWeapon(character, &selected), "Hero_AK");
    selected.ingame_id = 8;
    EXPECT_EQ(HeroModelHelper::GetAnimatorByWeapon(character, &selected), "Plain");
    selected.ingame_id = 7;
    wear(EquipmentType::Weapon, 209999);
    EXPECT_EQ(HeroModelHelper::GetAnimatorByWeapon(character, &selected), "Plain");
}

TEST(StatRows, GiveEachUnitStatsOfItsOwn) {
    ContentRig rig;
    ContentManager& content = rig.Load();
    content.Storage.StatDefinitionDatas.Clear();
    std::vector<StatDefinition> definitions;
    for (int id = 1; id <= 13; id++) definitions.push_back({.ID = id, .Max = 1000});
    for (const StatDefinition& definition : definitions) content.Storage.StatDefinitionDatas.Add({&definition});

    const CharacterStatsData row{.MaxHP = 100, .CritDamageRate = 1.5f, .ReloadSpeed = 2, .MaxBullet = 12};
    std::vector<Stat> stats = row.GetBaseStats();
    ASSERT_EQ(stats.size(), 13u);
    EXPECT_EQ(stats[5].StatData().ID, 12);
    EXPECT_EQ(stats[5].Total(), 1.5f);
    EXPECT_EQ(stats[10].Total(), 12);
    stats[9].ApplyStatModifier({.BaseBonus = 0.25f});
    EXPECT_EQ(stats[9].Total(), 1.5f);
    EXPECT_EQ(row.GetBaseStats()[9].Total(), 2);
}

TEST(DungeonRows, OpenWhenTheOneBeforeIsFarEnough) {
    ContentRig rig;
    rig.Add(R"({"Scriptable/LevelConfig/DungeonConfig": [
                    {"class": "GuildBossDungeonConfig", "ID": 900007, "Name": "Old mine", "FirstBuffCount": 2}],
                "Scriptable/LevelConfig/DungeonUnlockConditions": [
                    {"ID": 900001, "previousDungeonID": 900007, "unlockedLevel": 5}]})");
    const DungeonUnlockCondition* lock = rig.Load().GetDungeonUnlockCondition(900001);
    ASSERT_TRUE(lock) << rig.log;
    EXPECT_EQ(lock->GetLockReason(), "Unlock when complete Old mine");
    std::vector<DungeonProgress> history{{.CampaignID = 1, .UnlockedLevel = 9}};
    EXPECT_FALSE(lock->ValidateCondition(history));
    history.push_back({.CampaignID = 900007, .UnlockedLevel = 4});
    EXPECT_FALSE(lock->ValidateCondition(history));
    history.back().UnlockedLevel = 5;
    EXPECT_TRUE(lock->ValidateCondition(history));
}

TEST(GameRows, ChecksFindWhatCannotWork) {
    engine::App app{{.virtualTime = true}};
    ContentDataStorage storage;
    const SpellData shot{.SpellID = 19, .Cooldown = 0.5f, .MaxAmmoCount = 6};
    storage.SpellDatas.Add({&shot});
    const EquipmentData gun{.EquipmentType = EquipmentType::Weapon, .PrimarySpellID = 19, .MaxAmmoCount = 8};
    EXPECT_EQ(MistakesOf(gun, storage), "Row: Cooldown is 0 and replaces the 0.5 of spell 19");
    EXPECT_EQ(MistakesOf(EquipmentData{.EquipmentType = EquipmentType::Hat}, storage), "");
    EXPECT_EQ(MistakesOf(CharacterData{.DefaultSkin = 2}, storage),
              "Row: SkinID is 0, so DefaultSkin is never seen (-1 stands for it)");
    EXPECT_EQ(MistakesOf(DungeonBuffConfig{.ParentBuffID = -1, .Level = 2}, storage),
              "Row: has level 2 and no parent, so nobody is offered it");
    EXPECT_EQ(MistakesOf(DungeonConfig{.FloorNum = 1, .DungeonID = 3}, storage),
              "Row: floor 1 of 1 is missing (DungeonFloorConfigs 3)");
    const MonsterData slime{.NpcType = 4};
    storage.MonsterDatas.Add({&slime});
    EXPECT_EQ(MistakesOf(LevelSpawningAreaConfig{.NpcTypes = {3, 4}}, storage), "");
    EXPECT_EQ(MistakesOf(LevelSpawningAreaConfig{.NpcTypes = {3}}, storage),
              "Row: nothing appears: it names no monsters, and none is of its NpcTypes");
    EXPECT_EQ(MistakesOf(EquipDropableData{.Rarities = {{3}}, .PercentRarities = {{50, 50}}}, storage),
              "Row: item 1 has 1 rarities and 2 percents for them\n"
              "Row: Rarities names 3, which RarityData doesn't have");
    const StatAddedConfig last{.ID = 25, .BaseStatID = 2, .AddMethod = StatAddedMethod::PercentBonus};
    storage.StatAddedConfigs.Add({&last});
    EXPECT_EQ(MistakesOf(EquipmentSetData{.Stats = {25}, .Set2Value = {0}}, storage),
              "Row: screens show bonus 25 as +0.00%; use one for the base\n"
              "Row: lists a bonus of 0, which screens show");
}

TEST(ContentCsv, PassesOverWhatTextTablesCannotHold) {
    auto hero = ReadRow<CharacterData>("CharID,AnimatorByWeapon,UIModelScale,CoinUnlockConfig\n7,,,");
    EXPECT_EQ(hero.CharID, 7);
    EXPECT_EQ(hero.UIModelScale, glm::vec3(0));
    EXPECT_TRUE(ReadRow<EnvironmentLightConfig>("ID,LightConfig\n1,").LightConfig.empty());
    EXPECT_FALSE(ReadRow<EquipmentData>("ID,ReloadVfxIDs\n1,").ReloadVfxIDs);
    EXPECT_EQ(ReadRow<EquipmentData>("ID,ReloadVfxIDs\n1,4;5").ReloadVfxIDs, (std::vector<int>{4, 5}));
}

TEST(Challenges, SayWhatTheyAskFor) {
    ContentRig rig;
    rig.Add(R"({"Scriptable/GameConfig/CharacterData": [
        {"CharID": 900001, "CharacterName": "Anh", "CharacterClass": "Ranger", "AttackType": "Range"}],
        "Scriptable/GameConfig/BuffData": [{"ID": 900005, "Name": "Poison"}]})");
    rig.Load();
    auto textsOf = [](const ChallengeCondition& condition) {
        std::string texts;
        for (const auto& demand : condition.GetConditions({.ingame_id = 900001, .level = 30})) {
            texts += fmt::format("{}{}; ", demand.isMet ? "" : "not ", demand.text);
        }
        return texts;
    };
    EXPECT_EQ(textsOf({.hero_id = "900001", .hero_class = "Tanker", .hero_attack_type = "Range", .hero_level = 30}),
              "Using hero Anh; not Using heroes with the Tanker class; Using heroes with the Range attack; "
              "Using heroes of level 30 or higher; ");
    EXPECT_EQ(textsOf({.hero_id = "x", .hero_class = "Wizard"}), "");

    const ChallengeDebuff debuff{.hero_skill = "2", .debuff_hero = "900005", .buff_monster = "none"};
    EXPECT_EQ(debuff.GetBuffs(), (std::vector<std::string>{"Lock skill 2", "Hero debuff Poison"}));
}

TEST(Challenges, ReadPlacesAndFloorsFromTexts) {
    auto placesOf = [](std::string_view rank) {
        ChallengeRankingReward reward;
        reward.rank = rank;
        std::string places;
        for (int place = 1; place <= 12; place++) {
            if (reward.IsInRank(place)) places += std::to_string(place) + " ";
        }
        return places;
    };
    EXPECT_EQ(placesOf("3"), "3 ");
    EXPECT_EQ(placesOf("4-7"), "4 5 6 7 ");
    EXPECT_EQ(placesOf("Above 10"), "10 ");
    EXPECT_EQ(placesOf("x-y"), "");
    EXPECT_EQ(placesOf(""), "");

    EXPECT_EQ(ChallengeAdventureConfig{.name = "Floor 12"}.GetFloor(), 12);
    EXPECT_EQ(ChallengeAdventureConfig{.name = "Floor"}.GetFloor(), -1);
    EXPECT_EQ(ChallengeAdventureConfig{.name = "Floor twelve"}.GetFloor(), -1);
}
