#pragma once
#include "game/arena/abilities/framework/NormalAttackSpell.h"
#include "game/arena/abilities/framework/PassiveSpell.h"
#include "game/arena/abilities/passives/PassiveRecords.h"

namespace arena {

class ArenaHero;

/// A blockchain hero's passive. It acts on the server alone, and gets its owner first, then its record, then its level.
class HeroPassiveSpell : public BaseArenaPassiveSpell {
public:
    static constexpr int highestLevel = 4;

    void SetSpellOwner(ArenaCharacter* character) override;
    void LoadSpellData(const ScriptableBaseSpellData& data) override;

protected:
    void DoSetSpellOwner(engine::Ref<ArenaCharacter> character) override;
    /// On the server, before there is a record.
    virtual void HookOwner() {}

    /// A level beyond the list takes its last entry.
    template <class T>
    T OfLevel(const std::vector<T>& values) const {
        return values.empty() ? T{} : values[std::min<std::size_t>(level, values.size() - 1)];
    }

    engine::Ref<ArenaHero> heroOwner; // none when the owner is no hero
};

// Passives that follow their owner's hit points

/// Keeps one stat modifier in step with its owner's hit points. Death leaves the modifier as it is.
class HpPassiveSpell : public HeroPassiveSpell {
protected:
    explicit HpPassiveSpell(CharacterStatType stat) : modifier{.stat = stat} {}

    void HookOwner() override;
    virtual void OnHpChange() = 0;

    CharacterStatModifier modifier;

private:
    void OnCharacterHpChange(IArenaAttackableEntity&, float) { OnHpChange(); }
    void OnCharacterDie(ArenaEntity* suspect, ArenaEntity* victim);
};

/// A bonus that grows by steps with the hit points lost.
class LostHpPassiveSpell : public HpPassiveSpell {
protected:
    using HpPassiveSpell::HpPassiveSpell;

    void OnHpChange() final;
    /// Writes the present bonus into `modifier`.
    virtual void UpdateModifier() = 0;
    float StepsLost(float hpPercentStep) const;
};

class BattleFrenzy : public LostHpPassiveSpell {
public:
    REFLECT(BattleFrenzy)
    BattleFrenzy() : LostHpPassiveSpell(CharacterStatType::ATK) {}

protected:
    void UpdateModifier() override;
};

class DeadlyPrecision : public LostHpPassiveSpell {
public:
    REFLECT(DeadlyPrecision)
    DeadlyPrecision() : LostHpPassiveSpell(CharacterStatType::CritRate) {}

protected:
    void UpdateModifier() override;
};

class RagingSpirit : public LostHpPassiveSpell {
public:
    REFLECT(RagingSpirit)
    RagingSpirit() : LostHpPassiveSpell(CharacterStatType::CritDmgRate) {}

protected:
    void UpdateModifier() override;
};

/// A fixed bonus for as long as the hit points are at or below a threshold.
class LowHpPassiveSpell : public HpPassiveSpell {
protected:
    using HpPassiveSpell::HpPassiveSpell;

    void OnHpChange() final;
    virtual float HpPercentThreshold() const = 0;

private:
    bool isActivating = false;
};

class Berserker : public LowHpPassiveSpell {
public:
    REFLECT(Berserker)
    Berserker() : LowHpPassiveSpell(CharacterStatType::ATK) {}
    void SetLevel(int newLevel) override;

protected:
    float HpPercentThreshold() const override { return DataAs<NftPassiveBerserkerData>().hpPercentThreshold; }
};

class EscapeArtist : public LowHpPassiveSpell {
public:
    REFLECT(EscapeArtist)
    EscapeArtist() : LowHpPassiveSpell(CharacterStatType::MoveSpeed) {}
    void SetLevel(int newLevel) override;

protected:
    float HpPercentThreshold() const override { return DataAs<NftPassiveEscapeArtistData>().hpPercentThreshold; }
};

class FinalFocus : public LowHpPassiveSpell {
public:
    REFLECT(FinalFocus)
    FinalFocus() : LowHpPassiveSpell(CharacterStatType::CritRate) {}
    void SetLevel(int newLevel) override;

protected:
    float HpPercentThreshold() const override { return DataAs<NftPassiveFinalFocusData>().hpPercentThreshold; }
};

/// Heals its owner at intervals, without a number. Time at full health doesn't count.
class HealingFactor : public HeroPassiveSpell {
public:
    REFLECT(HealingFactor)

    void SetLevel(int newLevel) override;
    void Refresh(float delta) override;

private:
    const NftPassiveHealingFactorData& Data() const { return DataAs<NftPassiveHealingFactorData>(); }
};

// Passives that follow their owner's hits

/// Hears of the hits of its owner's normal attack; those of skills don't reach it.
class OnHitPassiveSpell : public HeroPassiveSpell {
protected:
    using Hits = BaseArenaNormalAttackSpell::Hits;

    void HookOwner() override;
    /// Null when the owner has none.
    BaseArenaNormalAttackSpell* OwnerAttack() const;
    /// A hit on a unit that didn't evade.
    static bool ValidateHit(const TakeDamageData& hit);
    virtual void OnSingleGiveDamage(const TakeDamageData& hit) = 0;
    virtual void OnMultiGiveDamage(const Hits& hits) = 0;
};

/// Heals its owner by a share of the damage, once for a whole swing.
class LifeStealer : public OnHitPassiveSpell {
public:
    REFLECT(LifeStealer)

protected:
    void OnSingleGiveDamage(const TakeDamageData& hit) override;
    void OnMultiGiveDamage(const Hits& hits) override;

private:
    void ApplyHeal(float damage) const;
};

/// Each attack may give those that it hits a buff, whose duration depends on the level. A shot draws once for each
/// target, however many of its pellets hit.
class InflictingPassiveSpell : public OnHitPassiveSpell {
protected:
    struct Infliction {
        float chance; // percent
        std::string buffId;
        int duration;
    };

    virtual Infliction GetInfliction() const = 0;
    void OnSingleGiveDamage(const TakeDamageData& hit) final;
    void OnMultiGiveDamage(const Hits& hits) final;
};

class BurningStrike : public InflictingPassiveSpell {
public:
    REFLECT(BurningStrike)

protected:
    Infliction GetInfliction() const override;
};

/// The only one of its kind that doesn't act through the bullets of a dead owner.
class HeavyBlow : public InflictingPassiveSpell {
public:
    REFLECT(HeavyBlow)

protected:
    void HookOwner() override;
    Infliction GetInfliction() const override;

private:
    void OnCharacterDie(ArenaEntity* suspect, ArenaEntity* victim);
};

class SnapFreeze : public InflictingPassiveSpell {
public:
    REFLECT(SnapFreeze)

protected:
    Infliction GetInfliction() const override;
};

class ToxicTouch : public InflictingPassiveSpell {
public:
    REFLECT(ToxicTouch)

protected:
    Infliction GetInfliction() const override;
};

} // namespace arena
