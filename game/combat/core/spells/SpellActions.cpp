#include "game/combat/core/spells/SpellActions.h"

#include "game/combat/core/GameplayHelper.h"
#include "game/combat/core/records/CastInfo.h"
#include "game/combat/core/spells/Spell.h"
#include "game/combat/core/stats/CharacterStats.h"
#include "game/combat/core/units/AttackableUnit.h"

namespace game {

void SpellDamageAction::ExecuteAction(const SpellActionParameter& hit) {
    const SpellData& row = hit.Spell->SpellData;
    const CharacterStats& stats = hit.Owner->Stats();
    const float ownCritRate = hit.UseNormalAttackDamageLogic ? stats.Total(BaseStatDefinitions::crit_rate) : 0;

    GameplayHelper::TriggerTakeDamageAction({
        .From = hit.Owner,
        .Targets = hit.Targets,
        .SpellSource = hit.Spell,
        .CritRate = row.AlwaysCrit ? 1 : ownCritRate,
        .CritDamageRate = stats.Total(BaseStatDefinitions::crit_dmg_rate),
        .Damage = hit.CastInfo->Damage,
        .TrueHitRate = row.AlwaysHit ? 1.0f : 0.0f,
        .Callback = hit.Callback,
        .Projectile = hit.Projectile,
        .UseNormalAttackDamage = hit.UseNormalAttackDamageLogic,
        .DaggerNftDamage = hit.DaggerNftDame,
    });
}

} // namespace game
