#pragma once
#include "engine/tween/Tween.h"
#include "game/combat/skills/minotaur/PulseSkills.h"

namespace game {

class ClimbcoilSkill1 : public MinotaurP3Skill2 {
    int IntervalMs() const override { return 350; }
};

/// A lunge after the row's projectile: to the unit that it hits, which is held until the blow lands, or to a wall.
class ClimbCoilSkill2 : public Skill {
    void ProjectileHitCharacter(AttackableUnit& unit, SpellProjectile& projectile) override;
    void ProjectileHitObstacle(IObstacle& obstacle, SpellProjectile& projectile) override;
    void TakeBack() override;

    /// Ends the projectile and rushes to just before the point. Nothing moves a dead owner.
    bool RushAfter(SpellProjectile& projectile, const glm::vec3& point);
    void Arrive();
    void PlayRushEffects(bool isOn) const;

    engine::Tween rush;
    engine::Ref<AttackableUnit> heldVictim;
};

/// A slam that lands 2, 4 or 6 units ahead, as far as the nearest enemy stands.
class ClimbcoilSkill3 : public Skill {
public:
    void PlayVfxs(Ids ids, const VfxPlace& place) override;

private:
    std::string GetCastAnimation() override;
    /// 0 when no enemy is in the way.
    float DistanceToEnemyAhead() const;

    int reach = 2;
};

} // namespace game
