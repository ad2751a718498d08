#pragma once
#include "engine/core/Destroyable.h"
#include "game/content/TargetFilter.h"

namespace game {

class AttackableUnit;

/// Which units a search accepts, as seen by the unit that searches.
struct TargetFilterParameter {
    engine::Ref<AttackableUnit> SourceUnit{};
    TargetFilter Filter{};
};

} // namespace game
