/*
 * Registers this folder's components and settings with the engine, one `Add` for each class; a new
 * class needs its own line here.
 */
#include "game/core/CoreClasses.h"

#include "engine/assets/Classes.h"
#include "game/core/AppRatingConfig.h"
#include "game/core/AppThemeConfig.h"
#include "game/core/DeveloperConfigs.h"
#include "game/core/GameMgr.h"
#include "game/core/UVAnimation.h"

namespace game {

void AddCoreClasses(engine::Classes& classes) {
    classes.Add<AppRatingConfig>();
    classes.Add<AppThemeConfig>();
    classes.Add<GameMgr>();
    classes.Add<ScriptableAppVersionConfig>();
    classes.Add<UVAnimation>();
}

} // namespace game
