#include "game/content/DBM.h"

#include "game/content/ContentManager.h"
#include "game/content/rows/CharacterData.h"

namespace game {
namespace {

template <class Map, class Key>
const typename Map::mapped_type* FindIn(const Map& map, const Key& key) {
    auto found = map.find(key);
    return found == map.end() ? nullptr : &found->second;
}

} // namespace

std::vector<const CharacterData*> HeroCollectionConfig::TestListHeroNft() const {
    std::vector<const CharacterData*> heroes;
    for (const auto& [name, id] : dictHero) {
        const CharacterData* hero = ContentManager::Instance()->GetCharacterData(id);
        if (hero && hero->IsNft) heroes.push_back(hero);
    }
    return heroes;
}

const NftHeroVisualConfig* NftHeroSOData::GetHeroVisual(int hero) const {
    return FindIn(dictHeroVisual, std::to_string(hero));
}

const NftRarityConfig* NftHeroSOData::GetRarityNft(int rarity) const {
    return FindIn(dictRarityNft, static_cast<TypeRarityNFT>(rarity));
}

const engine::Color& VisualConfigSOData::GetColorRow(TypeColorRow row) const {
    if (const engine::Color* color = FindIn(dictColorRow, row)) return *color;
    if (const engine::Color* white = FindIn(dictColorRow, TypeColorRow::WHITE)) return *white;
    throw ContentError(fmt::format("DBM has neither the colour {} nor WHITE", engine::EnumName(row)));
}

const DBMConfig& DBM::Config() {
    const DBM* asset = GetInstance();
    if (!asset) throw ContentError("there is no asset ScriptableObjects/DBM");
    return asset->config;
}

} // namespace game
