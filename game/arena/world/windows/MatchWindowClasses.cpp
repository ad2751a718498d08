#include "engine/assets/Classes.h"
#include "game/arena/world/windows/ActionPhaseHud.h"
#include "game/arena/world/windows/FramedMatchWindows.h"
#include "game/arena/world/windows/IntroPanels.h"
#include "game/arena/world/windows/MatchResultPanel.h"
#include "game/arena/world/windows/MatchViews.h"

namespace arena {

void AddMatchWindowClasses(engine::Classes& classes) {
    classes.Add<ActionPhaseHud>();
    classes.Add<ActionPhaseWindow>();
    classes.Add<ArenaActionPhaseWindow>();
    classes.Add<ArenaEndGameWindow>();
    classes.Add<ArenaStartGameWindow>();
    classes.Add<BettingRewardUIItem>();
    classes.Add<ClientOnlyTemplate>();
    classes.Add<EndGameWindow>();
    classes.Add<MatchResultPanel>();
    classes.Add<MatchUserInfo>();
    classes.Add<PvpGameplayUIManager>();
    classes.Add<StartGameBettingRewardInfo>();
    classes.Add<StartGameUserInfos>();
    classes.Add<StartGameWindow>();
}

} // namespace arena
