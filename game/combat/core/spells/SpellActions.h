#pragma once
#include "game/combat/core/records/DamageInfo.h"

namespace game {

struct CastInfo;

/// One hit of a spell on one or more units. `CastInfo`, `Spell` and `Owner` are needed.
struct SpellActionParameter {
    std::shared_ptr<game::CastInfo> CastInfo{}; // its `Damage` is the hit's
    std::shared_ptr<game::Spell> Spell{};
    engine::Ref<AttackableUnit> Owner{};
    std::vector<engine::Ref<AttackableUnit>> Targets{};
    engine::Ref<SpellProjectile> Projectile{};
    bool UseNormalAttackDamageLogic = false; // it may be critical, and may miss
    game::DaggerNftDame DaggerNftDame{};
    decltype(DamageEventParameters::Callback) Callback{};

    void AddTarget(engine::Ref<AttackableUnit> unit) { Targets.push_back(std::move(unit)); }
    void ClearTargets() { Targets.clear(); }
};

/// Turns a hit into a request to the mode controller.
class ISpellAction {
public:
    virtual ~ISpellAction() = default;
    virtual void ExecuteAction(const SpellActionParameter& hit) {}
};

/// The damage has been dealt, and the callback has run, when this returns.
class SpellDamageAction final : public ISpellAction {
public:
    void ExecuteAction(const SpellActionParameter& hit) override;
};

/// Has no effect: spells heal through their buffs and scripts.
class SpellHealAction final : public ISpellAction {
public:
    void SetFollowingBuffs(std::span<const int> buffs) { followingBuffs.assign(buffs.begin(), buffs.end()); }

private:
    std::vector<int> followingBuffs;
};

} // namespace game
