/*
 * Gathers the class lists of the presentation folders into one call, which hands the same registry
 * to each list in turn.
 */
#include "game/presentation/PresentationClasses.h"

namespace game {

// Each list is defined in the folder whose classes it names.
void AddCameraClasses(engine::Classes& classes);
void AddControlClasses(engine::Classes& classes);
void AddEffectClasses(engine::Classes& classes);
void AddFigureClasses(engine::Classes& classes);
void AddIndicatorClasses(engine::Classes& classes);
void AddLoadingClasses(engine::Classes& classes);
void AddMusicClasses(engine::Classes& classes);
void AddOverheadClasses(engine::Classes& classes);
void AddSoundClasses(engine::Classes& classes);

// A further folder needs both a declaration above and a call here: without the call its list would
// compile but never reach the registry from this function.
void AddPresentationClasses(engine::Classes& classes) {
    AddCameraClasses(classes);
    AddControlClasses(classes);
    AddEffectClasses(classes);
    AddFigureClasses(classes);
    AddIndicatorClasses(classes);
    AddLoadingClasses(classes);
    AddMusicClasses(classes);
    AddOverheadClasses(classes);
    AddSoundClasses(classes);
}

} // namespace game
