#include "engine/assets/Classes.h"
#include "game/combat/core/units/AnimationControllers.h"
#include "game/combat/core/units/ColliderControllers.h"
#include "game/combat/core/units/GameObjectMovementController.h"
#include "game/presentation/effects/AfterimageEmitter.h"
#include "game/presentation/effects/BananaEliteMatDefault.h"
#include "game/presentation/effects/BaseVfxAttachingController.h"
#include "game/presentation/effects/CharacterVisualEffectFeedBack.h"
#include "game/presentation/effects/CococopterTakeOff.h"
#include "game/presentation/effects/ElectroLinkVfxController.h"
#include "game/presentation/effects/EnvironmentLightsManager.h"
#include "game/presentation/effects/JackHeadAttachingScript.h"
#include "game/presentation/effects/NormalGameLightHandler.h"
#include "game/presentation/effects/VfxHandler.h"
#include "game/presentation/effects/VfxHandlerPlugins.h"
#include "game/presentation/effects/VfxManager.h"
#include "game/presentation/effects/VfxRendererScale.h"
#include "game/presentation/effects/VfxSound.h"

namespace game {

void AddEffectClasses(engine::Classes& classes) {
    // One line for each class of this folder that data names.
    classes.Add<EnvironmentLightsManager>();
    classes.Add<NormalGameLightHandler>();
    classes.Add<VfxLineRendererScale>();
    classes.Add<VfxTrailRendererScale>();
    classes.Add<BananaEliteMatDefault>();
    classes.Add<VfxManager>();
    classes.Add<BaseVfxAttachingController>();
    classes.Add<AfterimageEmitter>();
    classes.Add<CococopterTakeOff>();
    classes.Add<JackHeadAttachingScript>();
    classes.Add<ElectroLinkVfxController>();
    classes.Add<VfxSound>();
    VfxHandlerPluginLoader::AddPlugins();
    classes.Add<VfxHandler>();
    classes.Add<CharacterVisualEffectFeedBack>();
}

} // namespace game
