#pragma once
#include "game/meta/events/core/EventViews.h"
#include "game/meta/events/overview/EventOverviewBasePanel.h"
#include "game/meta/events/overview/EventPlayGameBoard.h"
#include "game/ui/widgets/Countdown.h"
#include "game/ui/widgets/ItemTimer.h"

namespace game {

/// What the tab of a race or survival shows once the player has taken part.
class EventPlayGamePanelLeaderboard final : public EventOverviewBasePanel {
public:
    TypeEventGameName typeEvent{};
    engine::Ref<ItemTimer> itemTimer;
    engine::Ref<engine::Text> txtEnergy, txtBtnPlay;
    engine::Ref<engine::Image> imgCurrency;
    engine::Ref<engine::Button> btnPlay;
    engine::Ref<EventPlayGameResultPart> board;
    REFLECT_DERIVED(EventPlayGamePanelLeaderboard, EventOverviewBasePanel, typeEvent, itemTimer, txtEnergy, txtBtnPlay,
                    imgCurrency, btnPlay, board)

    /// The countdown of any `ItemTimer` has ended, its own included. The panel has hidden itself.
    engine::Event<> OnEventEnded;
    engine::Event<> OnPlayGame;

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    engine::Task<> OnFetchData() override;
    void ReloadData();
    void OnEndEvent();
    engine::Task<> OnClickPlay();

    std::shared_ptr<BaseEventModel> _dataEvent;
    Countdown untilEnd{*this};
};

/// The tab of a race or survival: its introduction, or its board for who has played. Empty when the event has gone.
class EventOverviewPanelEventPlayGame : public EventOverviewBasePanel {
public:
    TypeEventGameName typeEvent{};
    engine::Ref<engine::Text> txtStatusEvent;
    engine::Ref<engine::Text> txtNextEvent; // when it begins, once this one has ended
    engine::Ref<engine::Button> btnLetGo, btnRequireNotMet;
    engine::Ref<engine::Button> btnSeeLeaderboard; // optional; each fetch hides it
    engine::Ref<ItemTimer> itemTimer;
    engine::Ref<engine::SceneObject> posContainReward;
    engine::Ref<EventCondition> eventCondition;
    engine::Ref<EventPlayGamePanelLeaderboard> panelLeaderboard;
    engine::Ref<engine::SceneObject> mainContent;
    REFLECT_DERIVED(EventOverviewPanelEventPlayGame, EventOverviewBasePanel, typeEvent, txtStatusEvent, txtNextEvent,
                    btnLetGo, btnRequireNotMet, btnSeeLeaderboard, itemTimer, posContainReward, eventCondition,
                    panelLeaderboard, mainContent)

    /// A run was requested from any of these tabs.
    static engine::Event<>& OnPlayGame();

    void OnCreated() override;

private:
    engine::Task<> OnFetchData() override;
    void LoadContent();
    void CheckTimer();
    void OnEndEvent();
    engine::Task<> Reload();
    engine::Task<> OnClickLetGo();

    std::shared_ptr<BaseEventModel> Data;
    Countdown untilChange{*this};
    std::optional<engine::Task<>> reloading;
};

class EventOverviewPanelZumboRace final : public EventOverviewPanelEventPlayGame {
public:
    EventOverviewPanelZumboRace() { typeEvent = TypeEventGameName::ZUMBO_RACING; }
    REFLECT_DERIVED(EventOverviewPanelZumboRace, EventOverviewPanelEventPlayGame)
};

class EventOverviewPanelSurvival final : public EventOverviewPanelEventPlayGame {
public:
    EventOverviewPanelSurvival() { typeEvent = TypeEventGameName::SURVIVAL; }
    REFLECT_DERIVED(EventOverviewPanelSurvival, EventOverviewPanelEventPlayGame)
};

} // namespace game
