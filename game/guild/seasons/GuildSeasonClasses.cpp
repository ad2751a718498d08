#include "engine/assets/Classes.h"
#include "game/guild/seasons/GuildSeasonEnd.h"
#include "game/guild/seasons/GuildSeasonWindow.h"

namespace game {

void AddGuildSeasonClasses(engine::Classes& classes) {
    classes.Add<ActivityGuildSeasonPanel>();
    classes.Add<GuideGuildSeasonWindow>();
    classes.Add<GuildSeasonEndLeaderboardPart>();
    classes.Add<GuildSeasonEndScrollView>();
    classes.Add<GuildSeasonWindow>();
    classes.Add<ItemUIGuildSeasonEndRow>();
    classes.Add<ItemUIRewardGuildSeason>();
    classes.Add<ItemUIRowGuildActivity>();
    classes.Add<ItemUIRowGuildSeason>();
    classes.Add<LeaderboardGuildSeasonPanel>();
    classes.Add<OverviewGuildSeasonPanel>();
    classes.Add<RewardGuildSeasonPanel>();
    classes.Add<SeeNftInfoGuildSeasonPanel>();
}

} // namespace game
