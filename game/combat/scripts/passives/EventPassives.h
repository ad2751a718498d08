#pragma once
#include "game/combat/core/spells/PassiveSpell.h"
#include "game/combat/scripts/passives/SummonOrder.h"
#include "game/content/Scripts.h"

// Passive spells that answer hits and deaths.

namespace game {

struct CharacterDieParameters;
struct DamageInfo;

/// A hit of the owner's normal attack may kill a weakened target outright, even one that is missed or blocked.
class Headshot : public PassiveSpell {
public:
    static constexpr ScriptLabel labels[]{"remain_hp_percent", "chance"};

    void Active() override;
    void Disable() override;

private:
    void LoadAdditionalData(const game::SpellData& row) override;
    void OnBeforeTakeDamage(const DamageInfo& hit);

    float remainHpPercentToCheck = 0; // a fraction
    float chance = 0;                 // percent
};

/// Shortly after its owner's death, monsters jump out of the body, to the right and the left in turn.
class SpawnMonsterAfterDie : public PassiveSpell, public SummonOrder {
public:
    void Active() override;
    void Disable() override;

private:
    void LoadAdditionalData(const game::SpellData& row) override;
    void OnCharacterDie(const CharacterDieParameters& death);
};

/// Casts itself on its owner once in each cooldown. A hit that lands on the owner starts the wait and the count over.
class BaseStackBuffPassiveSpell : public PassiveSpell {
public:
    static constexpr ScriptLabel labels[]{"max_buff_stack"};
    int MaxStack = 0;

    int CurrentStack() const { return currentStack; }

    void Active() override;
    void Disable() override;
    void OnUpdate(float deltaTime) override;

private:
    void LoadAdditionalData(const game::SpellData& row) override;
    void OnTakeDamage(const DamageInfo& hit);
    void ResetStack();

    int currentStack = 0;
};

} // namespace game
