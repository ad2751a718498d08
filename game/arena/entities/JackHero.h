#pragma once
#include "game/arena/entities/ArenaHero.h"

namespace arena {

/// What Jack needs of his skills, of which only one may use his head at a time.
class IJackSkill {
public:
    /// Whether it may be cast again while it is the casting spell.
    virtual bool AbleToRecast() const = 0;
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
    void UnlockSkills();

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
