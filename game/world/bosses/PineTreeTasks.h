#pragma once
#include "game/world/bots/BotTask.h"

#include <vector>

namespace game {

/// Sleeps until the hero comes within `distance`, then takes `timeIdle2` to wake. Only its first waking takes time.
class PineTreeIdlePhase : public BaseBotAction {
public:
    engine::Shared<float> distance;
    engine::Shared<float> timeIdle2; // seconds
    engine::Shared<std::string> animIdle1, animIdle2;
    REFLECT(PineTreeIdlePhase, distance, timeIdle2, animIdle1, animIdle2)

    void OnStart() override;
    engine::TreeResult OnTick() override;

private:
    bool isComplete = false; // it has seen the hero
    float cTime = 0;
};

/// Base of the pine tree's attack loops, which mix a combo of three spells with two single ones.
class PineTreeAttacks : public BaseBotAction {
protected:
    /// False when the spell can't be cast now.
    bool CastSpell(int spellId);
    /// Casts the combo's next spell.
    void CastSpell3();
    /// True once: in the tick in which the running cast has passed its cancel point.
    bool FinishWaiting();
    bool IsComboComplete() const;

    bool isCastingSpell = false;
    int countSpell3 = 0;

private:
    double castEnd = 0; // on the game's clock
};

/// Three attacks: the combo at a hero beyond `distance`, one of the single spells at a nearer one.
class PineTreeLastPhase : public PineTreeAttacks {
public:
    engine::Shared<float> distance;
    REFLECT(PineTreeLastPhase, distance)

    void OnStart() override { countCastSpell = 0; }
    engine::TreeResult OnTick() override;

private:
    int countCastSpell = 0;
};

/// The combo and each single spell once, in random order.
class PineTreeLastPhaseNew : public PineTreeAttacks {
public:
    REFLECT(PineTreeLastPhaseNew)

    void OnStart() override;
    engine::TreeResult OnTick() override;

private:
    enum class Attack { None, Combo, FirstSingle, SecondSingle };

    void CastNext();
    void UseUpAttack();

    std::vector<Attack> attacksLeft;
    Attack current = Attack::None;
};

} // namespace game
