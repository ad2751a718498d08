#pragma once
#include "engine/screens/ScreenController.h"
#include "game/backend/core/Refresher.h"
#include "game/meta/menu/quests/AchievementHolder.h"
#include "game/meta/menu/quests/DailyRewardPanel.h"
#include "game/meta/menu/quests/QuestRecordItem.h"
#include "game/ui/widgets/Countdown.h"

namespace game {

struct MenuRequest;

/// The quest window's tab of today's quests.
class DailyQuestHolder final : public engine::Component {
public:
    engine::Ref<QuestScrollView> questScrollView;
    engine::Ref<ListState> state;
    engine::Ref<engine::Text> txtTimeLeft;
    engine::Ref<QuestWindowTab> tab;
    REFLECT(DailyQuestHolder, questScrollView, state, txtTimeLeft, tab)

    void SetData(std::vector<QuestRecordData> quests);
    void MarkAsClaimed(const std::string& questId);
    void SetTimeLeft(std::int64_t seconds);
};

struct QuestWindowProperties : engine::WindowProperties {
    LoginDays dailyLoginData;
    // The window reads neither of these.
    int currentDayInWeek = 0; // 0 is Sunday
    std::function<std::vector<QuestRecordData>()> getQuestItemDatas;
};

/// Login gifts, today's quests and achievements, each on a tab. It closes when the day's quests run out.
class QuestWindow final : public engine::WindowController<QuestWindowProperties> {
public:
    enum class Tab { LoginGift, DailyQuest, Achievement };
    struct QuestTabInfo {
        Tab tab{};
        engine::Ref<QuestWindowTab> tabButton;
        engine::Ref<engine::SceneObject> tabContent; // may be absent
        REFLECT(QuestTabInfo, tab, tabButton, tabContent)
    };

    std::vector<QuestTabInfo> tabs;
    engine::Ref<DailyRewardPanel> dailyRewardPanel;
    engine::Ref<DailyQuestHolder> dailyQuestHolder;
    engine::Ref<AchievementHolder> achievementHolder;
    engine::Ref<engine::Button> btnClose;
    REFLECT_DERIVED(QuestWindow, WindowScreen, tabs, dailyRewardPanel, dailyQuestHolder, achievementHolder, btnClose)

    static engine::Task<> Open(MenuRequest request);
    /// Five sample quests, with other rewards and progress on each call.
    static std::vector<QuestRecordData> GetQuestItemData();

    void OpenTab(Tab tab);
    /// For as long as this window exists.
    void HideTab(Tab tab);

    void AddListeners() override;
    void OnPropertiesSet() override;
    void WhileHiding() override { untilNewQuests.Stop(); }

private:
    void InitDailyQuest();
    void StartCountdown();
    engine::Task<> FetchAnew();
    engine::Task<> OnQuestOpen(QuestRecordData quest);
    void GoToQuest(const std::string& questId);

    Countdown untilNewQuests{*this};
    Refresher refresher{*this, [this] { return FetchAnew(); }, Refresher::OnFailure::Log};
};

REFLECT_NAMED_ENUM(QuestWindow::Tab, LoginGift, DailyQuest, Achievement)

} // namespace game
