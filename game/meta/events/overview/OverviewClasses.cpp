/*
 * Registers the event manager, the overview popup with its panels and calendar rows, the
 * leaderboard parts of the play panels and the event windows in the class registry that the caller
 * passes in.
 */
#include "engine/assets/Classes.h"
#include "game/meta/events/EventGameManager.h"
#include "game/meta/events/overview/EventCalendar.h"
#include "game/meta/events/overview/EventOverviewPopup.h"
#include "game/meta/events/overview/EventPlayGamePanels.h"
#include "game/meta/events/windows/EventWindows.h"

namespace game {

// The template argument is the sole input of each call, so a further class needs its header among
// the includes above as well as an Add line here. Nothing is kept in this file; the result is
// whatever the registry holds afterwards.
void AddEventOverviewClasses(engine::Classes& classes) {
    classes.Add<EventGameManager>();

    classes.Add<EventOverviewPanelBeginner>();
    classes.Add<EventOverviewPanelCalendar>();
    classes.Add<EventOverviewPanelLuckySpin>();
    classes.Add<EventOverviewPanelSurvival>();
    classes.Add<EventOverviewPanelTournament>();
    classes.Add<EventOverviewPanelZumboRace>();
    classes.Add<EventOverviewPopup>();
    classes.Add<ItemUIEventCalendar>();
    classes.Add<ItemUIRowEventCalendar>();

    classes.Add<EventCondition>();
    classes.Add<EventPlayGameLeaderboardCellView>();
    classes.Add<EventPlayGameLeaderboardScroller>();
    classes.Add<EventPlayGamePanelLeaderboard>();
    classes.Add<EventPlayGameResultPart>();
    classes.Add<ItemUIEventPlayGameLeaderboard>();

    classes.Add<BaseEventInfoPanel>();
    classes.Add<BaseEventLeaderboardPanel>();
    classes.Add<BaseEventMainPanel>();
    classes.Add<BaseEventResultPanel>();
    classes.Add<EventLeaderboardPart>();
    classes.Add<ItemUIEventRow>();
    classes.Add<RacingEventPopup>();
    classes.Add<RacingEventRank>();
    classes.Add<SurvivalWindow>();
}

} // namespace game
