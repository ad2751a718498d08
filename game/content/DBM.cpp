/*
 * Joins a hero's rows from several content tables and looks up how heroes and stat rows are shown.
 * GetHero turns a name into the id that the tables share; the other lookups read dictionaries of
 * the asset that Config returns.
 */
#include "game/content/DBM.h"

#include "game/content/ContentManager.h"
#include "game/content/rows/CharacterData.h"

namespace game {

HeroSOData HeroCollectionConfig::GetHero(TypeCharName name) const {
    const int id = dictHero[name];
    // The result points at rows of these tables instead of holding copies.
    const ContentDataStorage& tables = ContentManager::Instance()->Storage;
    return {tables.CharacterDatas.Find(id), tables.CharacterBaseStatsData.Find(id), tables.RarityUpData.Find(id),
            tables.LevelupData.Find(id)};
}

std::vector<HeroSOData> HeroCollectionConfig::TestListHeroNft() const {
    std::vector<HeroSOData> heroes;
    for (const auto& [name, id] : dictHero) {
        const HeroSOData hero = GetHero(name);
        if (hero.heroData && hero.heroData->IsNft) heroes.push_back(hero);
    }
    return heroes;
}

const NftHeroVisualConfig* NftHeroSOData::GetHeroVisual(int hero) const {
    return dictHeroVisual.TryGetValue(std::to_string(hero));
}

const NftRarityConfig* NftHeroSOData::GetRarityNft(int rarity) const {
    return dictRarityNft.TryGetValue(static_cast<TypeRarityNFT>(rarity));
}

const engine::Color& VisualConfigSOData::GetColorRow(TypeColorRow row) const {
    // A row without its own colour gets WHITE, so the throw needs both to be missing.
    if (const engine::Color* color = dictColorRow.TryGetValue(row)) return *color;
    if (const engine::Color* white = dictColorRow.TryGetValue(TypeColorRow::WHITE)) return *white;
    throw ContentError(fmt::format("DBM has neither the colour {} nor WHITE", engine::EnumName(row)));
}

const DBMConfig& DBM::Config() {
    const DBM* asset = GetInstance();
    if (!asset) throw ContentError("there is no asset ScriptableObjects/DBM");
    return asset->config;
}

} // namespace game
