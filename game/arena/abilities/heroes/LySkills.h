#pragma once
#include "game/arena/abilities/heroes/SkillParts.h"

#include <array>

// Times are milliseconds; integer speeds are thousandths of a unit a second.

namespace arena {

class LyHero;
class LySwordProjectile;

class LySkill1Data : public ScriptableBaseSpellData {
public:
    std::string swordProjectileId;
    int swordFlySpeed = 0;
    int swordFlyLifeTime = 0;
    int swordGoBackDuration = 0;
    glm::vec3 swordPositionOffset{0};
    std::string swordVfxId; // travels with the sword; may be empty
    REFLECT_DERIVED(LySkill1Data, ScriptableBaseSpellData, swordProjectileId, swordFlySpeed, swordFlyLifeTime,
                    swordGoBackDuration, swordPositionOffset, swordVfxId)

    void Check(RecordCheck& check) const override;
};

/// Throws her weapon, which hurts on the way out and on the way back. She can't fight until she has caught it.
class LySkill1 : public CancellableSkill<> {
public:
    REFLECT(LySkill1)

    void SetActive(bool value) override;

protected:
    void ProcessExecuteData(const glm::vec3& inputDirection, ArenaEntity*) override;
    void ChangeToCasting() override;
    void TriggerCast() override;
    void FinishCast() override { StartChannel(); }
    void ChannelingUpdate(float delta) override;

private:
    const LySkill1Data& Data() const { return DataAs<LySkill1Data>(); }
    void ShowSword(bool isShown) const;
    void LaunchSword();
    void OnSwordHit(ArenaEntity& entity, ArenaProjectile&);
    void OnSwordFinishJourney();
    /// Tells whether it is back in her hand.
    bool PullSword(float delta);
    void RemoveSword();
    void OnCharacterDie(const CharacterDieData& data);

    engine::Ref<LySwordProjectile> lySword;
    bool isSwordTurnBackToHand = false;
    int moveSwordToHandTime = 0;
    glm::vec3 swordMoveBackInitPosition{0};
    HeldVfx swordVfx;
};

class LySkill2Data : public ScriptableBaseSpellData {
public:
    int virtualHpPercent = 0; // of her maximum hit points
    std::string vfxShieldId;
    REFLECT_DERIVED(LySkill2Data, ScriptableBaseSpellData, virtualHpPercent, vfxShieldId)

    void Check(RecordCheck& check) const override;
};

/// A shield that lasts until its channel is over or damage has used it up. She fights on meanwhile.
class LySkill2 : public CancellableSkill<SelfBuffSpell> {
public:
    REFLECT(LySkill2)

    void Cancel() override;

protected:
    void ProcessExecuteData(const glm::vec3&, ArenaEntity*) override {}
    void TriggerCast() override;
    void FinishCast() override;
    void FinishChannel() override;
    std::optional<int> SelfBuffDuration() const override { return spellData->channelDuration; }

private:
    const LySkill2Data& Data() const { return DataAs<LySkill2Data>(); }
    void AddVirtualHp(float amount) const;
    void OnCharacterTakeDamage(IArenaAttackableEntity&, float damage);
    void RemoveShield();

    float buffedVirtualHp = 0; // what is left of this shield
    HeldVfx shieldVfx;
};

class LySkill3Data : public ScriptableBaseSpellData {
public:
    float bonusAttackSpeed = 1;
    int bonusAttackFlatDamage = 100;
    int bonusAttackPercentDamage = 150;
    int bonusMoveSpeedPercent = 50;
    int killBonusDuration = 1000;
    int maxBonusDuration = 7000; // the kill that passes it still counts in full
    std::string auraVfxId;       // may be empty
    REFLECT_DERIVED(LySkill3Data, ScriptableBaseSpellData, bonusAttackSpeed, bonusAttackFlatDamage,
                    bonusAttackPercentDamage, bonusMoveSpeedPercent, killBonusDuration, maxBonusDuration, auraVfxId)

    void Check(RecordCheck& check) const override;
};

/// Bonuses and a stronger attack for as long as its channel lasts. Each kill by that attack turns the channel back.
class LySkill3 : public CancellableSkill<SelfBuffSpell> {
public:
    REFLECT(LySkill3)

protected:
    void DoSetSpellOwner(engine::Ref<ArenaCharacter> character) override;
    void TriggerCast() override;
    void FinishCast() override;
    void FinishChannel() override;
    std::optional<int> SelfBuffDuration() const override { return spellData->channelDuration; }

private:
    const LySkill3Data& Data() const { return DataAs<LySkill3Data>(); }
    std::array<CharacterStatModifier, 3> Modifiers() const;
    void ApplyEffect(bool isOn);
    void OnNormalAttackKill();
    void DoUpdateSelfBuff(int channelTime, std::int64_t serverTime);

    engine::Ref<LyHero> lyHero;
    int addedBonusTime = 0; // given back by kills in this use
    HeldVfx auraVfx;

    engine::ToObservers<&LySkill3::DoUpdateSelfBuff> ClientRpcUpdateSelfBuff{this};
};

} // namespace arena
