#include "engine/assets/Classes.h"
#include "game/account/login/LoginServices.h"
#include "game/presentation/music/BGMManager.h"
#include "game/presentation/music/NormalMusicHandler.h"
#include "game/presentation/music/SceneMusic.h"

namespace game {

void AddMusicClasses(engine::Classes& classes) {
    loginServices->stopMusic = [] { BGMManager::Instance().StopPlayingBGMusic(); };

    // One line for each class of this folder that data names.
    classes.Add<BGMManager>();
    classes.Add<NormalMusicHandler>();
    classes.Add<SceneMusic>();
}

} // namespace game
