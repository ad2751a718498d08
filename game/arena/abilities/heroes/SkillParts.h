#pragma once
#include "game/arena/abilities/framework/ActiveSpell.h"

// What the skills of several heroes have in common.

namespace arena {

class IArenaVfxHandler;

/// A skill that a cancel or a stun ends before its trigger. The cooldown starts all the same.
template <class Base = HeroActiveSpell>
class CancellableSkill : public Base {
public:
    void Cancel() override {
        if (this->IsBeforeTrigger()) this->EndExecution();
    }
    void Interrupt() override {
        Cancel();
        Base::Interrupt();
    }
};

/// Leaves ground that gives a buff, twenty times a second, to whoever stands on it.
class GroundBuffSkill : public HeroActiveSpell {
public:
    void LateRefresh(float lateDelta) override;

protected:
    virtual const std::string& GroundBuffId() const = 0;
    /// The piece needs a `ColliderDetectorWithStay`.
    void WatchGround(ArenaProjectile& piece);

    std::vector<engine::Ref<ArenaEntity>> hitEntities; // on any piece since the last tick

private:
    void OnGroundStay(ArenaEntity& entity, ArenaProjectile&);
    void OnGroundExit(ArenaEntity& entity, ArenaProjectile&);

    float currentBuffTick = 0; // seconds since the last tick
};

/// An attached effect that its skill ends. Only a row with `useNetwork` and a lifetime can be hidden.
class HeldVfx : public engine::Watched {
public:
    /// An empty id shows nothing.
    void Show(const std::string& vfxId, ArenaEntity& anchor);
    void Hide();

private:
    engine::Ref<IArenaVfxHandler> handler;
};

/// A record's distance or speed in units.
inline float FromThousandths(int value) {
    return static_cast<float>(value) / 1000;
}

} // namespace arena
