#pragma once
#include "game/arena/abilities/heroes/SkillParts.h"
#include "game/core/SingleLayer.h"

// Times are milliseconds; integer distances and speeds are thousandths of a unit.

namespace arena {

class FoxSkill1Data : public ScriptableBaseSpellData {
public:
    int dashSpeed = 0;
    game::SingleLayer dashLayer;
    std::string trailProjectileID;
    int trailLifeTime = 0;
    int distancePerTrail = 0;
    std::string burnBuffID;
    std::string dashSfx;
    REFLECT_DERIVED(FoxSkill1Data, ScriptableBaseSpellData, dashSpeed, dashLayer, trailProjectileID, trailLifeTime,
                    distancePerTrail, burnBuffID, dashSfx)

    void Check(RecordCheck& check) const override;
};

/// A dash, which is its channel, and a trail that burns whoever stands on it. A stun in the cast starts the dash at
/// once; one in the dash ends it.
class FireFoxSkill1 : public CancellableSkill<GroundBuffSkill> {
public:
    REFLECT(FireFoxSkill1)

    void Cancel() override;

protected:
    void ProcessExecuteData(const glm::vec3& inputDirection, ArenaEntity*) override { SelectDirection(inputDirection); }
    void FinishCast() override { StartChannel(); }
    void ChangeToChanneling() override;
    void ChannelingUpdate(float delta) override;
    void FinishChannel() override;
    const std::string& GroundBuffId() const override { return Data().burnBuffID; }

private:
    const FoxSkill1Data& Data() const { return DataAs<FoxSkill1Data>(); }
    engine::Task<> Recover();
    void LayTrail();

    int dashDistanceInterval = 0; // run since the last piece of trail
};

class FoxSkill2Data : public ScriptableBaseSpellData {
public:
    int aoeRadius = 0;
    std::string bonusBuffId;
    std::string knockbackBuffId;
    int playAoeFrame = 0; // the moment within the cast at which the blast is seen and heard
    std::string aoeVfxId;
    std::string channelSfxId;
    REFLECT_DERIVED(FoxSkill2Data, ScriptableBaseSpellData, aoeRadius, bonusBuffId, knockbackBuffId, playAoeFrame,
                    aoeVfxId, channelSfxId)

    void Check(RecordCheck& check) const override;
};

/// A blast that throws back all around and buffs its owner, who stands still from then to the end of the cast.
class FireFoxSkill2 : public CancellableSkill<SelfBuffSpell> {
public:
    REFLECT(FireFoxSkill2)

protected:
    void ChangeToCasting() override;
    void CastingUpdate(float delta) override;
    void TriggerCast() override;
    void FinishCast() override;
    std::optional<int> SelfBuffDuration() const override { return DurationOfBuff(Data().bonusBuffId); }

private:
    const FoxSkill2Data& Data() const { return DataAs<FoxSkill2Data>(); }
    void ShowAoeVfx();
    void ApplyAoe();

    bool triggerShowAoe = false;
    bool holdsBlastLocks = false;
};

class FoxSkill3Data : public ScriptableBaseSpellData {
public:
    int aoeRadius = 0;
    std::string bombProjectileID;
    int bombSpeed = 1000;
    glm::vec3 bombPositionOffset{0};
    std::string bombBlowVfxId;
    std::string bombBlowSfxId;
    REFLECT_DERIVED(FoxSkill3Data, ScriptableBaseSpellData, aoeRadius, bombProjectileID, bombSpeed, bombPositionOffset,
                    bombBlowVfxId, bombBlowSfxId)

    void Check(RecordCheck& check) const override;
};

/// Lobs a bomb at a point on the ground.
class FireFoxSkill3 : public CancellableSkill<> {
public:
    REFLECT(FireFoxSkill3)

protected:
    void ProcessExecuteData(const glm::vec3& inputDirection, ArenaEntity*) override { SelectPoint(inputDirection); }
    void ChangeToCasting() override;
    void TriggerCast() override;

private:
    const FoxSkill3Data& Data() const { return DataAs<FoxSkill3Data>(); }
    void LaunchBomb();
    void OnProjectileDie(ArenaProjectile& bomb);
};

} // namespace arena
