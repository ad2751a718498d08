#pragma once
#include "engine/core/Cancel.h"
#include "engine/screens/ScreenController.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/backend/models/DailyModels.h"
#include "game/ui/widgets/Countdown.h"

#include <functional>
#include <string>
#include <vector>

namespace game {

/// One day of the holiday check-in. The server says whether it can be claimed and from when.
class ItemUICheckInLunar final : public engine::Component {
public:
    engine::Ref<engine::Text> txtDay, txtDaySpecial, txtTime;
    engine::Ref<engine::SceneObject> objNotify, objDaySpecial, objBarTime;
    engine::Ref<engine::SceneObject> posReward; // its first child is the pattern of the `RewardCell`s
    engine::Ref<engine::Button> btnClick;
    engine::Ref<engine::Image> imgFrame, imgFrameActive;
    // Boxes of the theme: of an ordinary day, of a special one.
    std::vector<std::string> arrSprNormalFrame = {"row", "rarity.4"}, arrSprActiveFrame = {"row.ready", "chosen"};
    REFLECT(ItemUICheckInLunar, txtDay, txtDaySpecial, txtTime, objNotify, objDaySpecial, objBarTime, posReward,
            btnClick, imgFrame, imgFrameActive, arrSprNormalFrame, arrSprActiveFrame)

    std::function<void(const LunarCheckInRewardData&)> OnCheckIn;

    void LoadData(const LunarCheckInRewardData& day);

    void OnCreated() override { btnClick->onClick.Add(this, &ItemUICheckInLunar::OnClickCheckIn); }
    void OnDisabled() override { Clear(); }

private:
    void ShowRewards();
    void CheckClaimed();
    engine::Task<> CheckClaimTime(engine::CancelToken cancel);
    void Clear();
    void OnClickCheckIn();

    LunarCheckInRewardData _data;
    bool isReachClaimTime = false;
    Countdown untilClaim{*this};
    engine::CancelSource checking;
};

/// The calendar of the holiday event, with a reward for each day. It closes when the event ends.
class LunarCheckInPopup final : public engine::WindowController<> {
public:
    engine::Ref<engine::Text> txtTime, txtTitle;
    engine::Ref<engine::SceneObject> scrollContent; // its first child is the pattern of the rows
    engine::Ref<engine::Button> btnClose;
    REFLECT_DERIVED(LunarCheckInPopup, WindowScreen, txtTime, txtTitle, scrollContent, btnClose)

    void AddListeners() override { btnClose->onClick.Add(this, &LunarCheckInPopup::UI_Close); }
    void OnPropertiesSet() override;
    void UI_Close() override;

private:
    void ShowDays();
    engine::Task<> CountToEnd(std::int64_t end, engine::CancelToken cancel);

    Countdown untilEnd{*this};
    engine::CancelSource askingTime;
};

} // namespace game
