/*
 * Turns the death of the entity beside it into a new power-up: the death event leads to a random
 * pick, which is posted with this object's position for others to create.
 */
#include "game/arena/world/powerups/PowerUpDropHandler.h"

#include "engine/core/Random.h"
#include "game/arena/core/ArenaEvents.h"
#include "game/arena/entities/ArenaEntity.h"

namespace arena {

void PowerUpDropHandler::OnCreated() {
    if (auto* entity = GetComponent<IArenaAttackableEntity>()) entity->onUnitDie.Add(this, &PowerUpDropHandler::Drop);
}

const std::string& PowerUpDropHandler::RandomPowerUp() const {
    return engine::Random::Pick(shouldDropPowerUpIds);
}

void PowerUpDropHandler::Drop(ArenaEntity*, ArenaEntity*) {
    // The pick below needs at least one id.
    if (shouldDropPowerUpIds.empty()) return;
    Post(CoreGameplayEventID::CreatePowerUp, CreatePowerUpEventData{RandomPowerUp(), GetTransform().Position()});
}

} // namespace arena
