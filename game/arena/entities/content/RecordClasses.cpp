/*
 * Adds the provider, the collider shapes and the record classes to the engine's class list. The
 * classes that come with a folder are ones that the provider's getters use as their default; the
 * derived indicators and props are added without one. The order is alphabetical and doesn't follow
 * inheritance: CapsuleColliderSize precedes its base SphereColliderSize.
 */
#include "engine/assets/Classes.h"
#include "game/arena/entities/content/ContentProvider.h"
#include "game/arena/entities/content/EntityRecords.h"
#include "game/arena/entities/content/PresentationRecords.h"
#include "game/arena/entities/content/SpellRecords.h"

namespace arena {

void AddRecordClasses(engine::Classes& classes) {
    classes.Add<AContentProvider>();
    classes.Add<BaseNftHeroPassiveData>();
    classes.Add<BaseSpellIndicatorData>(records::indicator.folder);
    classes.Add<BoxColliderSize>();
    classes.Add<BuckSkill3IndicatorData>();
    classes.Add<CapsuleColliderSize>();
    classes.Add<ConeRangeIndicatorData>();
    // This class and HealingPointPropData are props too, but the folder of map props is given
    // once, with their base ScriptableBaseMapPropData below.
    classes.Add<CratePropData>();
    classes.Add<HealingPointPropData>();
    classes.Add<HeroColliderSize>();
    classes.Add<PositionIndicatorData>();
    classes.Add<RangeIndicatorData>();
    classes.Add<RectAoeIndicatorData>();
    classes.Add<ScriptableBaseCharacterData>(records::character.folder);
    classes.Add<ScriptableBaseEquipmentData>(records::equipment.folder);
    classes.Add<ScriptableBaseMapPropData>(records::mapProp.folder);
    classes.Add<ScriptableBaseProjectileData>(records::projectile.folder);
    classes.Add<ScriptableBaseSfxData>(records::sfx.folder);
    classes.Add<ScriptableBaseSpellData>(records::spell.folder);
    classes.Add<ScriptableBaseVfxData>(records::vfx.folder);
    classes.Add<ScriptableBotConfig>(records::botConfig.folder);
    classes.Add<SphereColliderSize>();
}

} // namespace arena
