/*
 * Enters in the given class table the components, equipment, buffs and effect creators that the
 * arena's characters use, along with the projectile animator. The function keeps no state of its
 * own and consists of one Add per class.
 */
#include "engine/assets/Classes.h"
#include "game/arena/entities/buffs/ArenaBuff.h"
#include "game/arena/entities/buffs/CharacterBuffHandler.h"
#include "game/arena/entities/buffs/EffectCreators.h"
#include "game/arena/entities/components/BushVisionHandler.h"
#include "game/arena/entities/components/CharacterAttributeController.h"
#include "game/arena/entities/components/CharacterStats.h"
#include "game/arena/entities/components/CharacterStatuses.h"
#include "game/arena/entities/components/CharacterVfxVisualizer.h"
#include "game/arena/entities/components/EntityAnimator.h"
#include "game/arena/entities/content/BuffRecord.h"
#include "game/arena/entities/objects/ArenaEquipment.h"

namespace arena {

void AddFighterClasses(engine::Classes& classes) {
    classes.Add<CharacterStatsController>();
    classes.Add<CharacterStatusesController>();
    classes.Add<CharacterAttributeController>();
    // AEntityAnimator has pure virtual methods, so no object of it can exist; the three concrete
    // classes derived from it are added in its place.
    classes.Add<CharacterAnimator>();
    classes.Add<ArthurHeroAnimator>();
    classes.Add<ProjectileAnimator>();
    classes.Add<CharacterVfxVisualizer>();
    classes.Add<RendererTransparentHandler>();
    classes.Add<BushVisionHandler>();
    classes.Add<BushVisionDetector>();
    classes.Add<ArenaEquipment>();
    classes.Add<WeaponEquipment>();
    classes.Add<ArenaBuff>();
    classes.Add<CharacterBuffHandler>();
    // Only this class is added with a folder. RecordKind::PathOf joins the same folder, a slash
    // and an id, so an id of burn gives CoreGameplay/Configs/BuffDatas/burn. Taking the folder
    // from records::buff keeps both in agreement when it changes.
    classes.Add<ScriptableBaseBuffData>(records::buff.folder);
    classes.Add<DamageEffectCreator>();
    classes.Add<DamageOverTimeEffectCreator>();
    classes.Add<JackSkill3DotEffectCreator>();
    classes.Add<DotEffectCreator>();
    classes.Add<DotHpPercentEffectCreator>();
    classes.Add<HealEffectCreator>();
    classes.Add<RegenBuffEffectCreator>();
    classes.Add<StatModifiersEffectCreator>();
    classes.Add<StatusModifiersEffectCreator>();
    classes.Add<LunaSkill1EffectCreator>();
    classes.Add<StunBuffEffectCreator>();
    classes.Add<KnockInAirborneEffectCreator>();
    classes.Add<KnockbackEffectCreator>();
    classes.Add<ActiveBurnVfxEffectCreator>();
    classes.Add<ActiveFreezeVfxEffectCreator>();
    classes.Add<VfxAttachEffectCreator>();
}

} // namespace arena
