/*
 * Lists the achievements, claims their rewards and leads the player to where one can be worked on.
 * Init joins the content rows with the records of QuestViewModel by id, and each cell posts its
 * row index through the shared context back to AchievementHolder. The records are shared pointers,
 * so marking one as claimed reaches the list without rebuilding it; the cells only have to be
 * refreshed.
 */
#include "game/meta/menu/quests/AchievementHolder.h"

#include "engine/core/Loop.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/content/ContentManager.h"
#include "game/meta/menu/quests/QuestHelper.h"
#include "game/meta/menu/quests/QuestRecordItem.h"
#include "game/session/APIData.h"
#include "game/session/QuestViewModel.h"
#include "game/ui/SpecialExtensionUI.h"

#include <algorithm>

using namespace engine;

namespace game {
namespace {

constexpr double closingTime = 0.5; // seconds that the window gets before the next screen opens

Prize PrizeOf(const AchivementData& row) {
    return Prize::Of(row.RewardId, row.RewardAmount);
}

// Takes the achievement by value, so its record stays alive through the awaits even if the list is
// rebuilt meanwhile.
Task<> CollectAchievement(AchievementItemData achievement) {
    const Prizes prizes{PrizeOf(achievement.AchivementData)};
    {
        // The inner braces end the loading screen before the prizes are presented.
        ApiLoading loading;
        const auto quests = APIManager::Data().QuestViewModel;
        co_await quests->ClaimAchievement(achievement.DataModel->QuestID);
        // Stands after the await, so a claim that throws leaves the record unclaimed.
        achievement.DataModel->claimed = true;
        // The lobby may have fetched other records since the list was made.
        const auto known = quests->DicAchievementData.find(achievement.DataModel->QuestID);
        if (known != quests->DicAchievementData.end()) known->second->claimed = true;
        co_await ReloadAfterClaim(prizes);
    }
    PresentPrizes(prizes);
}

} // namespace

void AchievementItem::Initialize() {
    // Index() is read at the press and not captured, because a recycled cell may by then show
    // another row.
    btnClaim->onClick.Add(this, [this] { GetContext().OnClaimClick.Post(Index()); });
    btnGoto->onClick.Add(this, [this] { GetContext().OnGotoClick.Post(Index()); });
}

void AchievementItem::UpdateContent(const AchievementItemData& achievement) {
    const AchievementDataModel& progress = *achievement.DataModel;
    txtName->text = achievement.AchivementData.Description;
    txtProcess->text = fmt::format("{}/{}", progress.processed, progress.Process);
    imgProcessBar->fill = ShareDone(progress.processed, progress.Process);
    PrizeOf(achievement.AchivementData).ShowIn(*item, false);
    // Exactly one of the three controls is active: 3/5 shows Goto, 5/5 shows Claim, and 5/5
    // already claimed shows the mark.
    const bool isDone = progress.processed >= progress.Process;
    btnClaim->GetObject().SetActive(isDone && !progress.claimed);
    btnClaimed->SetActive(isDone && progress.claimed);
    btnGoto->GetObject().SetActive(!isDone);
}

void AchievementHolder::OnCreated() {
    AchievementContext& rows = scrollView->GetContext();
    rows.OnClaimClick.Add(this, [this](int index) { Start(ClaimAchievement(scrollView->Items().at(index))); });
    rows.OnGotoClick.Add(this, [this](int index) {
        Start(GotoAchievement(scrollView->Items().at(index).AchivementData.AchivementType));
    });
}

void AchievementHolder::Init() {
    const auto& states = APIManager::Data().QuestViewModel->DicAchievementData;
    std::vector<AchievementItemData> rows;
    for (const AchivementData* row : ContentManager::Instance()->Storage.AchivementDatas.Rows()) {
        // A content row without a record is left out. The row is copied, while the record is
        // shared with the view model.
        if (const auto known = states.find(row->Id); known != states.end()) rows.push_back({*row, known->second});
    }
    // Tuples compare from left to right and false sorts before true. A claimable row starts with
    // (false, false) and an open one with (true, false), so the claimable one comes first; IdOrder
    // settles the rest.
    std::ranges::stable_sort(rows, {}, [](const AchievementItemData& row) {
        return std::tuple(!row.DataModel->can_claim, row.DataModel->claimed, row.AchivementData.IdOrder);
    });
    // Must be asked before the rows are moved into the list.
    rows.empty() ? state->ShowEmpty("There are no achievements yet") : state->Hide();
    scrollView->UpdateContents(std::move(rows));
    SetNotify();
}

// Looks at all known records, including those that have no content row and so no cell.
void AchievementHolder::SetNotify() {
    auto isWaiting = [](const auto& entry) { return entry.second->can_claim && !entry.second->claimed; };
    tab->SetHaveNotification(std::ranges::any_of(APIManager::Data().QuestViewModel->DicAchievementData, isWaiting));
}

Task<> AchievementHolder::ClaimAchievement(AchievementItemData achievement) {
    if (!co_await Shown(CollectAchievement(std::move(achievement)))) co_return;
    // Refreshes the cells without sorting again, so the claimed row keeps its place under the
    // player's finger.
    scrollView->RefreshCells();
    SetNotify();
}

Task<> AchievementHolder::GotoAchievement(AchivementType type) {
    // The window is told to close first and gets closingTime to do so. The type is a copy, so the
    // rest needs nothing from the list.
    OnCloseMainWindow.Post();
    co_await Delay(closingTime);
    QuestHelper::Go(QuestHelper::DicAchieGoTo, type);
}

} // namespace game
