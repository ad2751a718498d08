#include "engine/assets/Classes.h"
#include "game/arena/world/effects/DefaultSfxHandler.h"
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
    classes.Add<FollowVfxHandler>();
    classes.Add<FollowVfxHandler_Local>();
    classes.Add<VfxGraphic>();
}

} // namespace arena
