#pragma once
#include "engine/assets/Variables.h"

namespace game {

class AttackableUnit;

/// Holds the hero that the player controls, for bots and markers.
class AttackableUnitVariable : public engine::VariableAsset<engine::Ref<AttackableUnit>> {
public:
    REFLECT(AttackableUnitVariable)
};

} // namespace game
