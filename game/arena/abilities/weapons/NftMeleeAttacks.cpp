/*
 * Decides how three melee weapons build and spend their stacks. Their DoDamageAction overrides let
 * the base deal the damage, stop if nothing landed on a fighter, restart the stack timer and then
 * change the stack. The baton and the dagger spend a full stack there, on the next swing that
 * lands. The needle spends its stack earlier, in ApplyAoe, on a slash that carries the bonus with
 * it.
 */
#include "game/arena/abilities/weapons/NftMeleeAttacks.h"

#include "engine/core/Log.h"
#include "game/arena/entities/GameLogic.h"

namespace arena {

// The baton

auto NftBatonAttackSpell::ModifiersPerStack() const -> Modifiers {
    return {{.stat = CharacterStatType::DEF, .flatBonus = Data().defPerStack}};
}

void NftBatonAttackSpell::DoDamageAction(const Hits& hits) {
    NftAttackSpell::DoDamageAction(hits);
    // One landed hit is enough and more add nothing, so a swing gives at most one stack. A swing
    // that lands on no fighter leaves the timer running.
    if (std::ranges::none_of(hits, LandsOnFighter)) return;
    RestartStackTimer();
    // With a maximum of 3, three landed swings fill the stack, and the fourth finds it full,
    // empties it, heals and knocks back.
    if (!IsStackFull()) return AddStack();
    ResetStack();
    SelfHeal();
    ApplyKnockBack(hits);
}

void NftBatonAttackSpell::SelfHeal() const {
    const float amount = GameLogic::GetHealingHp(spellOwner.Get(), 0, Data().healPercent / 100, 0);
    RaiseTakeHealEvent({.from = spellOwner, .target = spellOwner, .healAmount = amount});
}

void NftBatonAttackSpell::ApplyKnockBack(const Hits& hits) const {
    for (const Hit& hit : hits) {
        if (!LandsOnFighter(hit)) continue;
        GiveBuff(*hit->target, Data().knockBackBuffId, Normalized(hit->target->Position() - spellOwner->Position()));
    }
}

// The dagger

auto NftDaggerAttackSpell::ModifiersPerStack() const -> Modifiers {
    return {{.stat = CharacterStatType::CritRate, .flatBonus = Data().critRatePerStack},
            {.stat = CharacterStatType::CritDmgRate, .flatBonus = Data().critDamageScalePerStack}};
}

void NftDaggerAttackSpell::SetMaxStack(int value) {
    engine::Log::Debug("set max stack: {}", value);
    NftAttackSpell::SetMaxStack(value);
}

void NftDaggerAttackSpell::OnStackTimeOut() {
    engine::Log::Debug("Reset stack time out");
    ResetStack();
}

void NftDaggerAttackSpell::DoDamageAction(const Hits& hits) {
    NftAttackSpell::DoDamageAction(hits);
    if (std::ranges::none_of(hits, LandsOnFighter)) return;
    RestartStackTimer();
    // Emptied only after the hits were rolled and dealt, so RollCrit saw the full stack for all
    // targets of this swing. The swing that spends the stack doesn't begin a new one.
    if (IsStackFull()) return ResetStack();
    AddStack();
}

// The needle

auto NftNeedleAttackSpell::ModifiersPerStack() const -> Modifiers {
    return {{.stat = CharacterStatType::ATK, .percentBonus = Data().attackPercentPerStack}};
}

void NftNeedleAttackSpell::ApplyAoe(const glm::vec3& position) {
    // During the enhanced state one stack is enough. With none, the inherited ApplyAoe launches
    // the slash without a bonus.
    const bool spendsStack = isEnhanced ? CurrentStack() >= 1 : IsStackFull();
    if (!spendsStack) return NftAttackSpell::ApplyAoe(position);
    NftEnhancedAoe(position);
    // Must follow the launch, which reads the current count to work out the bonus.
    ResetStack();
}

void NftNeedleAttackSpell::DoDamageAction(const Hits& hits) {
    NftAttackSpell::DoDamageAction(hits);
    // Slash hits go through ApplyEffect instead of this method, so they neither add a stack nor
    // restart the timer.
    if (std::ranges::none_of(hits, LandsOnFighter)) return;
    RestartStackTimer();
    AddStack();
}

void NftNeedleAttackSpell::NftEnhancedAoe(const glm::vec3& position) {
    const auto slash = SlashFrom<NftNeedleExecuteData>(position);
    // Fixed at launch, because the stack and its ATK modifiers are gone when the slash lands. Four
    // stacks at 5 percent give 20, which turns 100 attack damage into 120.
    slash->bonusPercentDamage = Data().attackPercentPerStack * static_cast<float>(CurrentStack());
    CreateProjectileData(slash);
}

void NftNeedleAttackSpell::ApplyEffect(ArenaEntity& entity, ArenaProjectile& projectile) {
    const auto* slash = ExecuteDataOf<NftNeedleExecuteData>(projectile);
    // A slash launched without a stack has no bonus record, and is rolled like an ordinary hit.
    const Hit hit = slash ? CreateTakeDamageSpecial(entity, slash->bonusPercentDamage) : CreateTakeDamageData(entity);
    if (!hit) return;
    ApplyDamageAction(*hit);
    CheckAndRaiseKillEntity(entity);
    if (!hit->isMissed) ShowHitVfx(entity);
}

auto NftNeedleAttackSpell::CreateTakeDamageSpecial(ArenaEntity& entity, float bonusPercent) const -> Hit {
    return RollHit(entity, GetAttackDamage() * (1 + bonusPercent / 100));
}

} // namespace arena
