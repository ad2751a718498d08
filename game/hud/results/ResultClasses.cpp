#include "engine/assets/Classes.h"
#include "game/hud/results/ModeResultWindows.h"
#include "game/hud/results/RewardHeroWindow.h"

namespace game {

void AddResultClasses(engine::Classes& classes) {
    classes.Add<AdventureGameResultWindow>();
    classes.Add<AdventureV2GameResultWindow>();
    classes.Add<BossGuildGameResultWindow>();
    classes.Add<GameResultWindow>();
    classes.Add<RacingEventGameResultWindow>();
    classes.Add<RewardHeroWindow>();
}

} // namespace game
