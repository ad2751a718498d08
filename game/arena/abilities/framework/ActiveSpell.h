#pragma once
#include "game/arena/abilities/framework/TimedSpell.h"
#include "game/arena/entities/ArenaHero.h"

namespace arena {

/// Skills add states of their own from 301 on.
struct BaseSpellState {
    enum : int { Neutral = 0, Idle = 201, Casting, Channeling, Cooldown };
};

/// Base of every skill: idle, a cast, a channel if the skill asks for one, and a cooldown. It can be neither cancelled
/// nor interrupted unless the skill overrides those.
class BaseArenaActiveSpell : public TimedSpell {
public:
    int CurrentChannelTime() const override { return currentChannelTime; }
    /// The server computes it from the owner's stat; a client has the one last computed.
    int GetCooldown() const override;
    bool CanCast() const override { return CurrentState() == BaseSpellState::Idle; }
    bool CanCancel() const override;
    void SetCooldown(int value, bool silentSet) override;

    void LoadSpellData(const ScriptableBaseSpellData& data) override;
    void Execute(const glm::vec3& direction, ArenaEntity* target) override;
    /// The state's entry step runs first, while `CurrentState` is still the old one.
    void ChangeState(int nextState) override;
    void Refresh(float delta) override;

protected:
    virtual void ChangeToIdling() {}
    virtual void ChangeToCasting();
    virtual void ChangeToChanneling();
    virtual void ChangeToCooldown();
    virtual void ChannelingUpdate(float delta);
    virtual void CoolDownUpdate(float delta);

    /// Goes to the cooldown. A skill that channels calls `StartChannel` from its override instead.
    void FinishCast() override { EndExecution(); }
    virtual void FinishChannel();
    virtual void PlayChannelAnimation() { PlayAnimation(spellData->channelAnimation); }
    virtual void PlayFinishChannelAnimation() { PlayAnimation(spellData->finishChannelAnimation); }

    bool IsBeforeTrigger() const { return CurrentState() == BaseSpellState::Casting && !castFrameTriggered; }
    /// Releases the cast locks and enters Channeling.
    void StartChannel();
    /// Releases all locks and the casting slot, and starts the cooldown unless that runs already.
    void EndExecution();

    // Two ways to answer `ProcessExecuteData`. Without input both go for the nearest entity, or else straight ahead.
    void SelectDirection(const glm::vec3& inputDirection);
    /// Also selects a point on the ground, as far out in the cast range as the stick is pushed.
    void SelectPoint(const glm::vec3& inputDirection);
    /// At once, and also while its rotation is locked.
    void FaceSelectedDirection();
    /// Where a dash, leap or blink of the owner towards this point ends.
    glm::vec3 LandingTowards(const glm::vec3& point) const;

    int channelDuration = 0;
    engine::Synced<int> currentChannelTime{this};

private:
    void DoRaiseCooldownSet(int value);

    engine::ToObservers<&BaseArenaActiveSpell::DoRaiseCooldownSet> ClientRpcRaiseCooldownSet{this};
};

class HeroActiveSpell : public BaseArenaActiveSpell {
protected:
    void DoSetSpellOwner(engine::Ref<ArenaCharacter> character) override;

    engine::Ref<ArenaHero> heroOwner; // none when the owner is no hero
};

/// A skill that gives its caster a timed buff, which its button shows as a ring.
class SelfBuffSpell : public HeroActiveSpell {
public:
    engine::Event<float, float> onSelfBuffDurationUpdate; // on clients: the seconds that remain, and the total

protected:
    /// On the server, when the buff is given.
    void ReportSelfBuff();
    /// Asked on a client that has the record: milliseconds, or none to report nothing.
    virtual std::optional<int> SelfBuffDuration() const = 0;
    /// The duration in the buff's record; none without one.
    static std::optional<int> DurationOfBuff(std::string_view buffId);
    /// `spent` is how much of the duration had passed at `serverTime`.
    void RaiseSelfBuffDuration(std::int64_t serverTime, int duration, int spent = 0) const;
    /// Unix seconds by this machine's clock.
    static std::int64_t ClockTime();

private:
    void DoRaiseApplySelfBuff(std::int64_t serverTime);

    engine::ToObservers<&SelfBuffSpell::DoRaiseApplySelfBuff> ClientRpcRaiseApplySelfBuff{this};
};

} // namespace arena
