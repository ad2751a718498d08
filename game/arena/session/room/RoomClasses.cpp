/*
 * Enters the components of a room, with the player's input handler, in the engine's class
 * registry. A base and its derived class each need an entry of their own, as both room controllers
 * have.
 */
#include "engine/assets/Classes.h"
#include "game/arena/session/core/GameController.h"
#include "game/arena/session/input/InputHandler.h"
#include "game/arena/session/room/ArenaPlayerManager.h"
#include "game/arena/session/room/ClientEntry.h"
#include "game/arena/session/room/PvpGameplayRoomController.h"

namespace arena {

void AddRoomClasses(engine::Classes& classes) {
    classes.Add<ArenaNetworkPlayer>();
    classes.Add<ArenaPlayerManager>();
    classes.Add<ArenaRoomController>();
    classes.Add<ClientEntry>();
    classes.Add<DefaultRoomAuthenticator>();
    classes.Add<InputHandler>();
    classes.Add<PvpGameplayRoomController>();
}

} // namespace arena
