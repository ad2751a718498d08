#pragma once
#include "game/combat/skills/Skill.h"

namespace game {

class Buff;
class LySkill3SpellScript;
class ThrowBackProjectile;
class VfxHandler;
struct CharacterDieParameters;
struct DamageInfo;

/// Base of the skills that stay in the state `Unknown` for as long as their effect lasts, and only then cool down.
class LastingSkill : public Skill {
public:
    void SetOwner(AttackableUnit* owner) override;

protected:
    void BeginEffect() { isEffectOn = true; }
    bool IsEffectOn() const { return isEffectOn; }
    /// Undoes the effect and starts the cooldown, also in the middle of the cast. Does nothing when there is no effect.
    void EndEffect();
    /// An interrupt leaves the effect alone, so this is apart from `TakeBack`.
    virtual void UndoEffect() = 0;

private:
    void FinishCast() override;

    bool isEffectOn = false;
};

/// The weapon as a boomerang. While it is away, its thrower can neither attack nor use her other skills.
class LySkill1 : public LastingSkill {
public:
    static constexpr ScriptLabel labels[]{"time_through", "time_back"};

    engine::Task<> LaunchProjectiles() override;

private:
    void LoadAdditionalData(const game::SpellData& row) override;
    void ProjectileHitCharacter(AttackableUnit& unit, SpellProjectile& projectile) override;
    void ProjectileCollideObstacle(IObstacle&, const engine::Contact&, SpellProjectile&) override {}
    void UndoEffect() override;
    engine::Task<> FlyOutAndBack();
    /// None when the blade is gone, or is of a row that doesn't come back.
    ThrowBackProjectile* BladeFlight() const;

    float timeThrough = 0; // seconds outwards
    float timeBack = 0;    // seconds; she catches it after `caughtShare` of them
    engine::Ref<SpellProjectile> CurProjectTile;
};

/// An armour of virtual health. What is left of it when its time is over is dealt to its wearer, which removes it.
class LySkill2 : public LastingSkill {
public:
    static constexpr ScriptLabel labels[]{{"vfx_id", "VfxDatas"}};
    static constexpr float armorShare = 0.5f; // of the wearer's maximum health
    static constexpr float timeArmor = 3;     // seconds

    void Construct(AttackableUnit* owner, const game::SpellData& row, BaseEquipment* equipment) override;
    void Interrupt() override;

private:
    void LoadAdditionalData(const game::SpellData& row) override;
    void OnSpellCast() override;
    void UndoEffect() override;
    void OnTakeDamage(const DamageInfo& hit);
    engine::Task<> ShowArmor(int number);
    engine::Task<> RunOut(int number);
    bool IsWearing(int number) const { return IsEffectOn() && number == armorNumber; }
    void HideArmor();

    int vfxId = 0;
    int HpIncrease = 0;  // what is left of the armour
    int armorNumber = 0; // tells the tasks of an earlier armour that this one isn't theirs
    engine::Ref<VfxHandler> vfx;
};

/// While the row's first cast buff lasts, every normal attack also launches a projectile. Deaths lengthen the buff.
class LySkill3 : public LastingSkill {
public:
    static constexpr ScriptLabel labels[]{{"impact_vfx_normal_id", "VfxDatas"}, {"impact_vfx_buff_id", "VfxDatas"}};
    static constexpr float maxDuration = 18; // seconds; a buff this long grows no more
    static constexpr int idProjectile = 65;

    void Construct(AttackableUnit* owner, const game::SpellData& row, BaseEquipment* equipment) override;
    void OnUpdate(float deltaTime) override;

private:
    void LoadAdditionalData(const game::SpellData& row) override;
    void OnSpellCast() override;
    void OnSpellPostCast() override;
    void UndoEffect() override;
    void OnCharacterDie(const CharacterDieParameters& death);
    /// The row of the first cast buff, if the caster gets it.
    const BuffAddData* OwnGrant() const;
    /// Also one that has ended.
    std::shared_ptr<Buff> GetBuff() const;

    int normalImpactVfx = 0;
    int buffImpactVfx = 0;
    float untilGrant = 0; // seconds in which a delayed buff may still come
    bool hasFoundBuff = false;
    std::shared_ptr<LySkill3SpellScript> lySkill3SpellScript;
    engine::Ref<Spell> empoweredAttack;
};

} // namespace game
