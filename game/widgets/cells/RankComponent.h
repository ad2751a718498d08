#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

#include <string>
#include <vector>

namespace game {

/// A place in a leaderboard: a cup for the first three, else the number.
class RankComponent final : public engine::Component {
public:
    engine::Ref<engine::Image> imageRank;
    std::vector<std::string> ranksCup; // sprites, the first place's first
    engine::Ref<engine::SceneObject> rankTextHolder;
    engine::Ref<engine::Text> textRanks;
    REFLECT(RankComponent, imageRank, ranksCup, rankTextHolder, textRanks)

    /// Below 0 is no place.
    void SetRank(int rank);
};

} // namespace game
