#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"

namespace game {

/// Loads all shots, effects and sounds while a battle's scene is still covered. The first request for a key takes a
/// frame, so without this the first shot of each kind would leave late.
///
/// They are small, and scripts name theirs at run time, so it doesn't ask which of them this battle needs.
class BattleAssetPreloader final : public engine::Component {
public:
    REFLECT(BattleAssetPreloader)

    void OnStarted() override;
};

} // namespace game
