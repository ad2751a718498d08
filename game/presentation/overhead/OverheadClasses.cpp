#include "engine/assets/Classes.h"
#include "game/presentation/overhead/CharacterHeadUI.h"
#include "game/presentation/overhead/GameObjectReloadTextController.h"
#include "game/presentation/overhead/TextFloatManager.h"

namespace game {

void AddOverheadClasses(engine::Classes& classes) {
    // One line for each class of this folder that data names.
    classes.Add<BlockProcessBar>();
    classes.Add<CharacterHeadUI>();
    classes.Add<FloatTextEmitter>();
    classes.Add<GameObjectReloadTextController>();
    classes.Add<HeadUIBarFiller>();
    classes.Add<PoppingUpTextAnimation>();
    classes.Add<PoppingUpTextAnimationWorld>();
    classes.Add<TextFloatManager>();
    classes.Add<TextFloater>();
    classes.Add<TextFloaterAnimation>();
}

} // namespace game
