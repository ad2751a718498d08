/*
 * Picks a perk's numbers by the hero's rarity and puts them into its description.
 */
#include "game/content/rows/NFTSpellPassiveData.h"

#include "engine/data/TextFormat.h"

namespace game {

float NFTSpellPassiveData::GetValue(TypeRarityNFT rarity) const {
    switch (rarity) {
    case TypeRarityNFT::SS: return ssRarityValue;
    case TypeRarityNFT::SSR: return ssrRarityValue;
    case TypeRarityNFT::SSR_PLUS:
    case TypeRarityNFT::ARTIFACT: return ssrpRarityValue;
    // Any rarity without a case of its own gets the S value.
    default: return sRarityValue;
    }
}

float NFTSpellPassiveData::GetYValue(TypeRarityNFT rarity) const {
    switch (rarity) {
    case TypeRarityNFT::SS: return yValueSSRarity;
    // The names shift here: SSR reads the SSS field, and SSR_PLUS the SSSR one.
    case TypeRarityNFT::SSR: return yValueSSSRarity;
    case TypeRarityNFT::SSR_PLUS:
    case TypeRarityNFT::ARTIFACT: return yValueSSSRRarity;
    default: return yValueSRarity;
    }
}

std::string NFTSpellPassiveData::GetFinalDesc(TypeRarityNFT rarity) const {
    float second = GetYValue(rarity);
    // Only a negative number means none; 0 is still passed on as {1}.
    if (second < 0) return engine::FormatText(Description, GetValue(rarity));
    return engine::FormatText(Description, GetValue(rarity), second);
}

} // namespace game
