/*
 * Adds the components of an arena map, from the letter drawing and the placeholders to the dead
 * zone, to the class list that the caller passes in. Base and derived types get entries of their
 * own, as MapObjectController and ArenaPvpMapObject do.
 */
#include "engine/assets/Classes.h"
#include "engine/navigation/NavigationSurface.h"
#include "engine/physics/Collider.h"
#include "game/arena/world/map/ArenaPvpMapController.h"
#include "game/arena/world/map/DeadZoneEntity.h"
#include "game/arena/world/map/DeadZoneVfxHandler.h"
#include "game/arena/world/map/DeadZoneView.h"
#include "game/arena/world/map/MapDrawing.h"
#include "game/arena/world/map/MapObject.h"

namespace arena {

void AddMapClasses(engine::Classes& classes) {
    classes.Add<ArenaPvpMapController>();
    classes.Add<ArenaPvpMapObject>();
    classes.Add<DeadZoneEntity>();
    classes.Add<DeadZoneVfxHandler>();
    classes.Add<DeadZoneView>();
    classes.Add<MapDrawing>();
    classes.Add<MapObjectController>();
    classes.Add<PowerUpDropPlaceHolder>();
    classes.Add<PropPlaceHolder>();
}

} // namespace arena
