#pragma once
#include "game/arena/abilities/heroes/SkillParts.h"
#include "game/core/SingleLayer.h"

// Times are milliseconds; integer distances are thousandths of a unit.

namespace arena {

class BufenoSkill1Data : public ScriptableBaseSpellData {
public:
    glm::vec3 aoeSize{0};   // width, height and length
    glm::vec3 aoeOffset{0}; // of the box's centre: to the left, up and ahead
    std::string buffEffectId;
    std::string aoeVfxId;
    REFLECT_DERIVED(BufenoSkill1Data, ScriptableBaseSpellData, aoeSize, aoeOffset, buffEffectId, aoeVfxId)

    void Check(RecordCheck& check) const override;
};

/// Strikes all in a box ahead.
class BufenoSkill1 : public CancellableSkill<> {
public:
    REFLECT(BufenoSkill1)

protected:
    void ProcessExecuteData(const glm::vec3& inputDirection, ArenaEntity*) override { SelectDirection(inputDirection); }
    void ChangeToCasting() override;
    void TriggerCast() override;

private:
    const BufenoSkill1Data& Data() const { return DataAs<BufenoSkill1Data>(); }
    void ApplyAoe(const glm::vec3& position, const glm::vec3& direction);
};

class BufenoSkill2Data : public ScriptableBaseSpellData {
public:
    int aoeRadius = 0;
    std::string knockBackBuffId;
    std::string shieldBuffId;
    REFLECT_DERIVED(BufenoSkill2Data, ScriptableBaseSpellData, aoeRadius, knockBackBuffId, shieldBuffId)

    void Check(RecordCheck& check) const override;
};

/// Shields its owner, then throws back all around. The blast is seen and heard through the shield's buff.
class BufenoSkill2 : public SelfBuffSpell {
public:
    REFLECT(BufenoSkill2)

    void Interrupt() override;

protected:
    void ProcessExecuteData(const glm::vec3&, ArenaEntity*) override {}
    void TriggerCast() override;
    std::optional<int> SelfBuffDuration() const override { return DurationOfBuff(Data().shieldBuffId); }

private:
    const BufenoSkill2Data& Data() const { return DataAs<BufenoSkill2Data>(); }
    void ApplyAoe(const glm::vec3& position);
};

class BufenoSkill3Data : public ScriptableBaseSpellData {
public:
    int maxSpeedScale = 0;   // thousandths of his base speed
    int speedAccelerate = 0; // what that scale gains in a millisecond
    game::SingleLayer dashingLayer;
    std::string selfKnockbackBuffId;
    std::string chargeVfxId; // may be empty
    REFLECT_DERIVED(BufenoSkill3Data, ScriptableBaseSpellData, maxSpeedScale, speedAccelerate, dashingLayer,
                    selfKnockbackBuffId, chargeVfxId)

    void Check(RecordCheck& check) const override;
};

/// A charge, which is its channel: he runs ever faster the way he faces, hurts whom he touches and rebounds off walls.
class BufenoSkill3 : public CancellableSkill<> {
public:
    REFLECT(BufenoSkill3)

    void Cancel() override;

protected:
    void ProcessExecuteData(const glm::vec3&, ArenaEntity*) override {}
    void FinishCast() override { StartChannel(); }
    void ChangeToChanneling() override;
    void ChannelingUpdate(float delta) override;
    void FinishChannel() override;

private:
    const BufenoSkill3Data& Data() const { return DataAs<BufenoSkill3Data>(); }
    void OnContact(engine::Collider& other, ColliderDetector&);
    glm::vec3 ReboundFrom(const ArenaEntity& wall, const engine::Collider& wallCollider) const;

    int currentSpeedScale = 0; // thousandths
    HeldVfx chargeVfx;
};

} // namespace arena
