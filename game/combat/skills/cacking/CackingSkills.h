#pragma once
#include "game/combat/skills/SelfCentredSkill.h"

// The skills of the cactus king.

namespace game {

class CackingPunchSpell : public SelfCentredSkill {};

/// The row's cast twice, each with an animation of its own. Between them the spell stays `Casting` and holds no locks.
class CackingSkill04 : public Skill {
public:
    static constexpr ScriptLabel labels[]{"first_anim", "second_anim", "time_delay_between_anim"};

private:
    enum class Step { FirstCast, Pause, SecondCast };

    void LoadAdditionalData(const game::SpellData& row) override;
    void ResetTimer() override;
    void CastingUpdate(float deltaTime) override;
    void FinishCast() override;
    void StartSecondCast();

    std::string firstCastAnim, secondCastAnim;
    float pauseLength = 0; // seconds
    float pauseLeft = 0;
    Step step = Step::FirstCast;
};

/// A channel that fires a ring of spikes at each of its listed times. The rays are fixed in the world, and lie at both
/// 0 and 360 degrees. A ring that has begun outlasts the channel.
class CackingSpikeSpell : public Skill {
public:
    static constexpr ScriptLabel labels[]{"angle_per_bullet_ray", "spill_bullet_turn_count"};
    static void CheckRow(const game::SpellData& row);

private:
    void LoadAdditionalData(const game::SpellData& row) override;
    void OnSpellPreChannel() override { currentSpillIndex = 0; }
    void OnSpellChanneling() override;
    void UpdateRangeIndicator(float deltaTime) override;
    engine::Task<> LaunchProjectiles() override;
    using Skill::CreateProjectileAsync;
    ProjectileTask CreateProjectileAsync(ProjectileData row, float angle, int ricochets) override;

    std::vector<float> cackingSpillTimes; // seconds into the channel
    std::size_t currentSpillIndex = 0;
    int anglePerSpill = 0; // degrees between two rays
};

} // namespace game
