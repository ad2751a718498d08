#include "game/flow/GameClasses.h"

#include "engine/assets/Classes.h"
#include "game/account/AccountClasses.h"
#include "game/arena/ArenaClasses.h"
#include "game/backend/core/APIManager.h"
#include "game/combat/CombatClasses.h"
#include "game/content/TableInfo.h"
#include "game/core/CoreClasses.h"
#include "game/flow/BeforeSpashSceneController.h"
#include "game/flow/GameLogo.h"
#include "game/flow/LoadingResourceSceneController.h"
#include "game/flow/MainMenuSceneController.h"
#include "game/flow/NightOrchard.h"
#include "game/guild/GuildClasses.h"
#include "game/hud/HudClasses.h"
#include "game/meta/MetaClasses.h"
#include "game/modes/ModeClasses.h"
#include "game/player/PlayerClasses.h"
#include "game/presentation/PresentationClasses.h"
#include "game/sdk/KovexSDK.h"
#include "game/ui/UiClasses.h"
#include "game/widgets/WidgetClasses.h"
#include "game/world/WorldClasses.h"

namespace game {

static void AddFlowClasses(engine::Classes& classes) {
    classes.Add<BeforeSpashSceneController>();
    classes.Add<GameLogo>();
    classes.Add<LoadingResourceSceneController>();
    classes.Add<MainMenuSceneController>();
    classes.Add<NightOrchard>();
}

void AddGameClasses(engine::Classes& classes) {
    AddAccountClasses(classes);
    arena::AddArenaClasses(classes);
    AddBackendClasses(classes);
    AddCombatClasses(classes);
    AddContentClasses(classes);
    AddCoreClasses(classes);
    AddFlowClasses(classes);
    AddGuildClasses(classes);
    AddHudClasses(classes);
    AddMetaClasses(classes);
    AddModeClasses(classes);
    AddPlayerClasses(classes);
    AddPresentationClasses(classes);
    AddSdkClasses(classes);
    AddUIClasses(classes);
    AddWidgetClasses(classes);
    AddWorldClasses(classes);
}

} // namespace game
