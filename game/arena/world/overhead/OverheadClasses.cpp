/*
 * Adds the components for head displays, bars, labels and floating texts to the caller's class
 * list. WorldBar has no entry: it is abstract, and the bars derived from it are added instead.
 */
#include "engine/assets/Classes.h"
#include "game/arena/world/overhead/ArenaCharacterHeadUI.h"
#include "game/arena/world/overhead/BarHandlers.h"
#include "game/arena/world/overhead/WorldEventText.h"

namespace arena {

void AddOverheadClasses(engine::Classes& classes) {
    classes.Add<ArenaCharacterHeadUI>();
    classes.Add<CharacterBulletBarHandler>();
    classes.Add<CharacterHpBarHandler>();
    classes.Add<CharacterNameBarHandler>();
    classes.Add<CoreGameplayEventTextService>();
    classes.Add<CrateHpBarHandler>();
    classes.Add<FillerBar>();
    classes.Add<HpFillerBar>();
    classes.Add<VirtualHpFillerBar>();
    classes.Add<WorldEventText>();
    classes.Add<WorldLabel>();
}

} // namespace arena
