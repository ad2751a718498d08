#pragma once
#include "game/backend/core/Refresher.h"
#include "game/meta/events/monsters/MonsterDefeatCards.h"
#include "game/meta/events/overview/EventOverviewBasePanel.h"
#include "game/widgets/kit/ListState.h"

namespace game {

/// The monster-defeat tab of the event overview: the state of the first event, and a row for each.
class EventOverviewPanelMonsterDefeat final : public EventOverviewBasePanel {
public:
    engine::Ref<engine::Text> txtStatusEvent;
    engine::Ref<engine::Button> btnGuide;
    engine::Ref<ItemTimer> itemTimer;
    engine::Ref<MonsterDefeatScroller> scroller;
    engine::Ref<ListState> state;
    REFLECT_DERIVED(EventOverviewPanelMonsterDefeat, EventOverviewBasePanel, txtStatusEvent, btnGuide, itemTimer,
                    scroller, state)

    /// An empty list leaves the rows as they are.
    void ReloadData();

    void OnCreated() override;

private:
    engine::Task<> OnFetchData() override;
    void ShowNoHunts();
    void OnJoinEvent(Hunt event);

    Countdown countdown{*this};
    Refresher refresher{*this, FetchHunts};
};

} // namespace game
