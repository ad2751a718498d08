#pragma once
#include "game/combat/core/records/SpellActionCallbackParameters.h"

#include <functional>
#include <memory>
#include <span>
#include <vector>

namespace game {

class Spell;

enum class DamageType { Physic, Magic };

/// The finishing blow of a dagger with a full stack of hits.
struct DaggerNftDame {
    bool IsDaggerNft = false;
    float percentIncreaseDamage = 0; // fraction of extra damage to heroes and bosses; all others die
    float hpCatch = 0;               // fraction of maximum hit points at or below which it applies
};

/// Asks the mode controller to deal damage. Posted by `GameplayHelper::TriggerTakeDamageAction`.
struct DamageEventParameters {
    engine::Ref<AttackableUnit> From{};                 // may be none
    std::vector<engine::Ref<AttackableUnit>> Targets{}; // hit in this order; empty ones are skipped
    std::shared_ptr<Spell> SpellSource{};               // may be none
    float CritRate = 0;                                 // fraction
    float CritDamageRate = 0;                           // factor
    float Damage = 0;                                   // before defence
    float TrueHitRate = 0;                              // fraction of evaded hits that land anyway
    game::DamageType DamageType = game::DamageType::Physic;
    /// Called once after the last target, with one result for each target that could take damage. May be empty.
    std::function<void(std::span<const SpellDamageActionCallbackParameters>)> Callback{};
    engine::Ref<SpellProjectile> Projectile{}; // may be none
    bool UseNormalAttackDamage = false;        // only such hits can be critical or miss
    DaggerNftDame DaggerNftDamage{};
    bool IgnoreDef = false;
};

struct DamageInfoMetadata {
    bool IsBlockedFromBodyShield = false;
};

/// One resolved hit. The same record is posted before, at and after the taking of it.
struct DamageInfo {
    engine::Ref<AttackableUnit> FromUnit{}; // may be none
    engine::Ref<AttackableUnit> TargetUnit{};
    std::shared_ptr<Spell> SpellSource{}; // may be none
    float PhysicDamage = 0;               // at least 1
    float MagicDamage = 0;
    bool IsCrit = false;
    bool IsMissed = false;
    bool IsBlocked = false;
    DamageInfoMetadata Metadata{};
};

/// Posted with `EventID::CharacterDie`.
struct CharacterDieParameters {
    engine::Ref<AttackableUnit> Killer{}; // the victim itself when nobody killed it
    engine::Ref<AttackableUnit> Victim{};
    std::shared_ptr<Spell> CauseSpell{}; // may be none
};

} // namespace game
