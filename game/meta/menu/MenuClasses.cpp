/*
 * Registers the main menu's components with the engine's class list and connects the menu to
 * services that other code calls. `AddMenuClasses` is the entry point: it sets the header bar's
 * mail counter, passes the same class list on to three further registrations, adds the classes
 * named here, and then fills in the routes and the tutorial controls. No screen is opened along
 * the way, as the routes are given the `Open` functions themselves and not their results.
 */
#include "engine/assets/Classes.h"
#include "game/backend/core/APIManager.h"
#include "game/meta/menu/chapters/ChapterSelectionWindow.h"
#include "game/meta/menu/chapters/StartingFloorSelectionWindow.h"
#include "game/meta/menu/hub/ArenaButton.h"
#include "game/meta/menu/hub/ButtonGuildSeason.h"
#include "game/meta/menu/hub/ChapterCard.h"
#include "game/meta/menu/hub/DevObjects.h"
#include "game/meta/menu/hub/FeatureLock.h"
#include "game/meta/menu/hub/HeroCard.h"
#include "game/meta/menu/hub/MainMenuUiManager.h"
#include "game/meta/menu/hub/MainMenuWindow.h"
#include "game/meta/menu/hub/MenuRest.h"
#include "game/meta/menu/hub/MenuRoutes.h"
#include "game/meta/menu/hub/MenuTutorials.h"
#include "game/meta/menu/hub/TileColumn.h"
#include "game/meta/menu/hub/UIFeatureUnlockHandler.h"
#include "game/meta/menu/hub/WorldBossButton.h"
#include "game/meta/menu/mail/MailBoxPopup.h"
#include "game/meta/menu/quests/DailyLoginPopup.h"
#include "game/meta/menu/quests/QuestWindow.h"
#include "game/meta/menu/rating/AppRatingWindow.h"
#include "game/meta/menu/rating/MainMenuReviewHandler.h"
#include "game/meta/menu/referral/ItemUIReferralMilestone.h"
#include "game/meta/menu/referral/ReferralProgramPopup.h"
#include "game/session/APIData.h"
#include "game/session/MailBoxViewModel.h"
#include "game/widgets/header/HeaderBarServices.h"

namespace game {

// Fetches first and reads the count afterwards, so that the number takes in the mails that have
// just arrived.
static engine::Task<int> CountNewMails() {
    // The view model is looked up once, so the count is read from the same object that did the
    // fetching, even if `APIManager::Data()` should hold another one after the wait.
    auto mails = APIManager::Data().MailBoxViewModel;
    co_await mails->FetchNewMails();
    co_return mails->NewMails;
}

// Declared by hand, without a header. The parameters must match the definitions, since a different
// list would name another overload and fail at link time.
void AddAdventureClasses(engine::Classes& classes);
void AddProfileScreenClasses(engine::Classes& classes);
void AddWorldBossClasses(engine::Classes& classes);

void AddMenuClasses(engine::Classes& classes) {
    // Assigns the function without calling it, so no mail is fetched while classes are being
    // registered.
    headerBarServices->fetchNewMails = CountNewMails;

    // These calls can do more than add classes: `AddAdventureClasses` also sets its own window
    // route and tutorial buttons.
    AddAdventureClasses(classes);
    AddProfileScreenClasses(classes);
    AddWorldBossClasses(classes);
    classes.Add<AppRatingWindow>();
    classes.Add<MainMenuReviewCancel>();
    classes.Add<MainMenuReviewHandler>();
    classes.Add<ReviewController>();
    classes.Add<DevObject>();
    classes.Add<EnvDetector>();
    classes.Add<GuildBossTest>();
    classes.Add<LoadScriptTestController>();
    classes.Add<UIFeatureUnlockHandler>();
    classes.Add<UnlockableButtonObject>();
    classes.Add<UnlockableFunctionObject>();
    classes.Add<UnlockablePart>();
    classes.Add<ArenaButton>();
    classes.Add<ButtonGuildSeason>();
    classes.Add<ChapterCard>();
    classes.Add<FeatureLock>();
    classes.Add<HeroCard>();
    classes.Add<MenuRest>();
    classes.Add<MainMenuUiManager>();
    classes.Add<MainMenuWindow>();
    classes.Add<TileColumn>();
    classes.Add<WorldBossButton>();
    classes.Add<AchievementHolder>();
    classes.Add<AchievementItem>();
    classes.Add<AchievementScroller>();
    classes.Add<DailyItem>();
    classes.Add<DailyLoginPopup>();
    classes.Add<DailyQuestHolder>();
    classes.Add<DailyRewardItem>();
    classes.Add<DailyRewardList>();
    classes.Add<DailyRewardPanel>();
    classes.Add<QuestRecordItem>();
    classes.Add<QuestScrollView>();
    classes.Add<QuestWindow>();
    classes.Add<QuestWindowTab>();
    classes.Add<ItemUIReferralMilestone>();
    classes.Add<ItemUIReferralMilestoneReward>();
    classes.Add<ItemUIReferralQuest>();
    classes.Add<ReferralCellViewQuest>();
    classes.Add<ReferralScrollerQuest>();
    classes.Add<ItemUIReferralUser>();
    classes.Add<ReferralCellViewMyCode>();
    classes.Add<ReferralScrollerMyCode>();
    classes.Add<ReferralPanelInvite>();
    classes.Add<ReferralPanelMyCode>();
    classes.Add<ReferralProgramPopup>();
    classes.Add<MailBoxPopup>();
    classes.Add<MailBrowserScrollView>();
    classes.Add<MailContentPart>();
    classes.Add<MailDrawerItem>();
    classes.Add<MailDrawerPart>();
    classes.Add<MailScrollView>();
    classes.Add<ButtonDifficult>();
    classes.Add<ChapterRewardHolder>();
    classes.Add<ChapterSelectionItem>();
    classes.Add<ChapterSelectionWindow>();
    classes.Add<StartingFloorSelectionWindow>();
    // Chapter selection goes in as a window and the next three as popups, each under the
    // `UINameType` it is asked for by. `QuestWindow` is a popup here in spite of its name.
    menuRoutes->AddWindow(UINameType::ChapterSelectionWindow, ChapterSelectionWindow::Open);
    menuRoutes->AddPopup(UINameType::DailyLoginPopup, DailyLoginPopup::Open);
    menuRoutes->AddPopup(UINameType::QuestWindow, QuestWindow::Open);
    menuRoutes->AddPopup(UINameType::MailBoxPopup, MailBoxPopup::Open);
    MenuTutorials::AddControls();
}

} // namespace game
