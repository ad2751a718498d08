#pragma once
#include "game/combat/core/units/BufenoChampion.h"
#include "game/combat/skills/Skill.h"

namespace game {

/// Base of the skills of a `BufenoChampion`. With any other owner, the steps that need that class are left out.
class BufenoSkill : public Skill {
protected:
    BufenoChampion* Bufeno() const;
};

/// Base of those whose area lies at their caster, wherever he has walked, and grants the hit buffs in every phase.
class BufenoAreaSkill : public BufenoSkill {
public:
    glm::vec3 GetCastPosition(const CastInfo& cast) const override;
    std::vector<int> GetListEffectBuffByPhase(Ids, const Spell&, ApplyEffectType) const override { return HitBuffIds; }

protected:
    void FinishCast() override;
};

/// An area that he aims while he walks through the channel. It points where he faces when the cast starts.
class BufenoSkill01 : public BufenoAreaSkill, public BufenoChampion::AimedSkill {
public:
    using Skill::Execute;
    bool Execute(AttackableUnit* target, const glm::vec3& direction) override;
    void SetOwner(AttackableUnit* owner) override;
    glm::vec3 GetCastDirection(const CastInfo&) const override { return finalSelectDirection; }
    void SetFinalSelectedDirection(const glm::vec3& direction) override;

private:
    void StartChannel() override;
    void StartCast() override;
    void TakeBack() override;
    void SetAiming(bool isOn);

    glm::vec3 finalSelectDirection{0};
};

/// The row's cast around himself, after which he regenerates.
class BufenoSkill02 : public BufenoAreaSkill {
public:
    static constexpr ScriptLabel labels[]{{"regen_buff_id", "SpellBuffAddDatas"}};

    glm::vec3 GetCastDirection(const CastInfo& cast) const override;

private:
    void LoadAdditionalData(const game::SpellData& row) override;
    void StartCast() override;
    void OnSpellCast() override;
    void TakeBack() override;

    int regenBuffAddId = 0;
};

/// A rush straight ahead that gathers speed and ends at a wall. He has a buff meanwhile. A unit is hit again only after
/// he has left it, and three times at most.
class BufenoSkill03 : public BufenoSkill, public BufenoChampion::RushSkill {
public:
    // Rows must have the last two, although nothing uses them.
    static constexpr ScriptLabel labels[]{"max_speed_scale",
                                          "dash_duration",
                                          {"vulnerable_buff_add_id", "SpellBuffAddDatas"},
                                          "self_stun_buff_add_id",
                                          "cd_between_hit"};
    static void CheckRow(const game::SpellData& row);

    void SetOwner(AttackableUnit* owner) override;
    void Interrupt() override;
    void OnHitObstacle() override;
    void OnExitCollider(InGameObject& object) override;

private:
    struct HitTargetInfo {
        engine::Ref<InGameObject> target;
        int count = 0;           // of the hits after the first
        bool wasExitHit = false; // he has left it since its last hit
    };
    static constexpr int mostRepeatHits = 2;

    void LoadAdditionalData(const game::SpellData& row) override;
    void StartCast() override;
    void OnSpellCast() override;
    void TakeBack() override;

    bool CheckForDashing() const override { return true; }
    void StartDashing() override;
    AttackableUnit* GetDashTarget() const override { return Owner.Get(); }
    glm::vec3 GetDashDirection() override;
    float GetDashSpeed() override { return BaseSpeed() * currentSpeedScale; }
    float GetDashEstimateDistance() override { return estimateDashDistance; }
    void DashingUpdate(float deltaTime) override { currentSpeedScale += dashAccelerateOvertime * deltaTime; }
    void OnSpellDashing(DashMetaData& dash) override;
    void OnSpellStopDashing(DashMetaData& dash) override;
    void ApplyDashAoeEffect(const std::shared_ptr<CastInfo>& cast, DashMetaData& dash, const Units& targets,
                            SpellProjectile* projectile, Ids buffs) override;

    /// The owner's move speed without any bonus.
    float BaseSpeed() const;
    HitTargetInfo* FindHit(const InGameObject& target);

    float maxSpeedScale = 0; // sets the rush's length; its speed grows past this
    float dashDuration = 0;  // seconds
    int vulnerableBuffAddId = 0;
    float currentSpeedScale = 1;
    float dashAccelerateOvertime = 0; // what the scale gains in a second
    float estimateDashDistance = 0;
    std::vector<HitTargetInfo> hitTargets;
};

} // namespace game
