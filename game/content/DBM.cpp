#include "game/content/DBM.h"

#include "game/content/Table.h"

namespace game {
namespace {

template <class Map, class Key>
const typename Map::mapped_type* FindIn(const Map& map, const Key& key) {
    auto found = map.find(key);
    return found == map.end() ? nullptr : &found->second;
}

} // namespace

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
