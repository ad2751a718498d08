#pragma once
#include "game/arena/entities/ArenaHero.h"

namespace arena {

/// What Jack needs of his skills, which take his head. Each is locked while another has it.
class IJackSkill {
public:
    /// Whether it may be cast again while it is the casting spell.
    virtual bool AbleToRecast() const = 0;
    /// From its trigger until the head is back.
    virtual bool HasHead() const = 0;
    virtual void Lock() = 0;
    virtual void Unlock() = 0;

protected:
    virtual ~IJackSkill() = default;
};

/// The hero who throws his head.
class JackHero : public ArenaHero {
public:
    REFLECT_DERIVED(JackHero, ArenaHero)

    // On the server
    void HideHead() { SetHidingHead(true); }
    void ShowHead() { SetHidingHead(false); }
    void LockOtherSkills(const IJackSkill* except);
    /// Passes over the skills from which another still keeps the head.
    void UnlockSkills();
    /// Whether a skill other than this one has the head.
    bool IsHeadTaken(const IJackSkill* except = nullptr) const;

    bool IsHidingHead() const { return isHidingHead; }
    bool CanCastSpell(AArenaSpell* spell) const override;

protected:
    void ServerSyncData(engine::ConnectionId connection) override;
    void InitGraphic(engine::SceneObject& newModel) override;

private:
    void SetHidingHead(bool isHiding);
    void DoShowHead(bool isHiding);

    bool isHidingHead = false;

    engine::ToOne<&JackHero::DoShowHead> TargetRpcShowHead{this};
    engine::ToObservers<&JackHero::DoShowHead> ClientRpcShowHead{this};
};

} // namespace arena
