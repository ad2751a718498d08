#pragma once
#include "engine/assets/DataAsset.h"
#include "engine/data/Reflect.h"

#include <vector>

namespace game {

/// When players are asked to rate the game.
class AppRatingConfig : public engine::DataAsset {
public:
    std::vector<float> ratingTimes; // minutes before each prompt; the last counts for all that follow
    REFLECT(AppRatingConfig, ratingTimes)
};

} // namespace game
