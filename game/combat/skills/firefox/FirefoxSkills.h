#pragma once
#include "game/combat/skills/SelfCentredSkill.h"

#include <array>

namespace game {

/// A dash that leaves a trail of the row's projectiles, which hit whoever stands in them. The dasher gets a buff, and
/// loses it when the dash is interrupted.
class FireFoxDash : public Skill {
public:
    static constexpr ScriptLabel labels[]{"distance_per_trail", {"vulnerable_buff_add_id", "SpellBuffAddDatas"}};

    void Interrupt() override;
    void OnSpellProjectileTriggerHit(CollisionDetector&, SpellProjectile&) override {}
    void OnSpellProjectileCollideHit(CollisionDetector&, const engine::Contact&, SpellProjectile&) override {}
    void OnSpellProjectileTriggerHitStay(CollisionDetector& detector, SpellProjectile& projectile) override;

private:
    void LoadAdditionalData(const game::SpellData& row) override;
    void OnSpellCast() override;
    void OnSpellStartDashing(DashMetaData& dash) override;
    void OnSpellDashing(DashMetaData& dash) override;

    float dashCreateProjectileDistance = 0; // between two pieces of the trail
    int vulnerableBuffAddId = 0;
    float lastCreateProjectileDistance = 0;
};

/// A burst that begins with the channel and runs to its end whatever happens: at the cast point it hastens its owner
/// and applies the area, and a moment later it roots the owner.
class FirefoxSkill2 : public Skill {
public:
    static constexpr ScriptLabel labels[]{"stop_delay_time",
                                          "stop_movement_cast_time",
                                          {"move_speed_buff_id", "SpellBuffAddDatas"},
                                          {"attack_speed_buff_id", "SpellBuffAddDatas"}};

    void SetOwner(AttackableUnit* owner) override;

private:
    void LoadAdditionalData(const game::SpellData& row) override;
    void StartChannel() override;
    void OnSpellCast() override;
    engine::Task<> Burst();

    int delayTimeStopMove = 0; // milliseconds from the burst to the root
    int timeStopMove = 0;      // milliseconds
    std::array<int, 2> customBuffs{};
    StatusVotes root; // apart from `votes`, since it outlasts an interrupt
};

/// The row's cast, centred on its owner, who then moves and attacks faster.
class FirefoxSkill2_New : public SelfCentredSkill { // NOLINT(readability-identifier-naming): rows name it so
public:
    static constexpr ScriptLabel labels[]{{"move_speed_buff_id", "SpellBuffAddDatas"},
                                          {"attack_speed_buff_id", "SpellBuffAddDatas"}};

private:
    void LoadAdditionalData(const game::SpellData& row) override;
    void OnSpellPostCast() override;

    std::array<int, 2> customBuffs{};
};

} // namespace game
