#pragma once
#include "game/world/bosses/BotMinotaurHelper.h"
#include "game/world/bots/BotActions.h"
#include "game/world/bots/BotMoves.h"

namespace game {

class MinotaurP2Skill2;

/// Base of the tasks that have the model's `BotMinotaurHelper` jump, and wait for it. They fail without a hero, and run
/// for ever without the helper.
class BotHelpedJump : public BaseBotAction {
public:
    void OnStart() override;
    engine::TreeResult OnTick() override { return result; }

protected:
    virtual void Jump(BotMinotaurHelper& helper, AttackableUnit& hero, BotMinotaurHelper::Done done) = 0;

private:
    engine::TreeResult result = engine::TreeResult::Running;
};

/// Jumps to one unit past the hero.
class BotMinotaurJumpTopos : public BotHelpedJump {
public:
    engine::Shared<float> speed;
    REFLECT(BotMinotaurJumpTopos, speed)

private:
    void Jump(BotMinotaurHelper& helper, AttackableUnit& hero, BotMinotaurHelper::Done done) override;
};

/// Jumps to the centre of the arena and slams three times.
class BotMinotaurP3Skill1 : public BotHelpedJump {
public:
    engine::Shared<float> time1, time2, time3; // seconds up, and as many down
    engine::Shared<float> height1, height2, height3;
    engine::Shared<float> delay;     // seconds between two hops
    engine::Shared<float> jumpPower; // speed of the jump to the centre
    REFLECT(BotMinotaurP3Skill1, time1, time2, time3, height1, height2, height3, delay, jumpPower)

private:
    void Jump(BotMinotaurHelper& helper, AttackableUnit& hero, BotMinotaurHelper::Done done) override;
    void CastSlam(int spellId);
};

/// Casts a charge and pushes the boss ahead until the spell reports its end. Fails when the spell is no charge or can't
/// be cast. Speeds are units per tick, at 60 ticks a second.
class BotMinotaurP3Skill4 : public BaseBotAction {
public:
    engine::Shared<float> speed;
    engine::Shared<unsigned> spellCast;
    REFLECT(BotMinotaurP3Skill4, speed, spellCast)

    void OnStart() override;
    engine::TreeResult OnTick() override;
    void OnEnd() override;

protected:
    /// For a frame that is `ticks` long.
    virtual float NextSpeed(float ticks) { return speed; }

private:
    std::shared_ptr<MinotaurP2Skill2> charge; // none unless it was cast
};

/// A charge that gathers `speed` with every tick.
class BotMinotaurP2Skill2 : public BotMinotaurP3Skill4 {
public:
    engine::Shared<float> maxSpeed;
    REFLECT_DERIVED(BotMinotaurP2Skill2, BotMinotaurP3Skill4, maxSpeed)

    void OnStart() override;
    engine::TreeResult OnTick() override;

private:
    float NextSpeed(float ticks) override;

    float curSpeed = 0;
};

/// The charge of a spell that makes the boss wait before it sets off.
class BotTumbleHornSkill1 : public BotMinotaurP3Skill4 {
public:
    REFLECT_DERIVED(BotTumbleHornSkill1, BotMinotaurP3Skill4)
};

/// Casts a grab and runs until the boss has let go.
class BotTumbleHornSkill2 : public BotCastSpell {
public:
    REFLECT_DERIVED(BotTumbleHornSkill2, BotCastSpell)

private:
    bool IsCastOver() const override;
};

/// Chases the hero at `speedOverride`, even when that is 0.
class BotMinotaurP3Skill2 : public FollowMainCharacter {
public:
    engine::Shared<float> speedOverride;
    REFLECT_DERIVED(BotMinotaurP3Skill2, FollowMainCharacter, speedOverride)

private:
    float ChaseSpeed() const override { return speedOverride; }
};

} // namespace game
