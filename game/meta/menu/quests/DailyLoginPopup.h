#pragma once
#include "engine/screens/ScreenController.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/backend/core/Refresher.h"
#include "game/meta/menu/quests/LoginGifts.h"
#include "game/meta/shop/rewards/RewardCell.h"
#include "game/ui/widgets/Countdown.h"
#include "game/widgets/kit/ListState.h"

namespace game {

struct MenuRequest;

/// What one cell of the calendar shows.
struct DailyRewardItemInfo {
    int day = 0;
    Prize prize;
    bool claimed = false, canClaim = false;
};

/// One day of the calendar.
class DailyItem final : public engine::Component {
public:
    engine::Ref<engine::Text> textDaily;
    engine::Ref<engine::Button> button;
    engine::Ref<RewardCell> rewardItem;
    engine::Ref<engine::SceneObject> highlightObject, claimHint;
    std::string textDailyFormat = "Day {0}";
    engine::Ref<engine::SceneObject> clockHolder; // these two may be absent
    engine::Ref<engine::Text> textClock;
    REFLECT(DailyItem, textDaily, button, rewardItem, highlightObject, claimHint, textDailyFormat, clockHolder,
            textClock)

    std::function<void()> onClick;

    void SetData(const DailyRewardItemInfo& info, int currentDayInWeek, bool showNextTime);
    void ShowClock(std::int64_t seconds);

    void OnCreated() override;
};

struct DailyLoginPopupProperties : engine::WindowProperties {
    LoginDays dailyLoginData;
};

/// The calendar of a new player's first days. It goes on to the next one when the server's day turns.
class DailyLoginPopup final : public engine::WindowController<DailyLoginPopupProperties> {
public:
    std::vector<engine::Ref<DailyItem>> dailyItems; // days beyond them are left out
    engine::Ref<ListState> state;
    engine::Ref<engine::Button> btnClose;
    REFLECT_DERIVED(DailyLoginPopup, WindowScreen, dailyItems, state, btnClose)

    static engine::Task<> Open(MenuRequest request);
    /// The last day that is either claimed or claimable; 0 when there is none.
    static int GetCurrentDayInWeek(const LoginDays& days);
    /// A cell has room for one prize: the hero, else the first item, else the first piece of equipment.
    static DailyRewardItemInfo GetDailyItemInfo(const DayRewardData& day);

    engine::Task<> RefreshView();
    /// The same behind the loading screen, for a control of the layout.
    engine::Task<> AutoRefreshView();

    void AddListeners() override;
    void OnPropertiesSet() override;

private:
    void ShowKnownDays();
    void UpdateItems();
    const DayRewardData* GetDayRewardData(int day) const;
    engine::Task<> OnDailyItemClicked(int day);

    int currentDayInWeek = 0;
    Countdown untilNextDay{*this};
    Refresher refresher{*this, [this] { return RefreshView(); }, Refresher::OnFailure::Log};
};

} // namespace game
