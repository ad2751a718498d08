#include "engine/assets/Classes.h"
#include "game/presentation/effects/EnvironmentLightsManager.h"
#include "game/presentation/effects/NormalGameLightHandler.h"
#include "game/presentation/effects/VfxRendererScale.h"
#include "game/presentation/effects/BananaEliteMatDefault.h"

namespace game {

void AddEffectClasses(engine::Classes& classes) {
    // One line for each class of this folder that data names.
    classes.Add<EnvironmentLightsManager>();
    classes.Add<NormalGameLightHandler>();
    classes.Add<VfxLineRendererScale>();
    classes.Add<VfxTrailRendererScale>();
    classes.Add<BananaEliteMatDefault>();
}

} // namespace game
