#pragma once
#include "game/combat/skills/IntervalTimer.h"
#include "game/combat/skills/SelfCentredSkill.h"
#include "game/combat/skills/SpittingSkill.h"

#include <array>

// What the melon general does with his sabre and his weight.

namespace game {

/// The row's cast, around the boss. Its sounds go with him.
class MelonBossSpell01 : public SelfCentredSkill {
    void PlaySfx(int playId, const glm::vec3& position, InGameObject* attachTo) override;
};

/// Three timed slashes in one channel. Two have the row's area; the third cuts a box ahead of the boss.
class MelonBossSpell02 : public SelfCentredSkill {
public:
    static constexpr ScriptLabel labels[]{"hit_cast_time_1",
                                          "hit_cast_time_2",
                                          "hit_cast_time_3",
                                          "slash_vfx_1",
                                          "slash_vfx_2",
                                          "slash_vfx_3",
                                          "slash_3_aoe_size_x",
                                          "slash_3_aoe_size_y",
                                          "slash_3_aoe_size_z",
                                          "slash_3_pos_offset_x",
                                          "slash_3_pos_offset_y",
                                          "slash_3_pos_offset_z",
                                          {"slash_3_vfx_id", "VfxDatas"}};

private:
    static constexpr int slashCount = 3;

    /// One moment of the channel for each slash.
    struct Cues {
        std::vector<float> times; // seconds
        std::array<bool, slashCount> isDone{};

        /// The highest slash that is due and not yet done, which then is.
        std::optional<int> TakeDue(float channelTime);
    };

    void LoadAdditionalData(const game::SpellData& row) override;
    void OnSpellPreChannel() override;
    void OnSpellChanneling() override;

    void HitSlash(int slash);
    void ShowSlash(int slash);
    void CutBox();

    Cues hits, effects;
    glm::vec3 slash3rdRectSize{0};   // across, up, ahead
    glm::vec3 slash3rdRectOffset{0}; // of the box's centre
    int slash3rdVfxId = 0;
};

/// A spin that hurts in pulses and spits blobs, which leave pools. No stun ends it, but the boss must rest afterwards.
///
///     Casting ─▶ Channeling ─▶ Unknown (the rest) ─▶ Cooldown
class MelonBossSpell03 : public SpittingSkill {
public:
    static constexpr ScriptLabel labels[]{"rest_duration",
                                          {"blob_projectile_id", "ProjectileDatas"},
                                          "blob_spit_rate",
                                          "damage_interval_time",
                                          {"slash_impact_vfx_id", "VfxDatas"}};
    static void CheckRow(const game::SpellData& row);

    using SpittingSkill::Execute;
    void Execute() override;

private:
    void LoadAdditionalData(const game::SpellData& row) override;
    void FinishCast() override;
    void StartChannel() override;
    void ChannelingUpdate(float deltaTime) override;
    void FinishChannel() override;
    void OnUpdate(float deltaTime) override;
    void PlaySfx(int playId, const glm::vec3& position, InGameObject* attachTo) override;

    // Blobs and pools hit whoever stays in them, and pass walls.
    void OnSpellProjectileTriggerHit(CollisionDetector&, SpellProjectile&) override {}
    void OnSpellProjectileCollideHit(CollisionDetector&, const engine::Contact&, SpellProjectile&) override {}
    void OnSpellProjectileTriggerHitStay(CollisionDetector& detector, SpellProjectile& projectile) override;
    void OnSpellProjectileReachedDestination(bool isInterrupted, SpellProjectile& projectile) override;

    void DealSpinPulse();

    float stopTime = 0; // seconds of rest
    float currentStopTime = 0;
    IntervalTimer volleys;
    IntervalTimer pulses; // goes on from where the last spin left it
    int slashImpactVfxId = 0;
    std::optional<ProjectileData> poolRow;
};

/// The row's dash, with an effect at the boss for each unit that it hits.
class MelonBossSpell04 : public Skill {
public:
    static constexpr ScriptLabel labels[]{{"dash_hit_vfx", "VfxDatas"}};

private:
    void LoadAdditionalData(const game::SpellData& row) override;
    void ApplyEffect(const std::shared_ptr<CastInfo>& cast, AttackableUnit& target, SpellProjectile* projectile,
                     Ids buffs) override;

    int dashHitVfxId = 0;
};

} // namespace game
