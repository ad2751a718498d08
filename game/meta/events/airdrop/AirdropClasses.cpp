/*
 * Puts the airdrop event's component classes into the engine's class registry, with a single
 * function that makes one Add call per type. It covers the quest, ranking, reward and battle pass
 * parts: windows, panels, scrollers, cell views, popups and red dots. The plain data models are
 * not components and do not appear here.
 */
#include "engine/assets/Classes.h"
#include "game/meta/events/airdrop/AirdropBattlePass.h"
#include "game/meta/events/airdrop/AirdropQuests.h"
#include "game/meta/events/airdrop/AirdropWindow.h"

namespace game {

// The list is in alphabetical order, which makes a gap easy to spot when a component is added.
// AirdropPanel is absent because its Fetch is pure virtual, so only its concrete panels can be
// created.
void AddAirdropClasses(engine::Classes& classes) {
    classes.Add<AirdropBattlePass>();
    classes.Add<AirdropBattlePassCellView>();
    classes.Add<AirdropBattlePassCellViewReward>();
    classes.Add<AirdropBattlePassItemReward>();
    classes.Add<AirdropBattlePassItemRewardAdvance>();
    classes.Add<AirdropBattlePassPanelMain>();
    classes.Add<AirdropBattlePassPanelQuest>();
    classes.Add<AirdropBattlePassPopup>();
    classes.Add<AirdropBattlePassProgress>();
    classes.Add<AirdropBattlePassScroller>();
    classes.Add<AirdropBattlePassScrollerReward>();
    classes.Add<AirdropBattlePassWindow>();
    classes.Add<AirdropCellViewQuest>();
    classes.Add<AirdropCellViewRanking>();
    classes.Add<AirdropCellViewReward>();
    classes.Add<AirdropItemReward>();
    classes.Add<AirdropPanelAirdrop>();
    classes.Add<AirdropPanelQuest>();
    classes.Add<AirdropPanelRanking>();
    classes.Add<AirdropPanelReward>();
    classes.Add<AirdropPopup>();
    classes.Add<AirdropQuest>();
    classes.Add<AirdropQuestProgress>();
    classes.Add<AirdropRanking>();
    classes.Add<AirdropReward>();
    classes.Add<AirdropScrollerQuest>();
    classes.Add<AirdropScrollerRanking>();
    classes.Add<AirdropScrollerReward>();
    classes.Add<AirdropUserData>();
    classes.Add<AirdropWindow>();
    classes.Add<ItemNotificationAirdropQuest>();
    // Added in its own right although it is also the base of the next one.
    classes.Add<ItemNotificationAirdropQuestAll>();
    classes.Add<ItemNotificationAirdropQuestGroup>();
}

} // namespace game
