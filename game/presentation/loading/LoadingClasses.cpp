#include "engine/assets/Classes.h"
#include "game/presentation/loading/AddressableInitializer.h"
#include "game/presentation/loading/BattleAssetPreloader.h"
#include "game/presentation/loading/GraphicLoader.h"
#include "game/presentation/loading/LoaderHelpers.h"
#include "game/presentation/loading/MapSkyBoxHandler.h"

namespace game {

void AddLoadingClasses(engine::Classes& classes) {
    // One line for each class of this folder that data names.
    classes.Add<GraphicLoader>();
    classes.Add<BattleAssetPreloader>();
    classes.Add<AddressableAssetReferenceConfig>();
    classes.Add<ResourceModelLoaderHelper>();
    classes.Add<AddressableModelLoaderHelper>();
    classes.Add<ResourcesVfxLoaderHelper>();
    classes.Add<AddressableVfxLoaderHelper>();
    classes.Add<ResourceSpellIndicatorLoaderHelper>();
    classes.Add<AddressableSpellIndicatorLoaderHelper>();
    classes.Add<ResourceTextureLoaderHelper>();
    classes.Add<AddressableTextureLoaderHelper>();
    classes.Add<ResourceSpriteLoaderHelper>();
    classes.Add<AddressableSpriteLoaderHelper>();
    classes.Add<ResourcesSfxManagerHelper>();
    classes.Add<AddressableSfxManagerHelper>();
    classes.Add<ResourcesBgmManagerHelper>();
    classes.Add<AddressableBgmManagerHelper>();
    classes.Add<ResourceAnimationLoaderHelper>();
    classes.Add<AddressableInitializer>();
    classes.Add<MapSkyBoxHandler>();
}

} // namespace game
