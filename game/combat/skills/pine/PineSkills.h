#pragma once
#include "engine/core/Cancel.h"
#include "game/combat/scripts/passives/SummonOrder.h"
#include "game/combat/skills/Skill.h"

namespace game {

/// Throws monsters out of the left hand, in turn ahead of the tree and behind it.
class MadPineTreeSkill1 : public Skill, public SummonOrder {
protected:
    void LoadAdditionalData(const game::SpellData& row) override;
    virtual void CreateMonsters();
    void TriggerSpawnMonster(const glm::vec3& goal, const glm::vec3& origin) const;

private:
    void OnSpellCast() override;
};

/// Throws four monsters around the middle of the level: onto the axes, then onto the diagonals, and so on.
class MadPineTreeSkill2 : public MadPineTreeSkill1 {
    void LoadAdditionalData(const game::SpellData& row) override;
    void CreateMonsters() override;

    glm::vec3 center{0}; // of the level in which the spell was made
    int countSpawn = 0;
};

/// Keeps the cast and the tree turned to the hero.
class MadPineTreeSkill3 : public Skill {
    void CastingUpdate(float deltaTime) override;
};

/// Sets projectiles down one after another along the cast. The creator doesn't offer it.
class MadPineTreeSkill4 : public Skill {
public:
    static constexpr ScriptLabel labels[]{
        "delayInSecond", {"projectTileId", "ProjectileDatas"}, "offset", "startOffset", "numProjectile"};

    engine::Task<> LaunchProjectiles() override;

private:
    void LoadAdditionalData(const game::SpellData& row) override;

    int delayInSecond = 0; // milliseconds, despite its label
    int numProjectile = 0;
    float offset = 0;      // between two projectiles, in lengths of the cast's direction
    float startOffset = 0; // from the tree to the line
    int projectTileId = 0;
};

/// Dives into the ground and waits for the hero. Then it pops up, casts its row and dies.
class PineNutsSkill2 : public Skill {
public:
    using Skill::Execute;
    void Execute() override;
    void OnUpdate(float deltaTime) override;

private:
    engine::Task<> HideAfterDive(engine::CancelToken token);
    void PopUp();
    void SetUnderground(bool isOn);
    void FinishCast() override;
    void TakeBack() override;

    engine::CancelSource dive;
    bool isUnderground = false; // from the start of the dive
    bool isHiding = false;      // from its end
    bool hasPoppedUp = false;
};

} // namespace game
