#pragma once
#include "game/arena/abilities/heroes/SkillParts.h"
#include "game/core/SingleLayer.h"

// Times are milliseconds; integer distances and speeds are thousandths of a unit.

namespace arena {

class BuckSkill1Data : public ScriptableBaseSpellData {
public:
    std::string buffEffectId;
    REFLECT_DERIVED(BuckSkill1Data, ScriptableBaseSpellData, buffEffectId)

    void Check(RecordCheck& check) const override;
};

/// A buff on its owner.
class BuckSkill1 : public CancellableSkill<SelfBuffSpell> {
public:
    REFLECT(BuckSkill1)

protected:
    void ProcessExecuteData(const glm::vec3&, ArenaEntity*) override { selectedTarget = spellOwner; }
    void TriggerCast() override;
    std::optional<int> SelfBuffDuration() const override { return DurationOfBuff(Data().buffEffectId); }

private:
    const BuckSkill1Data& Data() const { return DataAs<BuckSkill1Data>(); }
};

class BuckSkill2Data : public ScriptableBaseSpellData {
public:
    int dashSpeed = 0;
    game::SingleLayer dashLayer;
    int maxDashHeight = 0; // of a leap over the whole cast range
    int minDashHeight = 0;
    int aoeRadius = 0;
    std::string buffEffectId;        // for those hit
    int finishAnimationPlayTime = 0; // percent of the flight
    std::string aoeVfxId;
    std::string dashVfxId;
    std::string vulnerableBuffId; // for Buck, when the landing finds a target
    REFLECT_DERIVED(BuckSkill2Data, ScriptableBaseSpellData, dashSpeed, dashLayer, maxDashHeight, minDashHeight,
                    aoeRadius, buffEffectId, finishAnimationPlayTime, aoeVfxId, dashVfxId, vulnerableBuffId)

    void Check(RecordCheck& check) const override;
};

/// A leap, which is its channel, and a blow where it lands. The server moves him along the ground; clients lift his
/// model. A stun in the cast starts the leap at once; one in the leap ends it without a blow.
class BuckSkill2 : public SelfBuffSpell {
public:
    REFLECT(BuckSkill2)

    void Interrupt() override;
    void OnFrame() override;

protected:
    void ProcessExecuteData(const glm::vec3& inputDirection, ArenaEntity*) override { SelectPoint(inputDirection); }
    void ChangeToCasting() override;
    void FinishCast() override;
    void ChannelingUpdate(float delta) override;
    void FinishChannel() override;
    std::optional<int> SelfBuffDuration() const override { return DurationOfBuff(Data().vulnerableBuffId); }
    void ServerSyncData(engine::ConnectionId connection) override;
    void ApplySyncSpellData(const BaseArenaSpellSyncData& data) override;

private:
    const BuckSkill2Data& Data() const { return DataAs<BuckSkill2Data>(); }
    void StartDashing();
    void MeasureDash();
    void Advance(float delta);
    void ApplyAoe(const glm::vec3& position);
    void EndDash();
    glm::vec3 NearestFooting() const;

    void DoSyncDashData(glm::vec3 from, glm::vec3 to, int channelTime, int duration);
    void DoStartDashing(glm::vec3 from, glm::vec3 to, int duration);
    void DoFinishChannel();
    void SetSpellOwnerGraphic(const glm::vec3& localPosition) const;

    glm::vec3 initPosition{0};
    float dashDistance = 0; // units
    float dashHeight = 0;   // units; the peak of the model's hop
    float progress = 0;     // 0 to 1
    bool finishChannelAnimationPlayed = false;

    engine::ToOne<&BuckSkill2::DoSyncDashData> TargetRpcSyncDashData{this};
    engine::ToObservers<&BuckSkill2::DoStartDashing> ClientRpcSyncStartDashing{this};
    engine::ToObservers<&BuckSkill2::DoFinishChannel> ClientRpcFinishChannel{this};
};

class BuckSkill3Data : public ScriptableBaseSpellData {
public:
    std::string knifeId;
    int knifeSpeed = 0;
    int knifeLifetime = 0;
    int numberOfKnives = 0;
    float recoil = 0; // the width of the fan, in degrees
    glm::vec3 knifePositionOffset{0};
    std::string knifeHitVfxId;
    REFLECT_DERIVED(BuckSkill3Data, ScriptableBaseSpellData, knifeId, knifeSpeed, knifeLifetime, numberOfKnives, recoil,
                    knifePositionOffset, knifeHitVfxId)

    void Check(RecordCheck& check) const override;
};

/// A fan of knives, each of which ends in the first that it hurts.
class BuckSkill3 : public CancellableSkill<> {
public:
    REFLECT(BuckSkill3)

protected:
    void ProcessExecuteData(const glm::vec3& inputDirection, ArenaEntity*) override { SelectDirection(inputDirection); }
    void ChangeToCasting() override;
    void TriggerCast() override;

private:
    const BuckSkill3Data& Data() const { return DataAs<BuckSkill3Data>(); }
    float CalculateRecoil(int index) const { return FanAngle(Data().recoil, index, Data().numberOfKnives); }
    void CreateKnife(int index);
    void OnKnifeHit(ArenaEntity& entity, ArenaProjectile& knife);
};

} // namespace arena
