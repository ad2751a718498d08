#include "game/content/DBM.h"
#include "engine/draw/Fonts.h"
#include "engine/ui/Image.h"
#include "game/content/rows/CharacterData.h"
#include "game/content/rows/CharacterStatsData.h"
#include "tests/game/content/ContentRig.h"

using namespace game;

TEST(DBM, ShipsWithTheLooksThatScreensAskFor) {
    ContentRig rig;
    const DBMConfig& config = DBM::Config();
    for (auto row : engine::EnumValues<TypeColorRow>()) EXPECT_GT(config.visualConfig.GetColorRow(row).a, 0);
    for (int rarity = 0; rarity < static_cast<int>(TypeRarityNFT::None); rarity++) {
        ASSERT_TRUE(config.nftHeroSOData.GetRarityNft(rarity)) << rarity;
        engine::Fonts::Shared().FindIcon(config.nftHeroSOData.GetRarityNft(rarity)->iconMedal);
    }
    EXPECT_EQ(rig.log, ""); // unknown icons
    EXPECT_FALSE(config.nftHeroSOData.GetRarityNft(TypeRarityNFT::None));

    engine::Image button;
    button.SetValues(config.visualConfig.materialConfig.matDisableObject);
    EXPECT_EQ(button.Value("grey"), 1);
    button.SetValues({});
    EXPECT_EQ(button.Value("grey"), 0);
}

TEST(DBM, KnowsAllRowsOfAHero) {
    ContentRig rig;
    engine::SceneObject::Create("Shipped").AddComponent<ContentManager>();
    rig.app.GetLoop().RunFrame(0.01);
    for (const auto& [name, id] : DBM::Config().heroCollectionConfig.dictHero) {
        const HeroSOData hero = DBM::Config().heroCollectionConfig.GetHero(name);
        ASSERT_TRUE(hero.heroData && hero.baseStatData) << id;
        EXPECT_FALSE(hero.levelUpData.empty() || hero.rarityUpData.empty()) << id;
    }
}

TEST(DBM, WhiteStandsInForMissingColours) {
    VisualConfigSOData visuals;
    EXPECT_THROW(visuals.GetColorRow(TypeColorRow::BROWN_CA9B63), ContentError);
    visuals.dictColorRow.Set(TypeColorRow::WHITE, {1, 1, 1, 0.5f});
    EXPECT_EQ(visuals.GetColorRow(TypeColorRow::BROWN_CA9B63).a, 0.5f);

    NftHeroSOData heroes;
    heroes.dictHeroVisual.Set("1203", {TypeCharName::LUNA});
    EXPECT_EQ(heroes.GetHeroVisual(1203)->typeHeroName, TypeCharName::LUNA);
    EXPECT_FALSE(heroes.GetHeroVisual(12));
}

TEST(DBM, ListsItsBlockchainHeroesInOrder) {
    ContentRig rig;
    rig.Add(R"({"Scriptable/GameConfig/CharacterData": [
        {"CharID": 900001}, {"CharID": 900002, "IsNft": true}, {"CharID": 900003, "IsNft": true}]})");
    rig.Load();
    HeroCollectionConfig heroes{.dictHero = {{TypeCharName::NFT_LY, 900003},
                                             {TypeCharName::JACK, 900001},
                                             {TypeCharName::BUCK, 900404},
                                             {TypeCharName::NFT_JACK, 900002}}};
    std::vector<int> listed;
    for (const HeroSOData& hero : heroes.TestListHeroNft()) listed.push_back(hero.heroData->CharID);
    EXPECT_EQ(listed, (std::vector{900003, 900002}));
}
