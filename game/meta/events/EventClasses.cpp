#include "engine/assets/Classes.h"
#include "game/meta/events/monsters/MonsterDefeatPersonalLeaderboardPart.h"
#include "game/meta/events/rankings/UserInfoViewPanel.h"
#include "game/meta/events/results/EventLeaderboardRewardPopup.h"
#include "game/meta/events/results/RankRewardQueue.h"

namespace game {

void AddAirdropClasses(engine::Classes& classes);
void AddMonsterEventClasses(engine::Classes& classes);
void AddRankingClasses(engine::Classes& classes);

void AddEventClasses(engine::Classes& classes) {
    AddAirdropClasses(classes);
    AddMonsterEventClasses(classes);
    AddRankingClasses(classes);

    classes.Add<EventLeaderboardRewardPopup>();
    classes.Add<ItemUIMonsterLeaderboard>();
    classes.Add<MonsterDefeatPersonalLeaderboardPart>();
    classes.Add<RankRewardQueue>();
    classes.Add<UserInfoViewPanel>();
}

} // namespace game
