#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

#include <string>
#include <vector>

namespace game {

/// A place in a ranking: a trophy for the best, a number for all others.
class ItemRanking : public engine::Component {
public:
    engine::Ref<engine::Image> imageTrophy;
    engine::Ref<engine::Text> textRank;     // has a holder of its own
    std::vector<std::string> imageTrophies; // sprites, the first place's first
    REFLECT(ItemRanking, imageTrophy, textRank, imageTrophies)

    void SetData(int rank);
};

} // namespace game
