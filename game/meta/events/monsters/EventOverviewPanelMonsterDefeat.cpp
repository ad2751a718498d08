/*
 * Keeps the tab in step with the session's list of hunts: a change of the list's value calls
 * ReloadData, which fills the header from the first event and the scroller from the whole list.
 * When the first event starts or ends, its countdown requests a new fetch, whose result comes back
 * through the same binding. Taps on join cards arrive by a shared event and start JoinHunt.
 */
#include "game/meta/events/monsters/EventOverviewPanelMonsterDefeat.h"

#include "engine/data/TextFormat.h"
#include "game/backend/core/APIManager.h"
#include "game/session/APIData.h"
#include "game/session/MonsterDefeatViewModel.h"
#include "game/session/SpecialExtensionGame.h"
#include "game/ui/lookups/Localization.h"
#include "game/ui/lookups/TextId.h"
#include "game/ui/panels/ToastNew.h"

using namespace engine;

namespace game {

void EventOverviewPanelMonsterDefeat::OnCreated() {
    btnGuide->onClick.Add(this, [] { ToastNew::ShowToastComingSoon(); });
    MonsterDefeatCardOverlayJoin::OnJoinEvent().Add(this, &EventOverviewPanelMonsterDefeat::OnJoinEvent);
}

Task<> EventOverviewPanelMonsterDefeat::OnFetchData() {
    APIManager::Data().VmMonsterDefeat->VmListMonsterDefeat->Bind(this, "Value", [this] { ReloadData(); });
    co_return;
}

void EventOverviewPanelMonsterDefeat::ReloadData() {
    const std::vector<Hunt>& events = APIManager::Data().VmMonsterDefeat->VmListMonsterDefeat->Value();
    if (events.empty()) {
        // The empty state appears just when there are no rows yet. Otherwise the header and its
        // countdown stay as well.
        if (scroller->GetData().empty()) ShowNoHunts();
        return;
    }
    state->Hide();
    // Comes before the new countdown is set, so that it can't withdraw a request which that
    // countdown makes.
    refresher.Withdraw();
    const ModelApiMonsterDefeat& first = *events.front();
    SpecialExtensionGame::SetStatusLabel(*txtStatusEvent, first.IsEnded(), first.IsStarted());
    CountDownHunt(countdown, *itemTimer, first, [this] { refresher.Request(); });
    scroller->SetData(events);
}

void EventOverviewPanelMonsterDefeat::ShowNoHunts() {
    txtStatusEvent->text.clear();
    itemTimer->GetObject().SetActive(false);
    state->ShowEmpty("No monsters are hunted right now");
}

void EventOverviewPanelMonsterDefeat::OnJoinEvent(Hunt event) {
    // The join event is shared by the join cards, so a hidden panel hears it too and must not send
    // a second request.
    if (!IsActive()) return;
    const std::string toast = Localization::Get(TextId::Event_MonsterDefeatJoinEventSuccess);
    Start(JoinHunt(event->EventID, FormatText(toast, event->ShortDescription)));
}

} // namespace game
