#pragma once
#include "game/combat/core/spells/PassiveSpell.h"

namespace game {

/// A ring of shields around its owner. `BlockShieldProjectile` places each shield from these values.
class BlockShield : public PassiveSpell {
public:
    int NumberOfShields = 0;
    float CurrentRotateAngle = 0; // degrees, of the whole ring

    /// In whole degrees: seven shields stand 51 apart.
    float AnglePerShield() const {
        const int degrees = NumberOfShields > 0 ? 360 / NumberOfShields : 0;
        return static_cast<float>(degrees);
    }
};

} // namespace game
