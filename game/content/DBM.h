#pragma once
#include "engine/draw/ColorFields.h"
#include "game/content/Table.h"
#include "game/content/TypeRarityNFT.h"
#include "game/core/GenericDictionary.h"
#include "game/core/SingletonScriptableObject.h"

#include <string>
#include <vector>

namespace game {

struct CharacterData;
struct CharacterStatsData;
struct LevelUpData;
struct RarityUpData;

enum class TypeCharName {
    FIRE_FOX,
    JACK,
    LUNA,
    LY,
    BUFENO,
    BUCK,
    NFT_FIRE_FOX,
    NFT_JACK,
    NFT_LUNA,
    NFT_LY,
    NFT_BUFENO,
    NFT_BUCK,
};
REFLECT_ENUM(TypeCharName, FIRE_FOX, JACK, LUNA, LY, BUFENO, BUCK, NFT_FIRE_FOX, NFT_JACK, NFT_LUNA, NFT_LY, NFT_BUFENO,
             NFT_BUCK)

/// Colours that rows of stats alternate between.
enum class TypeColorRow { WHITE, BROWN_CA9B63, BROWN_CA9B63_OPACITY, BROWN_CA9B63_OPACITY_LOW };
REFLECT_ENUM(TypeColorRow, WHITE, BROWN_CA9B63, BROWN_CA9B63_OPACITY, BROWN_CA9B63_OPACITY_LOW)

/// Changes how a graphic looks: `image.SetValues(material)`, and `image.SetValues({})` to take it off.
using GraphicMaterial = engine::OrderedMap<std::string, float>;

/// How a blockchain hero of one rarity is shown. Sprites are named as images name them.
struct NftRarityConfig {
    std::string bgReward;
    std::string holderRewardTop;
    std::string holderRewardBottom;
    std::string holderPedal;   // below the hero
    std::string holderBigInfo; // title of its sheet
    std::string holderSlotAva; // around its portrait
    std::string iconMedal;
    engine::Color rarityColor;
    engine::Color rarityHeroNameColor;

    REFLECT(NftRarityConfig, bgReward, holderRewardTop, holderRewardBottom, holderPedal, holderBigInfo, holderSlotAva,
            iconMedal, rarityColor, rarityHeroNameColor)
};

/// How rows of a blockchain hero's own stats are shown.
struct NftStatVisualConfig {
    std::string holderLongStatRow;
    std::string holderSmallStatRow;
    engine::Color fontTitleColor;
    engine::Color fontContentColor;
    GraphicMaterial fontMaterial;

    REFLECT(NftStatVisualConfig, holderLongStatRow, holderSmallStatRow, fontTitleColor, fontContentColor, fontMaterial)
};

/// Whose look a blockchain hero has.
struct NftHeroVisualConfig {
    TypeCharName typeHeroName{};

    REFLECT(NftHeroVisualConfig, typeHeroName)
};

struct NftHeroSOData {
    NftStatVisualConfig statVisualConfig;
    GenericDictionary<TypeRarityNFT, NftRarityConfig> dictRarityNft;
    GenericDictionary<std::string, NftHeroVisualConfig> dictHeroVisual; // by the hero's id

    REFLECT(NftHeroSOData, statVisualConfig, dictRarityNft, dictHeroVisual)

    // None when there is no entry.
    const NftHeroVisualConfig* GetHeroVisual(int hero) const;
    const NftRarityConfig* GetRarityNft(int rarity) const;
    const NftRarityConfig* GetRarityNft(TypeRarityNFT rarity) const { return GetRarityNft(static_cast<int>(rarity)); }
};

struct GameMaterialConfig {
    GraphicMaterial matMainFontDefault;
    GraphicMaterial matDisableObject;
    GraphicMaterial matBlackObject;

    REFLECT(GameMaterialConfig, matMainFontDefault, matDisableObject, matBlackObject)
};

struct VisualConfigSOData {
    GameMaterialConfig materialConfig;
    GenericDictionary<TypeColorRow, engine::Color> dictColorRow;

    REFLECT(VisualConfigSOData, materialConfig, dictColorRow)

    /// White stands in for a missing colour.
    const engine::Color& GetColorRow(TypeColorRow row) const;
};

/// All that the content tables hold of one hero. Rows are none, and lists empty, where a table doesn't know the hero.
struct HeroSOData {
    const CharacterData* heroData;
    const CharacterStatsData* baseStatData;
    RowList<RarityUpData> rarityUpData;
    RowList<LevelUpData> levelUpData;
};

struct HeroCollectionConfig {
    GenericDictionary<TypeCharName, int> dictHero; // by the id that all tables know a hero by

    REFLECT(HeroCollectionConfig, dictHero)

    HeroSOData GetHero(TypeCharName name) const;
    /// The blockchain heroes among them, for trying out screens.
    std::vector<HeroSOData> TestListHeroNft() const;
};

struct DBMConfig {
    HeroCollectionConfig heroCollectionConfig;
    NftHeroSOData nftHeroSOData;
    VisualConfigSOData visualConfig;

    REFLECT(DBMConfig, heroCollectionConfig, nftHeroSOData, visualConfig)
};

/// How screens show heroes, stats and what is switched off: `DBM::Config().visualConfig`.
class DBM : public SingletonScriptableObject<DBM> {
public:
    DBMConfig config;
    REFLECT(DBM, config)

    static const DBMConfig& Config();
};

} // namespace game
