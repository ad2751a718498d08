#pragma once
#include "engine/tween/Tween.h"
#include "game/arena/abilities/heroes/SkillParts.h"
#include "game/arena/entities/JackHero.h"

// Times are milliseconds; integer distances and speeds are thousandths of a unit.

namespace arena {

class JackSkill2Head;

/// Base of the skills that take Jack's head. From its trigger on, a skill locks the others and leaves the casting
/// slot: Jack may attack, and nothing but his death stops it.
class BaseJackSkill : public CancellableSkill<>, public IJackSkill {
public:
    engine::Event<bool> onLockStatusChanged;

    /// Clients know it, too.
    bool IsLocked() const { return isLocked; }
    bool HasHead() const override { return hasTakenHead; }
    void Lock() override { ClientRpcSetLocked.Everywhere(true); }
    void Unlock() override { ClientRpcSetLocked.Everywhere(false); }
    bool AbleToRecast() const override { return false; }
    bool CanCast() const override { return (HeroActiveSpell::CanCast() || AbleToRecast()) && !isLocked; }

    void SetActive(bool value) override;

protected:
    void DoSetSpellOwner(engine::Ref<ArenaCharacter> character) override;
    void TriggerCast() override;
    void FinishCast() override { StartChannel(); }
    /// His death, after the trigger and before the cooldown.
    virtual void End() = 0;

    /// Gives the head back. It is on his neck again, and his skills are unlocked, once no other has it.
    void RestoreHead();
    /// One frame of a head's way back to the neck. Tells whether it is there.
    bool PullHeadBack(ArenaProjectile* head, int duration, float delta);
    /// Unlike the usual test it accepts the untargetable, and no props.
    bool IsLivingTargetUnit(ArenaEntity* entity) const;

private:
    void SetLocked(bool value);
    void OnCharacterDie(const CharacterDieData& data);

    engine::Ref<JackHero> jackHero;
    bool isLocked = false;
    bool hasTakenHead = false;
    int moveHeadToBodyTime = 0;

    engine::ToObservers<&BaseJackSkill::SetLocked, engine::Kept> ClientRpcSetLocked{this};
};

class JackSkill1Data : public ScriptableBaseSpellData {
public:
    std::vector<int> orbitSpeeds; // of each ring, in thousandths of a degree a second
    std::vector<int> orbitDistances;
    int changeOrbitDuration = 0;
    int goToNeckDuration = 0;
    std::string headProjectileID;
    glm::vec3 launchHeadPositionOffset{0};
    std::string hitVfxId;
    REFLECT_DERIVED(JackSkill1Data, ScriptableBaseSpellData, orbitSpeeds, orbitDistances, changeOrbitDuration,
                    goToNeckDuration, headProjectileID, launchHeadPositionOffset, hitVfxId)

    void Check(RecordCheck& check) const override;
};

/// The head circles him and hurts whom it touches. Each further cast moves it to the next ring.
class JackSkill1 : public BaseJackSkill {
public:
    REFLECT(JackSkill1)

    bool AbleToRecast() const override { return CurrentState() == BaseSpellState::Channeling && !isFinishSkill; }
    void Execute(const glm::vec3& direction, ArenaEntity* target) override;

protected:
    void ProcessExecuteData(const glm::vec3& inputDirection, ArenaEntity* inputTarget) override;
    void ChangeToCasting() override;
    void TriggerCast() override;
    void ChannelingUpdate(float delta) override;
    /// Sends the head back; the state stays Channeling until it is there.
    void FinishChannel() override;
    void End() override;

private:
    const JackSkill1Data& Data() const { return DataAs<JackSkill1Data>(); }
    void SwitchOrbitRadius();
    void Circle(float delta);
    void OnHeadHit(ArenaEntity& entity, ArenaProjectile& head);

    engine::Ref<ArenaProjectile> jackHead;
    int currentOrbitIndex = -1;
    float currentOrbitRadius = 0; // units
    float currentOrbitSpeed = 0;  // degrees a second
    float currentOrbitAngle = 0;
    engine::Tween changeOrbitTween;
    bool isFinishSkill = false;
};

class JackSkill2Data : public ScriptableBaseSpellData {
public:
    std::string headProjectileID;
    int headFlySpeed = 0;
    int headFlyLifeTime = 0;
    int goToNeckDuration = 0;
    glm::vec3 launchHeadPositionOffset{0};
    std::string applyBuffId; // the head clings for as long as this buff's record says
    REFLECT_DERIVED(JackSkill2Data, ScriptableBaseSpellData, headProjectileID, headFlySpeed, headFlyLifeTime,
                    goToNeckDuration, launchHeadPositionOffset, applyBuffId)

    void Check(RecordCheck& check) const override;
};

/// Throws the head, which clings to the first unit that it touches and gives it a buff. The channel has no timer: it
/// lasts until the head is back.
class JackSkill2 : public BaseJackSkill {
public:
    REFLECT(JackSkill2)

    bool ValidateTarget(ArenaEntity* entity) const override { return IsLivingTargetUnit(entity); }

protected:
    void ProcessExecuteData(const glm::vec3& inputDirection, ArenaEntity*) override { SelectDirection(inputDirection); }
    void ChangeToCasting() override;
    void TriggerCast() override;
    void ChannelingUpdate(float delta) override;
    void FinishChannel() override;
    void End() override;

private:
    const JackSkill2Data& Data() const { return DataAs<JackSkill2Data>(); }
    void OnHeadHit(ArenaEntity& entity, ArenaProjectile&);
    void OnHeadFinishJourney();

    engine::Ref<JackSkill2Head> jackHead;
    bool isHeadTurningBackToNeck = false;
    bool isAttachingToTarget = false;
    engine::Ref<ArenaEntity> attachingTarget;
    int attachingTime = 0; // left
};

class JackSkill3Data : public ScriptableBaseSpellData {
public:
    std::string fireballProjectileID;
    int fireballCount = 0;                     // in one channel
    glm::vec3 launchFireballPositionOffset{0}; // in the world's axes
    int fireballSpeed = 0;
    int fireballAoeRadius = 0;
    std::string applyBuffId;
    std::string muzzleVfxId;
    std::string aoeVfxId;
    std::string hitVfxId;
    REFLECT_DERIVED(JackSkill3Data, ScriptableBaseSpellData, fireballProjectileID, fireballCount,
                    launchFireballPositionOffset, fireballSpeed, fireballAoeRadius, applyBuffId, muzzleVfxId, aoeVfxId,
                    hitVfxId)

    void Check(RecordCheck& check) const override;
};

/// Lobs fireballs at random units in range, or else at random points; each gives a buff to all around its landing.
/// It is never locked.
class JackSkill3 : public BaseJackSkill {
public:
    REFLECT(JackSkill3)

    void Lock() override {}
    void Unlock() override {}
    bool ValidateTarget(ArenaEntity* entity) const override { return IsLivingTargetUnit(entity); }

protected:
    void ProcessExecuteData(const glm::vec3&, ArenaEntity*) override {}
    void ChangeToChanneling() override;
    void ChannelingUpdate(float delta) override;
    void FinishChannel() override;
    void End() override { FinishChannel(); }

private:
    const JackSkill3Data& Data() const { return DataAs<JackSkill3Data>(); }
    glm::vec3 PickAimPoint() const;
    void LaunchFireball();
    void OnProjectileDie(ArenaProjectile& fireball);

    int currentLaunchFireballTime = 0;
};

} // namespace arena
