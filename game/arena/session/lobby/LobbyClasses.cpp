/*
 * Registers the lobby's components with the engine's classes and gives the login services the
 * function that preloads the arena's data. `loginServices` must already be set when
 * `AddLobbyClasses` runs, because it is dereferenced first.
 */
#include "engine/assets/Classes.h"
#include "game/account/login/LoginServices.h"
#include "game/arena/session/lobby/ArenaSkillSheet.h"
#include "game/arena/session/lobby/ArenaWindow.h"
#include "game/arena/session/lobby/MatchMakingPanel.h"
#include "game/presentation/loading/ArenaAssetPreloader.h"

namespace arena {

void AddLobbyClasses(engine::Classes& classes) {
    game::loginServices->preloadArena = game::ArenaAssetPreloader::PreloadArenaData;

    classes.Add<ArenaSkillSheet>();
    classes.Add<ArenaSkillTab>();
    classes.Add<ArenaWindow>();
    classes.Add<MatchMakingPanel>();
}

} // namespace arena
