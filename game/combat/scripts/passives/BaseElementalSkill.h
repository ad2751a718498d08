#pragma once
#include "game/combat/core/spells/PassiveSpell.h"

namespace game {

class LabelledValues;
struct CharacterDieParameters;

/// A ball that follows its owner and casts the spell by itself, at enemies in a cone ahead of the owner. It is never
/// the owner's current spell. Only construction and upgrades make a ball; without one the spell still fires.
class BaseElementalSkill : public PassiveSpell {
public:
    /// None while its model loads, and after `Disable`.
    SpellProjectile* Ball() const;

    void Construct(AttackableUnit* owner, const game::SpellData& row, BaseEquipment* equipment) override;
    void Disable() override;

    glm::vec3 GetActorPosition() const override;
    using PassiveSpell::FindNearestTarget;
    AttackableUnit* FindNearestTarget(const glm::vec3& position, float range, bool useRaycast, TargetFilter filter,
                                      Objects exceptions = {}) const override;
    using PassiveSpell::CreateProjectileAsync;
    ProjectileTask CreateProjectileAsync(ProjectileData row, float recoil, int ricochets) override;

protected:
    /// Ids of what changes at the levels 2 and 3, from the labels "<prefix>2" and "<prefix>3".
    struct LevelIds {
        int second = 0;
        int third = 0;

        static LevelIds Read(const LabelledValues& values, const std::string& prefix);
        /// None for any other level.
        std::optional<int> At(int level) const;
    };

    void LoadAdditionalData(const game::SpellData& row) override;
    void SetCurrentOwnerSpell() override {}
    void ReadyUpdate(float deltaTime) override;
    /// The firing rule. This one tries a cast four times a second.
    virtual void DetectAndShootEnemy();
    /// A firing rule that casts in the first frame with a target.
    void ShootNearestEnemy();
    AttackableUnit* FindEnemyAhead() const;

    /// Swaps the ball for that of the level; other levels than 2 and 3 have none.
    void UpLevelBall(int level);
    void RemoveBall(bool atOnce);
    /// In place of the row's hit buffs; those of earlier upgrades stay. -1 adds none.
    void SwapHitBuff(int buffAddID);
    static void RemoveOnce(std::vector<int>& list, Ids ids);

    const ProjectileData* ballData = nullptr; // of level 1
    int upgradeLevel = 1;

private:
    engine::Task<> CreateBallAsync(const ProjectileData* row);
    void OnOwnerMayHaveDied(const CharacterDieParameters& death);

    engine::Ref<SpellProjectile> ball;
    unsigned ballVersion = 0; // grows with each removal, so that a ball that loads too late knows it is outdated
    LevelIds upgradedBalls;
    int detectAngle = 0;   // degrees to either side
    float currentTick = 0; // seconds until the next try
};

} // namespace game
