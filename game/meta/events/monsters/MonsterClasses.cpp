/*
 * Adds the component classes of the monster-defeat screens to the given registry and connects the
 * menu to the event's window. The concrete cards are listed one by one, while their base
 * MonsterDefeatCardOverlay and the plain struct EleMonsterDefeatCard are not.
 */
#include "engine/assets/Classes.h"
#include "game/meta/events/monsters/EventOverviewPanelMonsterDefeat.h"
#include "game/meta/events/monsters/MonsterDefeatLeaderboardPopup.h"
#include "game/meta/events/monsters/MonsterDefeatWindow.h"
#include "game/meta/events/monsters/MonsterLeaderboardPopup.h"

namespace game {

void AddMonsterEventClasses(engine::Classes& classes) {
    classes.Add<EventOverviewPanelMonsterDefeat>();
    classes.Add<ItemUIMonsterDefeat>();
    classes.Add<MonsterDefeatCardInfo>();
    classes.Add<MonsterDefeatCardOverlayEnded>();
    classes.Add<MonsterDefeatCardOverlayGuide>();
    classes.Add<MonsterDefeatCardOverlayJoin>();
    classes.Add<MonsterDefeatCardOverlayNotStart>();
    classes.Add<MonsterDefeatCardOverlayOverlayJoined>();
    classes.Add<MonsterDefeatCardTime>();
    classes.Add<MonsterDefeatCellView>();
    classes.Add<MonsterDefeatScroller>();
    classes.Add<MonsterPortrait>();

    classes.Add<ItemUIMonsterDefeatLeaderboard>();
    classes.Add<MonsterDefeatLeaderboardCellView>();
    classes.Add<MonsterDefeatLeaderboardPopup>();
    classes.Add<MonsterDefeatLeaderboardScroller>();

    classes.Add<ItemUIMonsterDefeatOld>();
    classes.Add<MonsterDefeatWindow>();
    classes.Add<MonsterLeaderboardPart>();
    classes.Add<MonsterLeaderboardPopup>();
    classes.Add<MonsterResultPart>();

    // The route takes the function itself, not the result of a call, so no window opens during
    // registration.
    menuRoutes->AddWindow(UINameType::MonsterDefeatWindow, MonsterDefeatWindow::OpenMonsterDefeat);
}

} // namespace game
