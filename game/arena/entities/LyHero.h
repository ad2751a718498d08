#pragma once
#include "game/arena/entities/ArenaHero.h"

#include <functional>

namespace arena {

/// Base of a normal attack that tells Ly of its kills.
struct ReportsKills {
    std::function<void()> onKillEnemy; // may be empty

protected:
    virtual ~ReportsKills() = default;
};

/// The hero who throws her sword, and whose kills prolong her third skill.
class LyHero : public ArenaMeleeHero {
public:
    REFLECT_DERIVED(LyHero, ArenaMeleeHero)

    std::function<void()> onNormalAttackSpellKill; // set by her third skill

    bool IsAffectingSkill3() const { return isAffectingSkill3; }
    void SetActiveSkill3(bool isActive) { isAffectingSkill3 = isActive; }
    void ShowSword(bool isShown);
    void RaiseNormalAttackKill() const;
    void SetNormalAttackSpell(AArenaSpell* spell) override;

protected:
    ArenaEquipment& CreateWeaponGraphic(const ScriptableBaseEquipmentData& weapon) override;

private:
    void DoShowSword(bool isShown);

    bool isAffectingSkill3 = false;
    bool isShowWeaponGraphic = true;

    engine::ToObservers<&LyHero::DoShowSword, engine::Kept> ClientRpcShowSword{this};
};

} // namespace arena
