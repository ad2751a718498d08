#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"

#include <string>
#include <vector>

namespace arena {

class ArenaEntity;

/// Beside something that can be attacked: drops one of its power-ups when that dies.
class PowerUpDropHandler : public engine::Component {
public:
    std::vector<std::string> shouldDropPowerUpIds;
    REFLECT(PowerUpDropHandler, shouldDropPowerUpIds)

    void SetPowerUpIds(std::vector<std::string> ids) { shouldDropPowerUpIds = std::move(ids); }
    /// The list must not be empty.
    const std::string& RandomPowerUp() const;

    void OnCreated() override;

private:
    void Drop(ArenaEntity* suspect, ArenaEntity* victim);
};

} // namespace arena
