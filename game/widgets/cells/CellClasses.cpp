#include "engine/assets/Classes.h"
#include "game/widgets/cells/CurrentAdBuffHolder.h"
#include "game/widgets/cells/GuildBrowserItemTheme.h"
#include "game/widgets/cells/HeroDetailInfoItem.h"
#include "game/widgets/cells/ItemUIBarMonsterKilled.h"
#include "game/widgets/cells/PaginationHolder.h"
#include "game/widgets/cells/RankComponent.h"
#include "game/widgets/cells/RewardCells.h"
#include "game/widgets/cells/RewardItem.h"

namespace game {

void AddCellClasses(engine::Classes& classes) {
    classes.Add<AdBuffItemHolder>();
    classes.Add<CurrentAdBuffHolder>();
    classes.Add<GuildBrowserItemTheme>();
    classes.Add<HeroDetailInfoItem>();
    classes.Add<ItemUIBarMonsterKilled>();
    classes.Add<ItemUIIconGuildSeason>();
    classes.Add<ItemUIRewardBigHero>();
    classes.Add<ItemUISlotRank>();
    classes.Add<ItemUISmallReward>();
    classes.Add<PaginationButton>();
    classes.Add<PaginationHolder>();
    classes.Add<RankComponent>();
    classes.Add<RewardItem>();
}

} // namespace game
