#pragma once
#include "game/core/TypeEventGameName.h"
#include "game/meta/events/core/EventViews.h"
#include "game/meta/events/windows/LeaderboardExtraData.h"
#include "game/ui/widgets/Countdown.h"
#include "game/ui/windows/BaseMainMenuWindow.h"
#include "game/ui/windows/BaseMenuWindowProperties.h"

namespace game {

/// Base of the panels that show a race or a survival. Their window hands them the event before it opens them.
class BaseEventPanel : public APanel {
public:
    engine::Ref<engine::Button> btnClose;
    REFLECT_DERIVED(BaseEventPanel, APanel, btnClose)

    engine::Event<> OnClose;

    void OpenWithParam(std::shared_ptr<BaseEventModel> shown, TypeEventGameName kind);
    void OnCreated() override;

protected:
    virtual void OnInit() = 0;
    bool IsSurvival() const { return type == TypeEventGameName::SURVIVAL; }
    /// Closes the window in the event's last second.
    void CountDownIn(engine::Text& label);

    std::shared_ptr<BaseEventModel> event;
    TypeEventGameName type{};

private:
    Countdown untilEnd{*this};
};

/// Introduces the event with its heroes and the reward of its first place.
class BaseEventMainPanel final : public BaseEventPanel {
public:
    engine::Ref<engine::Button> btnLetGo, btnRequirementNotMeet;
    engine::Ref<engine::Text> txtTimeleft;
    engine::Ref<RewardCell> reward;
    engine::Ref<engine::SceneObject> containerReward;
    engine::Ref<EventCondition> eventCondition;
    REFLECT_DERIVED(BaseEventMainPanel, BaseEventPanel, btnLetGo, btnRequirementNotMeet, txtTimeleft, reward,
                    containerReward, eventCondition)

    void OnCreated() override;

private:
    void OnInit() override;

    RankRewardCells rewardCells;
};

class BaseEventLeaderboardPanel final : public BaseEventPanel {
public:
    engine::Ref<engine::Button> btnInfo, btnPlay; // optional
    engine::Ref<engine::Text> txtProgress, txtCost, txtTimeLeft;
    engine::Ref<engine::Image> imgCost;
    LeaderboardExtraData leaderboardExtraData;
    REFLECT_DERIVED(BaseEventLeaderboardPanel, BaseEventPanel, btnInfo, btnPlay, txtProgress, txtCost, txtTimeLeft,
                    imgCost, leaderboardExtraData)

    engine::Event<> OnInfo;

    void OnCreated() override;

private:
    void OnInit() override;
};

/// The final ranks of an ended event, and the claim of the player's reward.
class BaseEventResultPanel final : public BaseEventPanel {
public:
    engine::Ref<engine::Button> btnClaim;
    LeaderboardExtraData leaderboardExtraData;
    REFLECT_DERIVED(BaseEventResultPanel, BaseEventPanel, btnClaim, leaderboardExtraData)

    void OnCreated() override;

private:
    void OnInit() override;
    engine::Task<> ClaimListener();

    std::shared_ptr<DataEventLeaderboard> dataEventLeaderboard; // the player's row, if there is one
    bool isClaimClick = false;
};

/// The rules, which stand in the layout.
class BaseEventInfoPanel final : public APanel {
public:
    engine::Ref<engine::Button> btnClose;
    REFLECT_DERIVED(BaseEventInfoPanel, APanel, btnClose)

    void OnCreated() override;
};

/// The header bar shows nothing meanwhile.
struct BaseEventWindowProperties : BaseMenuWindowProperties {};

/// Base of the windows of the race and the survival. It fetches the event's board, then shows the result after the end,
/// the introduction the first time since the game started, and the board otherwise. It closes without an event.
class BaseEventWindow : public BaseMainMenuWindow<BaseEventWindowProperties> {
public:
    engine::Ref<BaseEventMainPanel> panelMain;
    engine::Ref<BaseEventLeaderboardPanel> panelLeaderboar;
    engine::Ref<BaseEventResultPanel> panelResult;
    engine::Ref<BaseEventInfoPanel> panelInfo;
    REFLECT_DERIVED(BaseEventWindow, WindowScreen, panelMain, panelLeaderboar, panelResult, panelInfo)

    void AddListeners() override;
    void OnSetProperties(BaseEventWindowProperties&) override;
    void OnBackKey() override;

protected:
    explicit BaseEventWindow(TypeEventGameName type) : type(type) {}

private:
    engine::Task<> LetgoClicked(engine::CancelToken cancel);
    void Init(const std::shared_ptr<BaseEventModel>& event);
    void CloseClicked();

    const TypeEventGameName type;
    engine::CancelSource openings; // the last one counts
};

class RacingEventPopup final : public BaseEventWindow {
public:
    RacingEventPopup() : BaseEventWindow(TypeEventGameName::ZUMBO_RACING) {}
    REFLECT_DERIVED(RacingEventPopup, BaseEventWindow)
};

class SurvivalWindow final : public BaseEventWindow {
public:
    SurvivalWindow() : BaseEventWindow(TypeEventGameName::SURVIVAL) {}
    REFLECT_DERIVED(SurvivalWindow, BaseEventWindow)
};

} // namespace game
