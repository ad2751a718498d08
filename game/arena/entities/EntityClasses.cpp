/*
 * Registers the component classes of the entities, so that one call makes them known to the given
 * registry.
 */
#include "engine/assets/Classes.h"
#include "game/arena/entities/ArenaObjectModel.h"
#include "game/arena/entities/ArthurHero.h"
#include "game/arena/entities/JackHero.h"
#include "game/arena/entities/LyHero.h"
#include "game/arena/entities/body/EntityCollider.h"
#include "game/arena/entities/body/EntityTransform.h"

namespace arena {

// The collider controllers come from EntityCollider.h, which also brings in the detectors. Their
// base AEntityCollider has a pure virtual method, so it cannot be created and is not added; only
// classes derived from it are.
void AddEntityClasses(engine::Classes& classes) {
    classes.Add<ArenaCharacter>();
    classes.Add<ArenaEntity>();
    classes.Add<ArenaHero>();
    classes.Add<ArenaMeleeHero>();
    classes.Add<ArenaObjectModel>();
    classes.Add<ArthurHero>();
    classes.Add<ColliderDetector>();
    classes.Add<ColliderDetectorWithStay>();
    classes.Add<EntityTransform>();
    classes.Add<HeroColliderController>();
    classes.Add<HeroTransform>();
    classes.Add<JackHero>();
    classes.Add<LyHero>();
    classes.Add<ArenaProjectileColliderController>();
    classes.Add<ProjectileTransform>();
    classes.Add<TiktikBombTransform>();
}

} // namespace arena
