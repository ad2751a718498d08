#pragma once
#include "engine/assets/DataAsset.h"
#include "engine/data/Reflect.h"

#include <optional>
#include <vector>

namespace game {

/// The finishing blow that a full stack of hits allows.
struct LastHitData {
    float percentLastHit = 0; // share of hit points at or below which it applies
    float damageIncrease = 0; // share of extra damage to heroes and bosses

    REFLECT(LastHitData, percentLastHit, damageIncrease)
};

/// How the hits of a spell add up. Several spells may share one.
class HitStackData : public engine::DataAsset {
public:
    int Id = 0;
    bool NeedHit = false; // a cast that hits nobody doesn't count
    int MaxStack = 0;
    std::vector<int> BuffIds; // rows of `SpellBuffAddDatas`, granted with each hit that counts
    std::optional<game::LastHitData> LastHitData;

    REFLECT(HitStackData, Id, NeedHit, MaxStack, BuffIds, LastHitData)
};

} // namespace game
