#pragma once
#include "game/arena/abilities/weapons/MeleeAttacks.h"
#include "game/arena/abilities/weapons/NftAttackSpell.h"

namespace arena {

/// Gains defence with each swing that lands. At full stack the next one heals its owner and knocks its targets back.
class NftBatonAttackSpell : public NftAttackSpell<MeleeAttackSpell, ScriptableNftBatonAttackSpell> {
public:
    REFLECT(NftBatonAttackSpell)

protected:
    Modifiers ModifiersPerStack() const override;
    void DoDamageAction(const Hits& hits) override;

private:
    void SelfHeal() const;
    void ApplyKnockBack(const Hits& hits) const;
};

/// Gains crit rate and crit damage with each swing that lands. At full stack the next one is critical for certain.
class NftDaggerAttackSpell : public NftAttackSpell<MeleeAttackSpell, ScriptableNftDaggerAttackSpell> {
public:
    REFLECT(NftDaggerAttackSpell)

    void SetMaxStack(int value) override;

protected:
    Modifiers ModifiersPerStack() const override;
    void OnStackTimeOut() override;
    void DoDamageAction(const Hits& hits) override;
    bool RollCrit() const override { return NftAttackSpell::RollCrit() || IsStackFull(); }
};

struct NftNeedleExecuteData : SpellExecuteData {
    float bonusPercentDamage = 0;
};

/// Gains attack with each swing that lands. A full stack, or any stack during Ly's third skill, is spent on a slash
/// that is the stronger for it.
class NftNeedleAttackSpell : public NftAttackSpell<LyAttackSpell, ScriptableNftNeedleAttackSpell> {
public:
    REFLECT(NftNeedleAttackSpell)

protected:
    Modifiers ModifiersPerStack() const override;
    void ApplyAoe(const glm::vec3& position) override;
    void DoDamageAction(const Hits& hits) override;
    /// Unlike Ly's slash, it posts a miss too.
    void ApplyEffect(ArenaEntity& entity, ArenaProjectile& projectile) override;

private:
    void NftEnhancedAoe(const glm::vec3& position);
    Hit CreateTakeDamageSpecial(ArenaEntity& entity, float bonusPercent) const;
};

} // namespace arena
