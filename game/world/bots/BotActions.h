#pragma once
#include "game/world/bots/BotTask.h"

// Tasks that cast, summon, and change a monster's buffs, immunities and animation.

namespace game {

/// Stops, casts at the hero and runs until the spell's cancel point. Fails when the spell can't be cast now.
class BotCastSpell : public BaseBotAction {
public:
    engine::Shared<bool> useSlot;
    engine::Shared<unsigned> selectedSpell; // its id, or its slot
    REFLECT(BotCastSpell, useSlot, selectedSpell)

    void OnStart() override;
    engine::TreeResult OnTick() override;

protected:
    /// Whether the task has waited long enough for the spell that it has cast.
    virtual bool IsCastOver() const;

    std::shared_ptr<Spell> spellToCast;
    double startTime = 0;
    float waitTime = 0; // seconds
    bool successfulCast = false;
};

class BotCastSpellFirst : public UntilFirstSuccess<BotCastSpell> {
public:
    REFLECT_DERIVED(BotCastSpellFirst, BotCastSpell)
};

class BotCancelSkill : public BaseBotAction {
public:
    REFLECT(BotCancelSkill)

    engine::TreeResult OnTick() override;
};

/// Sets `IsHit` once the current spell has hit somebody, and never resets it.
class SetSharedBotAttackHit : public BaseBotAction {
public:
    engine::Shared<bool> IsHit;
    REFLECT(SetSharedBotAttackHit, IsHit)

    engine::TreeResult OnTick() override;
};

/// Lets monsters jump out of the unit to places within `spawnRange` along each axis.
class BotSpawnMonster : public BaseBotAction {
public:
    engine::Shared<int> spawnMonsterId, monsterCount;
    engine::Shared<unsigned> monsterLevel;
    engine::Shared<bool> useCurrentDungeonLevel, runOnceOnly;
    engine::Shared<float> spawnRange;
    REFLECT(BotSpawnMonster, spawnMonsterId, monsterCount, monsterLevel, useCurrentDungeonLevel, runOnceOnly,
            spawnRange)

    engine::TreeResult OnTick() override;

private:
    bool isExecuted = false;
};

class BotAddBuff : public BaseBotAction {
public:
    engine::Shared<bool> addOne; // once in a monster's life
    engine::Shared<int> buffId;
    REFLECT(BotAddBuff, addOne, buffId)

    engine::TreeResult OnTick() override;

private:
    bool isAdded = false;
};

/// Until its first run, the hero's revive ends the buff too.
class BotEndBuff : public BaseBotAction {
public:
    engine::Shared<int> buffId;
    REFLECT(BotEndBuff, buffId)

    void OnAwake() override;
    engine::TreeResult OnTick() override;
    void OnEnd() override;

private:
    void EndBuff();
};

// These two add a vote for the immunity, or take one back.
class SetBotIgnoreKnockBack : public BaseBotAction {
public:
    engine::Shared<bool> IsIgnoreKnockBack;
    REFLECT(SetBotIgnoreKnockBack, IsIgnoreKnockBack)

    engine::TreeResult OnTick() override;
};

class SetBotIgnoreStun : public BaseBotAction {
public:
    engine::Shared<bool> IsIgnoreStun;
    REFLECT(SetBotIgnoreStun, IsIgnoreStun)

    engine::TreeResult OnTick() override;
};

class PlayAnimation : public BaseBotAction {
public:
    engine::Shared<std::string> animation;
    engine::Shared<float> animationSpeed = 1;
    REFLECT(PlayAnimation, animation, animationSpeed)

    engine::TreeResult OnTick() override;
};

class ResetAnimation : public BaseBotAction {
public:
    engine::Shared<std::string> animation;
    REFLECT(ResetAnimation, animation)

    engine::TreeResult OnTick() override;
};

} // namespace game
