#pragma once
#include "game/arena/abilities/heroes/SkillParts.h"

// Times are milliseconds; integer distances and speeds are thousandths of a unit.

namespace arena {

class LunaTikTikBomb;

class LunaSkill1Data : public ScriptableBaseSpellData {
public:
    std::string carrotProjectileId;
    glm::vec3 launchCarrotOffset{0};
    int carrotProjectileSpeed = 0;
    std::string timeFieldProjectileId;
    int timeFieldProjectileLifeTime = 0;
    std::string effectBuffId;
    std::string timeFieldSfxId;
    REFLECT_DERIVED(LunaSkill1Data, ScriptableBaseSpellData, carrotProjectileId, launchCarrotOffset,
                    carrotProjectileSpeed, timeFieldProjectileId, timeFieldProjectileLifeTime, effectBuffId,
                    timeFieldSfxId)

    void Check(RecordCheck& check) const override;
};

/// Lobs a carrot. Where it lands, a time field buffs the units that stand in it.
class LunaSkill1 : public CancellableSkill<GroundBuffSkill> {
public:
    REFLECT(LunaSkill1)

    /// Only units, but also those that can't be targeted.
    bool ValidateTarget(ArenaEntity* entity) const override;

protected:
    void ProcessExecuteData(const glm::vec3& inputDirection, ArenaEntity*) override { SelectPoint(inputDirection); }
    void ChangeToCasting() override;
    void TriggerCast() override;
    const std::string& GroundBuffId() const override { return Data().effectBuffId; }

private:
    const LunaSkill1Data& Data() const { return DataAs<LunaSkill1Data>(); }
    void LaunchCarrot();
    void CreateTimeField(ArenaProjectile& carrot);
};

class LunaSkill2Data : public ScriptableBaseSpellData {
public:
    std::string flyTikbombProjectileId;
    int flyTikbombSpeed = 0;
    int moveDelay = 0; // between landing and running
    glm::vec3 tikbombPositionOffset{0};
    int tikbombRunSpeed = 0;
    int tikbombRunLifeTime = 0;
    int tikbombTargetFindRange = 0;
    int tikbombExplodeRadius = 0;
    std::string buffAffectId;
    std::string bombExplodeVfxId;
    std::string bombExplodeSfxId;
    REFLECT_DERIVED(LunaSkill2Data, ScriptableBaseSpellData, flyTikbombProjectileId, flyTikbombSpeed, moveDelay,
                    tikbombPositionOffset, tikbombRunSpeed, tikbombRunLifeTime, tikbombTargetFindRange,
                    tikbombExplodeRadius, buffAffectId, bombExplodeVfxId, bombExplodeSfxId)

    void Check(RecordCheck& check) const override;
};

/// Lobs a bomb that waits, runs after the nearest unit or else astray, and blows up. Each bomb searches for itself.
class LunaSkill2 : public CancellableSkill<> {
public:
    REFLECT(LunaSkill2)

protected:
    void ProcessExecuteData(const glm::vec3& inputDirection, ArenaEntity*) override { SelectPoint(inputDirection); }
    void ChangeToCasting() override;
    void TriggerCast() override;

private:
    const LunaSkill2Data& Data() const { return DataAs<LunaSkill2Data>(); }
    void LaunchBomb();
    engine::Task<> OnBombWaitForCommand(engine::Ref<LunaTikTikBomb> bomb);
    void SendOff(LunaTikTikBomb& bomb) const;
    bool TikBombFindTarget(const LunaTikTikBomb& bomb, ArenaEntity& entity) const;
    void Explode(ArenaProjectile& bomb);
};

/// Its frames are moments within the cast.
class LunaSkill3Data : public ScriptableBaseSpellData {
public:
    int teleportFrame = 0;
    int appearFrame = 0; // of the last animation and the sound
    int showDisAppearVfxFrame = 0;
    std::string disappearVfxId;
    int showAppearVfxFrame = 0;
    std::string appearVfxId;
    std::string blinkSfxId;
    REFLECT_DERIVED(LunaSkill3Data, ScriptableBaseSpellData, teleportFrame, appearFrame, showDisAppearVfxFrame,
                    disappearVfxId, showAppearVfxFrame, appearVfxId, blinkSfxId)

    void Check(RecordCheck& check) const override;
};

/// A blink that nothing interrupts. From its trigger to the end of the cast she can't be touched.
class LunaSkill3 : public HeroActiveSpell {
public:
    REFLECT(LunaSkill3)

    void Interrupt() override {}

protected:
    void ProcessExecuteData(const glm::vec3& inputDirection, ArenaEntity*) override { SelectPoint(inputDirection); }
    void ChangeToCasting() override;
    void CastingUpdate(float delta) override;
    void TriggerCast() override;
    void FinishCast() override;

private:
    const LunaSkill3Data& Data() const { return DataAs<LunaSkill3Data>(); }

    glm::vec3 teleportDestination{0};
    bool wasShowVfxDisappear = false;
    bool isTeleported = false;
    bool wasShowVfxAppear = false;
    bool isAppeared = false;
};

} // namespace arena
