/*
 * Registers the component classes of the kit with the engine, so that data can name them.
 */
#include "engine/assets/Classes.h"
#include "game/widgets/kit/FilterChips.h"
#include "game/widgets/kit/ListState.h"
#include "game/widgets/kit/MilestoneTrack.h"
#include "game/widgets/kit/PickerWheel.h"
#include "game/widgets/kit/PriceButton.h"
#include "game/widgets/kit/SpecialExtensionShinyEffect.h"
#include "game/widgets/kit/Stars.h"
#include "game/widgets/kit/Stepper.h"

namespace game {

// Registration goes by class, not by header: a second class in an included header, such as
// `MilestoneMark`, needs a line of its own.
void AddKitClasses(engine::Classes& classes) {
    classes.Add<FilterChips>();
    classes.Add<ListState>();
    classes.Add<MilestoneMark>();
    classes.Add<MilestoneTrack>();
    classes.Add<PriceButton>();
    classes.Add<ShineLoop>();
    classes.Add<Stars>();
    classes.Add<Stepper>();
    classes.Add<PickerWheel>();
}

} // namespace game
