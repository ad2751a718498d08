#pragma once
#include "game/content/BaseStatDefinitions.h"
#include "game/content/FieldCheck.h"
#include "game/content/TypeRarityNFT.h"

#include <string>

namespace game {

/// The moment at which a perk acts.
enum class PassiveTriggerCondition { TakeDamage, Reload, NormalAtk, LevelClear, Attack, StartGame, ChangeHP };
REFLECT_ENUM(PassiveTriggerCondition, TakeDamage, Reload, NormalAtk, LevelClear, Attack, StartGame, ChangeHP)

/// A perk of blockchain heroes. Its ID chooses the class that does it; the hero's rarity chooses its strength.
struct NFTSpellPassiveData {
    int ID = 0;
    std::string Description; // {0} is the value, {1} the second one
    std::string Name;
    std::string IconPath;
    std::string TriggerConditionDesc;
    float sRarityValue = 0; // mostly percent
    float ssRarityValue = 0;
    float ssrRarityValue = 0;
    float ssrpRarityValue = 0;
    PassiveTriggerCondition TriggerCondition{};
    bool isUpdate = false;      // it also acts each frame
    BaseStatDefinitions stat{}; // for perks that change one
    float yValueSRarity = 0;    // the second value; below 0: there is none
    float yValueSSRarity = 0;
    float yValueSSSRarity = 0;
    float yValueSSSRRarity = 0;

    REFLECT(NFTSpellPassiveData, ID, Description, Name, IconPath, TriggerConditionDesc, sRarityValue, ssRarityValue,
            ssrRarityValue, ssrpRarityValue, TriggerCondition, isUpdate, stat, yValueSRarity, yValueSSRarity,
            yValueSSSRarity, yValueSSSRRarity)
    static constexpr FieldCheck checks[]{
        {.fields = "Description Name IconPath sRarityValue ssRarityValue ssrRarityValue ssrpRarityValue",
         .needed = true},
        {.fields = "IconPath", .assetIn = ""},
    };

    float GetValue(TypeRarityNFT rarity) const;
    float GetYValue(TypeRarityNFT rarity) const;
    std::string GetFinalDesc(TypeRarityNFT rarity) const;
};

} // namespace game
