#pragma once
#include "engine/core/SceneObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

#include <string>
#include <vector>

namespace game {

struct CharacterData;
struct ItemRewardData;

/// An item, a piece of equipment or a hero on its rarity frame, with an amount.
class ItemUISmallReward final : public engine::Component {
public:
    engine::Ref<engine::Image> imgFrame, imgIcon;
    engine::Ref<engine::Text> txtQuantity;
    REFLECT(ItemUISmallReward, imgFrame, imgIcon, txtQuantity)

    void LoadData(const ItemRewardData& reward);

    // Empty for what the content doesn't know.
    static std::string GetItemIconPath(const std::string& id);
    static std::string GetRarityIconPath(const std::string& id, int rarity);
};

/// A hero that can be won, at the first level.
class ItemUIRewardBigHero final : public engine::Component {
public:
    engine::Ref<engine::Image> imgAvatar;
    engine::Ref<engine::Text> txtLevel, txtCharName;
    engine::Ref<engine::SceneObject> objBarStar, objClaimed;
    REFLECT(ItemUIRewardBigHero, imgAvatar, txtLevel, txtCharName, objBarStar, objClaimed)

    void LoadData(const CharacterData& hero);
    void SetClaimed(bool isClaimed) { objClaimed->SetActive(isClaimed); }
};

/// A place in a ranking: a medal for the first three, else the number on a plate.
class ItemUISlotRank final : public engine::Component {
public:
    engine::Ref<engine::Image> iconRank;
    engine::Ref<engine::Text> txtRank; // its parent is the plate
    std::vector<std::string> arrSprRank = {"Atlas/trophy_1", "Atlas/trophy_2", "Atlas/trophy_3"};
    REFLECT(ItemUISlotRank, iconRank, txtRank, arrSprRank)

    void LoadRank(int rank);
};

/// The badge of the current guild season. Fills itself whenever it comes into sight.
class ItemUIIconGuildSeason final : public engine::Component {
public:
    engine::Ref<engine::Text> txtSeason;
    std::vector<float> arrSize = {52, 26}; // font sizes: of a season, of a pre-season
    REFLECT(ItemUIIconGuildSeason, txtSeason, arrSize)

    void OnEnabled() override;

private:
    void ShowSeason(const std::string& name);
};

} // namespace game
