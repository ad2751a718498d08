/*
 * Keeps the list of power-ups a character has collected and turns it into stats. CollectPowerUp
 * records the ID before it calls ApplyPowerUp, so the count includes the new one, and then sends
 * that count to clients. On death DropPowerUps posts events that create some of them again nearby.
 */
#include "game/arena/world/powerups/PowerUpCollector.h"

#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "game/arena/core/ArenaEvents.h"
#include "game/arena/entities/ArenaCharacter.h"
#include "game/arena/world/powerups/PowerUpEntity.h"

#include <cmath>

namespace arena {

void PowerUpCollector::OnCreated() {
    character = GetComponent<ArenaCharacter>();
    if (character) character->onUnitDie.Add(this, &PowerUpCollector::DropPowerUps);
}

void PowerUpCollector::CollectPowerUp(PowerUpEntity& powerUp) {
    // A full collector returns before the power-up is marked or removed, so it stays in the world.
    if (Count() >= maxCollectCount) return;
    const ScriptablePowerUpEntityData& data = *powerUp.PowerUpData();
    Post(GameTrackingEvent::PowerUpCollect, character.Get());
    powerUp.SetCollected();
    powerUp.Remove();
    collectedPowerUps.push_back(data.ID());
    ApplyPowerUp(data, Count());
    ClientRpcUpdateCollectedPowerUp(Count());
}

void PowerUpCollector::ApplyPowerUp(const ScriptablePowerUpEntityData& data, int count) {
    // The new bonus covers the whole count, so the previous one has to go first. With a base of
    // 100, 10 percent and a count of 3, it is 100 * 1.1³ - 100 = 33.1.
    character->RemoveStatModifier(attackModifier);
    const float base = character->Stats().GetStatBaseValue(CharacterStatType::ATK);
    attackModifier.flatBonus = base * std::pow(1 + data.percentAttackBonus / 100, static_cast<float>(count)) - base;
    engine::Log::Info("Bonus: {}", attackModifier.flatBonus);
    character->AddStatModifier(attackModifier);
    character->AddStatModifier({.stat = CharacterStatType::HP, .flatBonus = data.flatHpBonus});
    Post(CoreGameplayEventID::EntityTakeHeal,
         TakeHealData{.from = character, .target = character, .healAmount = data.flatHpBonus});
}

void PowerUpCollector::DropPowerUps(ArenaEntity*, ArenaEntity*) {
    constexpr float dropRange = 0.75f; // units along x and z
    if (collectedPowerUps.empty()) return;
    // Drops half, rounded down, but at least one: 5 give 2, and 1 gives 1. That minimum is why an
    // empty list must return above.
    for (int i = 0; i < std::max(1, Count() / 2); ++i) {
        const glm::vec3 offset{engine::Random::Range(-dropRange, dropRange), 0,
                               engine::Random::Range(-dropRange, dropRange)};
        Post(CoreGameplayEventID::CreatePowerUp,
             CreatePowerUpEventData{collectedPowerUps[i], character->Position() + offset});
    }
}

void PowerUpCollector::DoShowCollectedPowerUp(int count) {
    engine::Log::Info("do show collected power up");
    onPowerUpCountChanged.Post(count);
}

} // namespace arena
