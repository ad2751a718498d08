#pragma once
#include "engine/core/Destroyable.h"

#include <span>

namespace game {

class AttackableUnit;

/// The moments at which the perks of a blockchain hero fire. The data of a moment is set just before its trigger.
/// There are no perk classes yet, so nothing answers.
class CharacterNFTSpell {
public:
    engine::Ref<AttackableUnit> Owner;

    /// Without an owner, and without perks.
    CharacterNFTSpell() = default;
    CharacterNFTSpell(engine::Ref<AttackableUnit> owner, std::span<const int> perkIDs) : Owner(std::move(owner)) {}

    void SpellsUpdate(float deltaTime) {}
    void TriggerAtStartGame() {}
    void TriggerAtLevelCleared() {}
    void TriggerAtChangeHP() {}
    void TriggerAtReload() {}
    void SetAtkAdditionalData(AttackableUnit* victim, float damage) {}
    void TriggerAtAtk() {}
    void SetNormalAtkAdditionalData(std::span<const engine::Ref<AttackableUnit>> targets, float damage) {}
    void TriggerAtNormalAtk() {}
    void SetTakeDamgeAdditionalData(AttackableUnit* attacker, float damage) {}
    void TriggerAtTakeDamage() {}
};

} // namespace game
