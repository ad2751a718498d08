#pragma once
#include "game/combat/core/spells/Spell.h"
#include "game/content/Scripts.h"

// The normal attacks of blades and clubs. All but the knife have a special blow for a full stack of hits.

namespace game {

/// Alternates two swings.
class WeaponKnifeSpell : public Spell {
public:
    static constexpr ScriptLabel labels[]{"cast_anim_1", "cast_anim_2"};

    using Spell::Execute;
    void Execute() override;

protected:
    void LoadAdditionalData(const game::SpellData& row) override;
    std::string GetCastAnimation() override { return countAtk % 2 == 0 ? castAnim1 : castAnim2; }

    /// For weapons whose ordinary swings grant nothing.
    std::vector<int> BuffsOfFullStack() const { return HitStack.IsMaxStack() ? HitBuffIds : std::vector<int>(); }
    /// After the cast point: the swing began with a full stack, and its hit was counted on top.
    bool HasLandedFullStack() const { return HitStack.Data && HitStack.Count > HitStack.Data->MaxStack; }
    /// Lets the hit finish off a weakened target, if the stack's data allows that.
    void MakeFinishingBlow(SpellActionParameter& hit) const;

    std::string castAnim1, castAnim2;

private:
    unsigned countAtk = 0; // also counts attacks that were refused
};

/// Its special blow grants the row's hit buffs.
class HammerSpell : public WeaponKnifeSpell {
public:
    std::vector<int> GetListEffectBuffByPhase(Ids, const Spell&, ApplyEffectType) const override {
        return BuffsOfFullStack();
    }

protected:
    std::string GetCastAnimation() override;
    void OnSpellCast() override;
};

/// Its special blow grants the row's hit buffs to the first unit that it hits, and shields the wielder.
class NFTBatonSpell : public WeaponKnifeSpell {
public:
    void ApplyDamageEffect(SpellActionParameter& hit, Ids buffs) override;
    std::vector<int> GetListEffectBuffByPhase(Ids, const Spell&, ApplyEffectType) const override {
        return BuffsOfFullStack();
    }

protected:
    std::string GetCastAnimation() override;
    void OnSpellCast() override;

private:
    void RaiseShield();

    bool hasSpentStack = false; // in the running swing
};

/// Its special blow finishes off a weakened monster, and hurts a weakened boss more.
class NFTDaggerSpell : public WeaponKnifeSpell {
public:
    void ApplyDamageEffect(SpellActionParameter& hit, Ids buffs) override;

protected:
    std::string GetCastAnimation() override;
};

/// Its special blow also throws a needle, which finishes like the dagger.
class NFTNeedleSpell : public WeaponKnifeSpell {
public:
    void ApplyDamageEffect(SpellActionParameter& hit, Ids buffs) override;
    std::vector<int> GetListEffectBuffByPhase(Ids, const Spell&, ApplyEffectType) const override {
        return BuffsOfFullStack();
    }

protected:
    void OnSpellCast() override;
};

} // namespace game
