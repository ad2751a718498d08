/*
 * Fetches the day's quests, their time left and the login gifts, then shows them in a window with
 * tabs. `Open` finishes the fetches before it asks for the window; the quest rows are then built
 * from the session's view model, while the gifts arrive in the properties. A click on a row either
 * leads to the quest's screen or claims its reward, depending on the status the row was given. A
 * refresh repeats requests and refills the tabs, and the countdown closes the window when it ends.
 */
#include "game/meta/menu/quests/QuestWindow.h"

#include "engine/core/Random.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/content/ContentManager.h"
#include "game/core/time/TimeUtil.h"
#include "game/meta/menu/hub/MenuRoutes.h"
#include "game/meta/menu/quests/QuestHelper.h"
#include "game/session/APIData.h"
#include "game/session/DailyRewardViewModel.h"
#include "game/session/QuestViewModel.h"
#include "game/ui/SpecialExtensionUI.h"

#include <algorithm>

using namespace engine;

namespace game {
namespace {

constexpr std::size_t fewestListedDays = 8; // fewer are the beginner's, which have their own calendar
constexpr std::string_view wheelQuest = "Q06_001", energyQuest = "Q01_002";

/// The login has fetched the definitions of its own day only, and achievements not at all.
Task<> FetchMissingQuests(std::shared_ptr<QuestViewModel> quests) {
    auto isDefined = [&](const DailyQuestUserDataModel& quest) {
        return quests->DicDailyQuestDatas.contains(quest.id);
    };
    // Needs the progress list already fetched, since it looks for entries without a definition;
    // one such entry is enough to fetch them.
    if (!std::ranges::all_of(quests->DailyQuestUserDatas, isDefined)) co_await quests->GetDailyQuestData();
    auto hasState = [&](const AchivementData* row) { return quests->DicAchievementData.contains(row->Id); };
    // A single content row without a state brings the request about.
    if (!std::ranges::all_of(ContentManager::Instance()->Storage.AchivementDatas.Rows(), hasState)) {
        co_await quests->GetAchievement();
    }
}

QuestRecordData RowOf(const DailyQuestDataModel& quest, const DailyQuestUserDataModel& progress) {
    const auto [reward, count] = quest.GetReward();
    // `claimed` outranks progress. With a quantity of 3 and nothing claimed, 2 done gives Opened,
    // and 3 or more gives Complete.
    const QuestStatus unclaimed = progress.processed >= quest.quantity ? QuestStatus::Complete : QuestStatus::Opened;
    return {.Status = progress.claimed ? QuestStatus::RewardClaimed : unclaimed,
            .Name = quest.description_eng,
            .RewardItem = reward,
            .RewardItemCount = count,
            .HardPoint = quest.quantity,
            .Process = progress.processed,
            .IsClaim = progress.claimed,
            .QuestID = progress.id};
}

Task<> CollectDailyQuest(QuestRecordData quest) {
    const Prizes prizes{quest.GetPrize()};
    {
        // The inner scope destroys `loading` before the popup opens. If the claim throws, neither
        // the reload nor the popup follows.
        ApiLoading loading;
        co_await APIManager::Data().QuestViewModel->ClaimDailyQuest(quest.QuestID);
        co_await ReloadAfterClaim(prizes);
    }
    PresentPrizes(prizes);
}

} // namespace

// Today's quests

void DailyQuestHolder::SetData(std::vector<QuestRecordData> quests) {
    tab->SetHaveNotification(std::ranges::count(quests, QuestStatus::Complete, &QuestRecordData::Status) > 0);
    quests.empty() ? state->ShowEmpty("There are no quests today") : state->Hide();
    questScrollView->UpdateContents(std::move(quests));
}

void DailyQuestHolder::MarkAsClaimed(const std::string& questId) {
    // Works on a copy and hands it back through `SetData`, so that the tab's dot is decided anew:
    // it goes out with the last quest to claim.
    std::vector<QuestRecordData> quests = questScrollView->Items();
    for (QuestRecordData& quest : quests) {
        if (quest.QuestID == questId) quest.Status = QuestStatus::RewardClaimed;
    }
    SetData(std::move(quests));
}

void DailyQuestHolder::SetTimeLeft(std::int64_t seconds) {
    txtTimeLeft->text = fmt::format("Time left <color=#44A816>{}</color>", Countdown::Clock(seconds));
}

// The window

Task<> QuestWindow::Open(MenuRequest request) {
    auto properties = std::make_shared<QuestWindowProperties>();
    {
        ApiLoading loading;
        const auto session = APIManager::Instance().data;
        co_await session->QuestViewModel->GetDailyQuestUserData();
        co_await FetchMissingQuests(session->QuestViewModel);
        co_await session->QuestViewModel->GetDailyQuestUserTimeleft();
        // Without rewards the list of days stays empty, and `OnPropertiesSet` then opens the
        // quests and hides the gifts.
        if (const auto rewards = co_await session->DailyRewardViewModel->GetDailyRewardData()) {
            properties->dailyLoginData = GetDailyLoginData(*rewards);
            properties->currentDayInWeek = ToCivil(TimeUtil::ToDateTime(rewards->now)).weekday;
        }
    }
    properties->getQuestItemDatas = GetQuestItemData;
    request.Open(properties);
}

std::vector<QuestRecordData> QuestWindow::GetQuestItemData() {
    constexpr std::pair<const char*, int> samples[]{{"Death 3 times", 3},
                                                    {"Shoot 5 hits", 5},
                                                    {"Win a campaign", 1},
                                                    {"Buy an item in shop", 1},
                                                    {"Level up a hero", 1}};
    constexpr int rewards[]{401002, 402001, 401001};
    std::vector<QuestRecordData> quests;
    for (const auto& [name, target] : samples) {
        quests.push_back({.Name = name,
                          .RewardItem = rewards[Random::Range(0, 3)],
                          .RewardItemCount = Random::Range(0, 100),
                          .HardPoint = target,
                          .Process = target > 1 ? Random::Range(0, target - 1) : 0});
    }
    return quests;
}

void QuestWindow::AddListeners() {
    btnClose->onClick.Add(this, &QuestWindow::UI_Close);
    achievementHolder->OnCloseMainWindow.Add(this, &QuestWindow::UI_Close);
    dailyQuestHolder->questScrollView->GetContext().OnCellClicked.Add(
        this, [this](int index) { Start(OnQuestOpen(dailyQuestHolder->questScrollView->Items().at(index))); });
    for (const QuestTabInfo& info : tabs) {
        // The tab is captured by value, as `info` is gone once the loop ends.
        info.tabButton->button->onClick.Add(this, [this, tab = info.tab] { OpenTab(tab); });
    }
}

void QuestWindow::OnPropertiesSet() {
    achievementHolder->Init();
    InitDailyQuest();
    // Seven days or fewer open the quests' tab, eight or more the gifts. `HideTab` removes only
    // the button; the gifts' content, if the tab has any, is switched off by `OpenTab`.
    if (Properties().dailyLoginData.size() < fewestListedDays) {
        OpenTab(Tab::DailyQuest);
        HideTab(Tab::LoginGift);
    } else {
        OpenTab(Tab::LoginGift);
        dailyRewardPanel->Init(Properties().dailyLoginData);
    }
    StartCountdown();
}

void QuestWindow::InitDailyQuest() {
    const QuestViewModel& known = *APIManager::Data().QuestViewModel;
    std::vector<QuestRecordData> quests;
    for (const DailyQuestUserDataModel& progress : known.DailyQuestUserDatas) {
        const auto quest = known.DicDailyQuestDatas.find(progress.id);
        // Progress without a known definition gets no row, since the target, name and reward come
        // from the definition.
        if (quest != known.DicDailyQuestDatas.end()) quests.push_back(RowOf(quest->second, progress));
    }
    dailyQuestHolder->SetData(std::move(quests));
}

Task<> QuestWindow::FetchAnew() {
    const auto session = APIManager::Instance().data;
    co_await session->QuestViewModel->GetDailyQuestUserData();
    co_await session->QuestViewModel->GetAchievement();
    co_await session->DailyRewardViewModel->GetDailyRewardData();
    // The tabs are refilled after all three requests, so an exception from one leaves them as they
    // were. Which tab is open or hidden isn't decided again.
    InitDailyQuest();
    achievementHolder->Init();
    dailyRewardPanel->Init(KnownLoginDays());
}

void QuestWindow::StartCountdown() {
    // Stops the countdown of an earlier showing and clears its text, which would otherwise stay
    // when no new time is known.
    untilNewQuests.Stop();
    dailyQuestHolder->txtTimeLeft->text = "";
    const std::int64_t seconds = APIManager::Data().QuestViewModel->DailyQuestTimeleft;
    if (seconds <= 0) return; // the server named no time; the window would close as it opens
    untilNewQuests.Start(
        Countdown::In(seconds), [this](std::int64_t left) { dailyQuestHolder->SetTimeLeft(left); },
        [this] { UI_Close(); });
}

void QuestWindow::OpenTab(Tab tab) {
    for (const QuestTabInfo& info : tabs) {
        info.tabButton->SetState(info.tab == tab ? QuestWindowTab::State::Selected : QuestWindowTab::State::Normal);
        if (info.tabContent) info.tabContent->SetActive(info.tab == tab);
    }
}

void QuestWindow::HideTab(Tab tab) {
    for (const QuestTabInfo& info : tabs) {
        if (info.tab == tab) info.tabButton->Hide();
    }
}

// `quest` is a copy because the task may outlive the list's rows, which a refresh can replace
// while the claim is under way.
Task<> QuestWindow::OnQuestOpen(QuestRecordData quest) {
    if (quest.Status == QuestStatus::Opened) co_return GoToQuest(quest.QuestID);
    if (quest.Status != QuestStatus::Complete) co_return;
    if (co_await Shown(CollectDailyQuest(quest))) dailyQuestHolder->MarkAsClaimed(quest.QuestID);
}

void QuestWindow::GoToQuest(const std::string& questId) {
    auto& definitions = APIManager::Data().QuestViewModel->DicDailyQuestDatas;
    const auto quest = definitions.find(questId);
    // An unknown id leaves the window open; otherwise it closes after the screen has been called
    // up.
    if (quest == definitions.end()) return;
    // This writes to the session's own definition, so the quest keeps the type Energy after the
    // window has closed.
    if (questId == energyQuest) quest->second.type = DailyQuestType::Energy;
    if (questId == wheelQuest) {
        QuestHelper::GoToSpin();
    } else {
        QuestHelper::Go(QuestHelper::DicDailyGoto, quest->second.type);
    }
    UI_Close();
}

} // namespace game
