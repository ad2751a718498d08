#include "game/content/DBM.h"

#include "game/content/ContentManager.h"
#include "game/content/rows/CharacterData.h"

namespace game {

std::vector<const CharacterData*> HeroCollectionConfig::TestListHeroNft() const {
    std::vector<const CharacterData*> heroes;
    for (const auto& [name, id] : dictHero) {
        const CharacterData* hero = ContentManager::Instance()->GetCharacterData(id);
        if (hero && hero->IsNft) heroes.push_back(hero);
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
