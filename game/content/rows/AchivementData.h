#pragma once
#include "engine/data/Reflect.h"
#include "game/content/FieldCheck.h"

#include <string>
#include <vector>

namespace game {

/// The part of the game that an achievement belongs to; its button leads there.
enum class AchivementType { Profile = 1, Monetization, Hero, HeroUpgrade, Campaign, Equipment, Weapon, Fusion };
REFLECT_ENUM(AchivementType, Profile, Monetization, Hero, HeroUpgrade, Campaign, Equipment, Weapon, Fusion)

/// How an achievement looks and what it gives.
struct AchivementData {
    int Key = 0;
    int IdOrder = 0; // its place on the screen
    std::string Id;
    game::AchivementType AchivementType{};
    std::string Description;
    int RewardId = 0; // a game item
    int RewardAmount = 0;
    int AchivementPoint = 0;

    REFLECT(AchivementData, Key, IdOrder, Id, AchivementType, Description, RewardId, RewardAmount, AchivementPoint)
    static constexpr FieldCheck checks[]{
        {.fields = "Id AchivementType Description RewardAmount", .needed = true},
        {.fields = "RewardId", .linksTo = "GameItemConfig", .min = 0},
    };
};

struct AchivementCollectionData {
    std::vector<AchivementData> AchivementDatas;
    REFLECT(AchivementCollectionData, AchivementDatas)
};

} // namespace game
