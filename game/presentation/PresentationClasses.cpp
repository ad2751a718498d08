#include "game/presentation/PresentationClasses.h"

#include "engine/assets/Classes.h"
#include "game/presentation/music/BGMManager.h"
#include "game/presentation/music/NormalMusicHandler.h"
#include "game/presentation/sounds/SfxManager.h"

namespace game {

void AddPresentationClasses(engine::Classes& classes) {
    classes.Add<BGMManager>();
    classes.Add<NormalMusicHandler>();
    classes.Add<SfxManager>();
}

} // namespace game
