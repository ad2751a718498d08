/*
 * Adds the component classes of effects, sounds and their event services to the engine's class
 * registry that the caller hands in. BaseVfxHandler and AnchoredVfxHandler are not in the list:
 * both still have pure virtual methods, so no object can be made of them.
 */
#include "engine/assets/Classes.h"
#include "game/arena/world/effects/DefaultSfxHandler.h"
#include "game/arena/world/effects/EffectHelpers.h"
#include "game/arena/world/effects/EventServices.h"
#include "game/arena/world/effects/VfxHandlers.h"

namespace arena {

void AddEffectClasses(engine::Classes& classes) {
    classes.Add<AttachVfxHandler>();
    classes.Add<AttachVfxHandler_Local>();
    classes.Add<CoreGameplayEventSfxService>();
    classes.Add<CoreGameplayEventVfxService>();
    classes.Add<DefaultSfxHandler>();
    classes.Add<DefaultVfxHandler>();
    classes.Add<DefaultVfxHandler_Local>();
    classes.Add<ElectricConnector>();
    classes.Add<FollowVfxHandler>();
    classes.Add<FollowVfxHandler_Local>();
    classes.Add<LightningBoltScriptController>();
    classes.Add<LightningBoltScriptExtended>();
    classes.Add<RangeLemonDieVfx>();
    classes.Add<Rotate>();
    classes.Add<SharedMaterial>();
    classes.Add<VfxGraphic>();
}

} // namespace arena
