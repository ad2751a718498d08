#pragma once
#include "engine/tween/Tween.h"
#include "game/combat/skills/Skill.h"

namespace game {

/// Moves its caster to the left or lower edge of a square level, and sends its projectiles across the middle.
class DragonFruitPhase1Skill : public Skill {
public:
    static constexpr ScriptLabel labels[]{"is_left"}; // 0: from the left; anything else: from below

private:
    void LoadAdditionalData(const game::SpellData& row) override;
    void StartCast() override;
    ProjectileTask CreateProjectileAsync(ProjectileData row, float recoil, int ricochets) override;

    glm::vec3 PassDirection() const;
    /// The point of the pass that lies so many metres from its first edge.
    glm::vec3 PassPoint(float distance) const;

    bool isLeft = false;
};

/// A projectile from each jaw, turned apart. They hurt at intervals, and an interrupt ends them.
class DragonFruitSkill1 : public Skill {
public:
    static constexpr ScriptLabel labels[]{"dame_interval", "angle"};

    void OnSpellProjectileTriggerHitStay(CollisionDetector& detector, SpellProjectile& projectile) override;

private:
    void LoadAdditionalData(const game::SpellData& row) override;
    engine::Task<> LaunchProjectiles() override;
    void TakeBack() override;
    void PlaceAtJaw(SpellProjectile* projectile, std::string_view jaw, float turn) const;

    engine::Ref<SpellProjectile> projectile1, projectile2; // left and right
    float dameInterval = 0;                                // seconds
    float anglePlus = 0;                                   // degrees
};

/// Lifts the model while the unit stays on the ground. A flight keeps its own time, whatever becomes of the cast, so
/// the row's cast point must be set to its landing.
class DragonFruitFlight : public Skill {
protected:
    static constexpr float descentTime = 0.57f; // seconds

    engine::Tween TweenHeight(AttackableUnit& flyer, float height, float seconds);
    static void ShowHeadBar(const AttackableUnit& flyer, bool isShown);
    /// Marks the cast's position, and ends when the descent is due.
    engine::Task<> AnnounceLanding(engine::Ref<AttackableUnit> flyer, std::string animation);
    engine::Task<> Descend(engine::Ref<AttackableUnit> flyer);
};

/// Up, and down on the spot after 3.22 seconds.
class DragonFruitSkill2 : public DragonFruitFlight {
    void StartCast() override;
    engine::Task<> Fly(engine::Ref<AttackableUnit> flyer);
};

/// Up, and after 2.92 seconds down where the target stood after 1.95.
class DragonFruitSkill3 : public DragonFruitFlight {
    void StartCast() override;
    engine::Task<> Fly(engine::Ref<AttackableUnit> flyer);
};

} // namespace game
