#pragma once
#include "game/combat/core/spells/PassiveSpell.h"
#include "game/content/Scripts.h"

namespace game {

/// An aura that hurts the local hero, then rests. It works only while the game is running.
class DurhogSkill2 : public PassiveSpell {
public:
    static constexpr ScriptLabel labels[]{"radius", "interval"};

    void OnUpdate(float deltaTime) override;

private:
    void LoadAdditionalData(const game::SpellData& row) override;
    void TriggerDamage(AttackableUnit& hero);

    float radius = 0;   // metres
    float interval = 0; // seconds of rest after a hit
    float timer = 0;    // of the rest
    bool isMakeDamage = false;
};

} // namespace game
