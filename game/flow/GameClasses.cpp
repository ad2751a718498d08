#include "game/flow/GameClasses.h"

#include "game/backend/core/APIManager.h"
#include "game/content/TableInfo.h"
#include "game/core/CoreClasses.h"
#include "game/player/PlayerClasses.h"
#include "game/presentation/PresentationClasses.h"
#include "game/sdk/KovexSDK.h"
#include "game/ui/UiClasses.h"

namespace game {

void AddGameClasses(engine::Classes& classes) {
    AddBackendClasses(classes);
    AddContentClasses(classes);
    AddCoreClasses(classes);
    AddPlayerClasses(classes);
    AddPresentationClasses(classes);
    AddSdkClasses(classes);
    AddUIClasses(classes);
}

} // namespace game
