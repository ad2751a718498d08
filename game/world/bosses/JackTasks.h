#pragma once
#include "game/combat/core/stats/StatusVotes.h"
#include "game/world/bots/BotActions.h"

// The tasks of the boss Jack, who throws his head and lets it circle.

namespace game {

/// A burst of aimed casts, `intervalShot` seconds apart from the end of one to the next. Fails as soon as one can't be
/// cast.
class JackShootAction : public BaseBotAction {
public:
    engine::Shared<float> intervalShot;
    engine::Shared<int> numberOfShot, spellId;
    REFLECT(JackShootAction, intervalShot, numberOfShot, spellId)

    void OnStart() override;
    engine::TreeResult OnTick() override;

private:
    void Shoot();

    double startTime = 0; // of the latest shot, then of the burst's end
    float waitTime = 0;   // seconds
    int countNumberShot = 0;
    bool canCast = false;
    bool isCompelteShot = false;
};

/// One whole burst in a monster's life; after that it succeeds at once.
class JackFirstShootAction : public UntilFirstSuccess<JackShootAction> {
public:
    REFLECT_DERIVED(JackFirstShootAction, JackShootAction)
};

class JackRotateHead : public BotCastSpellFirst {
public:
    REFLECT_DERIVED(JackRotateHead, BotCastSpellFirst)
};

/// Presses the spell once in a monster's life, which widens the circle of heads that are out. Always succeeds.
class JackRotateHeadPhase2 : public BaseBotAction {
public:
    engine::Shared<int> idSpell;
    REFLECT(JackRotateHeadPhase2, idSpell)

    void OnStart() override;

private:
    bool isFirst = true;
};

/// Waits for `interval` seconds, then presses the spell of the circling heads.
class JachPhase3RotateHead : public BaseBotAction {
public:
    engine::Shared<float> interval;
    REFLECT(JachPhase3RotateHead, interval)

    void OnStart() override { cTime = 0; }
    engine::TreeResult OnTick() override;

private:
    float cTime = 0;
};

/// Once in a monster's life: takes a shield, recalls the head of `idSpell` and walks to the middle of the level. On the
/// way it can't be stunned or pushed.
class JackPhase3FirstAction : public BaseBotAction {
public:
    engine::Shared<int> idSpell;
    REFLECT(JackPhase3FirstAction, idSpell)

    void OnStart() override;
    engine::TreeResult OnTick() override;
    void OnEnd() override { immunity.Release(); }

private:
    void RecallHead() const;

    glm::vec3 centerPos{0};
    StatusVotes immunity;
    bool hasShield = false;
    bool isCast = false;
};

} // namespace game
