#pragma once
#include "engine/core/Cancel.h"
#include "game/combat/skills/Skill.h"

namespace game {

class AuthurHero;
struct CharacterDieParameters;
struct DamageInfo;

/// Base of the skills that show or hide the cane while they are cast. At other times it shows with the cane weapon
/// only.
class CaneSkill : public Skill {
protected:
    /// None for an owner of another class, who has neither the cane nor the hero's flags.
    AuthurHero* Hero() const;
    void ShowCane(bool isShown) const;
    void RestoreCane() const;
    void TakeBack() override;
};

/// A shot that is charged while its button is held. Its hits and its kill hasten the skill in slot 3.
class ArthurSkill1 : public CaneSkill {
public:
    void ApplyDamageEffect(SpellActionParameter& hit, Ids buffs) override;
    using CaneSkill::CreateProjectileAsync;
    ProjectileTask CreateProjectileAsync(ProjectileData row, float recoil, int ricochets) override;

private:
    void AddListeners() override;
    void ResetTimer() override;
    void StartCast() override;
    void CastingUpdate(float deltaTime) override;
    void FinishCast() override;
    void UpdateRangeIndicator(float deltaTime) override;
    void TakeBack() override;

    void ShowAim(bool isShown) const;
    void Shoot();
    void SetCharging(bool isOn);
    void PostCharge(float seconds);
    void OnCharacterTakeDamage(const DamageInfo& hit);
    void OnCharacterDie(const CharacterDieParameters& death);
    void HastenBlink(float seconds) const;

    float timeCast = -1;  // seconds charged at the release; negative before it
    float castDamage = 0; // before the charge's factor
    int hitCount = 0;
    bool decreaseCooldownDie = false; // the next death, whosever it is, spends the bonus for a kill
    bool isCharging = false;
};

/// The row's cast, with the cane out of the way.
class ArthurSkill2 : public CaneSkill {
    void StartCast() override;
    void FinishCast() override;
};

/// A blink. The caster is untouchable and can do nothing else until a moment after reappearing.
class ArthurSkill3 : public CaneSkill {
public:
    static constexpr ScriptLabel labels[]{"timeAnimAppear"};

private:
    void LoadAdditionalData(const game::SpellData& row) override;
    void StartCast() override;
    void OnSpellPreCast() override;
    void OnSpellPostCast() override;
    void FinishCast() override;
    void TakeBack() override;

    engine::Task<> Recover(engine::CancelToken token);
    void SetBlinking(bool isOn);

    int timeAnimAppear = 0; // milliseconds
    glm::vec3 blinkPosition{0};
    bool isBlinking = false;
    engine::CancelSource recovery;
};

} // namespace game
