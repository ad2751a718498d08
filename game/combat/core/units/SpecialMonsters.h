#pragma once
#include "game/combat/core/units/AttackableUnit.h"

namespace game {

/// The unseen first phase of the dragon fruit boss. It can't be touched, and dies when it is the last monster.
class DragonFruitPhase1 : public AttackableUnit {
public:
    REFLECT_DERIVED(DragonFruitPhase1, AttackableUnit)

    void OnCreated() override;
    void Appear(const glm::vec3& position, const glm::quat& rotation) override;

private:
    void OnDie(const CharacterDieParameters* death);
};

/// Answers a lethal hit by blowing itself up. The blow skill sets `IsBlown` when it is done and calls `Die` again.
class MonsterCactus4Elite : public AttackableUnit {
public:
    bool IsBlown = false;
    int blowSkillId = 0; // one of its spells
    REFLECT_DERIVED(MonsterCactus4Elite, AttackableUnit, blowSkillId)

    void Init(const glm::vec3& position, const glm::quat& rotation) override;
    void Die(const CharacterDieParameters& death) override;
    void CastBlowSkill();

private:
    engine::Task<> StartBlowing(CharacterDieParameters death);
    void DieIfBlown(const CharacterDieParameters& death);

    bool isBlowCasted = false;
};

/// Rooted: only forced commands move it.
class MonsterPumme : public AttackableUnit {
public:
    REFLECT_DERIVED(MonsterPumme, AttackableUnit)

    bool CanMove() const override { return false; }
};

/// Takes all lesser monsters with it when it dies.
class PineTreeBoss : public AttackableUnit {
public:
    REFLECT_DERIVED(PineTreeBoss, AttackableUnit)

    void Die(const CharacterDieParameters& death) override;

private:
    engine::Task<> RemoveAllEnemies();
};

} // namespace game
