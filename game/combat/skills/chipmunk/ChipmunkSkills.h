#pragma once
#include "game/combat/skills/IntervalTimer.h"
#include "game/combat/skills/SpittingSkill.h"

#include <array>

namespace game {

/// An area attack that alternates between two phases as long as it hits; a miss starts it over. A hit grants the
/// phase's buff: the spell's first, or its second.
class ChipmunkSkill1 : public Skill {
public:
    static constexpr ScriptLabel labels[]{"miss_cooldown", "phase2_cooldown", "miss_phase2_cooldown", "anim_skill1",
                                          "anim_skill2"};

    using Skill::Execute;
    void Execute() override;

private:
    struct Phase {
        int castingVfxId = 0;
        int hitVfxId = 0;
        float castPoint = 0; // seconds, as are the cooldowns
        float hitCooldown = 0;
        float missCooldown = 0;
        std::string animation{};
    };

    void LoadAdditionalData(const game::SpellData& row) override;
    void ApplyAoeEffect(const std::shared_ptr<CastInfo>& cast, const Units& targets, SpellProjectile* projectile,
                        ApplyEffectType phase) override;
    float GetCoolDown() const override;
    void FinishCooldown() override;

    std::array<Phase, 2> phases;
    bool isPhase2 = false; // changes when a cooldown ends
};

/// A channel of volleys, during which the boss's other skills are locked and, with `DashVulnerable`, nothing hurts it.
/// Each blob that hits shortens the cooldown of its first skill.
class ChipmunkSkill2 : public SpittingSkill {
public:
    static constexpr ScriptLabel labels[]{"interval_damage", {"id_spell1", "SpellDatas"}, "time_reduce_cooldown"};

private:
    void LoadAdditionalData(const game::SpellData& row) override;
    void AddListeners() override;
    void StartChannel() override;
    void ChannelingUpdate(float deltaTime) override;
    void FinishChannel() override;
    void StartCooldown() override;
    void Interrupt() override;
    void ProjectileHitCharacter(AttackableUnit& unit, SpellProjectile& projectile) override;

    void PlayFinishAnimation();
    void OnLevelCleared();

    IntervalTimer volleys;
    float timeReduceCooldown = 0; // seconds for each hit
    int chipmunkSpell1Id = 0;
};

} // namespace game
