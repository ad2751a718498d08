#pragma once
#include "engine/assets/DataAsset.h"
#include "engine/data/Reflect.h"

#include <vector>

namespace game {

/// Buffs for the first units that a spell hits after a rest. Several spells may share one.
class HitEffectData : public engine::DataAsset {
public:
    int Id = 0;
    float ResetInterval = 0;  // seconds without a hit until it is ready again
    std::vector<int> BuffIds; // rows of `SpellBuffAddDatas`

    REFLECT(HitEffectData, Id, ResetInterval, BuffIds)
};

} // namespace game
