#include "game/combat/scripts/effects/BuffConditions.h"
#include "game/combat/scripts/effects/ChainLightning.h"
#include "game/combat/scripts/effects/ControlEffects.h"
#include "game/combat/scripts/effects/DamageEffects.h"
#include "game/combat/scripts/effects/GrantEffects.h"
#include "game/combat/scripts/effects/HealEffects.h"
#include "game/combat/scripts/effects/NormalAttackEffects.h"
#include "game/combat/scripts/effects/Ricochet.h"
#include "game/combat/scripts/effects/StatEffects.h"

namespace game {

void AddBuffEffectClasses() {
    BuffConditionCreator::Add<AlwaysSatisfyCondition>();
    BuffConditionCreator::Add<BulletCondition>();
    BuffConditionCreator::Add<HpCondition>();

    BuffEffectCreator::Add<AddBuffEffect>();
    BuffEffectCreator::Add<AddBuffTriggerEffect>();
    BuffEffectCreator::Add<AddNormalAttackModifier>();
    BuffEffectCreator::Add<AddSpellEffect>();
    BuffEffectCreator::Add<BounceAdjustBuff>();
    BuffEffectCreator::Add<BuffVfxPlayer>();
    BuffEffectCreator::Add<DOTBuff>();
    BuffEffectCreator::Add<DOTByHpBuff>();
    BuffEffectCreator::Add<DOTTileBuff>();
    BuffEffectCreator::Add<ElectroEffect>();
    BuffEffectCreator::Add<HeadshotEffect>();
    BuffEffectCreator::Add<HealingAdjustBuff>();
    BuffEffectCreator::Add<KnockBackEffect>();
    BuffEffectCreator::Add<KnockInAirborneBuffEffect>();
    BuffEffectCreator::Add<MeleeElectroEffect>();
    BuffEffectCreator::Add<MeleeFuryEffect>();
    BuffEffectCreator::Add<MeleeThirdBlowEffect>();
    BuffEffectCreator::Add<NormalAttackVfxAttach>();
    BuffEffectCreator::Add<PierceAdjustBuff>();
    BuffEffectCreator::Add<QuickRegenBuffEffect>();
    BuffEffectCreator::Add<RandomHpHealingEffect>();
    BuffEffectCreator::Add<RicochetEffect>();
    BuffEffectCreator::Add<StatAdjustBuff>();
    BuffEffectCreator::Add<StunEffect>();
    BuffEffectCreator::Add<TriggerDamageEffect>();
    BuffEffectCreator::Add<TriggerUpdateCharacterStatEffect>();
    BuffEffectCreator::Add<TriggerUpdateMainSpellAmmoEffect>();
    BuffEffectCreator::Add<UpgradeSpell>();
    BuffEffectCreator::Add<VulnerableBuff>();
    BuffEffectCreator::Add<VulnerableBuffEffect>();
    BuffEffectCreator::Add<VulnerableBuffRemoveEffect>();
}

} // namespace game
