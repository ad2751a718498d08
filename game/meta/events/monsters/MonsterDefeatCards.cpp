/*
 * Fills the row of an event from the top down: the cell view gives its items their events, the
 * item passes the event to its cards, and then shows the one overlay that fits the player's
 * attendance. Rows are recycled, so whatever an earlier event left behind, such as an open guide
 * or a running load, is reset when new data comes. A tap on join leaves through the shared
 * joinTapped event, and the joined card loads the player's rank by itself.
 */
#include "game/meta/events/monsters/MonsterDefeatCards.h"

#include "engine/core/App.h"
#include "engine/data/Letters.h"
#include "engine/screens/Popup.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/AccountModels.h"
#include "game/core/extensions/ExtensionString.h"
#include "game/meta/events/monsters/MonsterDefeatLeaderboardPopup.h"
#include "game/session/SpecialExtensionGame.h"
#include "game/ui/UIId.h"

using namespace engine;

namespace game {
namespace {

const PerApp<Event<Hunt>> joinTapped;

} // namespace

void MonsterDefeatCardInfo::OnCreated() {
    btnGuide->onClick.Add(this, [this] {
        // The action is set by the row along with its data, so a tap before that does nothing.
        if (onClickGuide) onClickGuide();
    });
}

void MonsterDefeatCardInfo::OnSetData() {
    portrait->Show(Data->MonsterID, IndexItem);
    // "Defeat 10 Slimes" becomes "10 Slimes". A text without that word stays as it is.
    txtTaskName->text = ReplaceAll(Data->ShortDescription, "Defeat ", "");
    CheckEventStatus();
    txtShortInfo->text = Data->TypeAttendance() == TypeEventAttendance::JOINED ? "" : Data->ShortDescription;
}

void MonsterDefeatCardTime::OnSetData() {
    SpecialExtensionGame::SetStatusLabel(*txtStatus, Data->IsEnded(), Data->IsStarted());
    // No onChange is passed: the status above is written when the card gets data, not when the
    // time runs out.
    CountDownHunt(countdown, *itemTimer, *Data);
}

Event<Hunt>& MonsterDefeatCardOverlayJoin::OnJoinEvent() {
    return *joinTapped;
}

// The card of a player who has joined

void MonsterDefeatCardOverlayOverlayJoined::OnCreated() {
    btnLeaderboard->onClick.Add(this, &MonsterDefeatCardOverlayOverlayJoined::OnClickLeaderboard);
}

void MonsterDefeatCardOverlayOverlayJoined::OnSetData() {
    // A load for the row's previous event must not write its rank into this one. The user info
    // stays hidden until a new load finds the player.
    rankLoads.Cancel();
    objUserInfo->SetActive(false);
}

void MonsterDefeatCardOverlayOverlayJoined::ShowCard() {
    MonsterDefeatCardOverlay::ShowCard();
    Start(Logged(ReloadData(rankLoads.Restart())));
}

Task<> MonsterDefeatCardOverlayOverlayJoined::ReloadData(CancelToken cancel) {
    const auto own = co_await FetchOwnHuntRow(Data->EventID).Within(cancel);
    objUserInfo->SetActive(own != nullptr);
    if (!own) co_return;
    const auto me = SpecialExtensionGame::MyInfoData();
    itemSlotRank->LoadRank(own->rank);
    txtUserName->text = ExtensionString::Truncate(me->GetName(), longestPlayerName);
    ShowPlayerAvatar(*itemAvatar, me->extra_data ? me->extra_data->avatar_code : "");
    ShowKills(*iconMonster, *txtKillValue, KillsIn(*own));
}

void MonsterDefeatCardOverlayOverlayJoined::OnClickLeaderboard() {
    Popup* popup = Popup::Get(EnumName(UIId::UIPopupName::MonsterDefeatLeaderboardPopup));
    // The popup is looked up by the enumerator's name, so the two names must agree.
    popup->Show();
    popup->GetComponent<MonsterDefeatLeaderboardPopup>()->LoadData(Data);
}

// The row

void ItemUIMonsterDefeat::SetDataWithIndex(const Hunt& event, int index) {
    cardInfo->SetData(event, index);
    cardInfo->SetActionClickGuide([this] { cardOverlayGuide->ShowCard(); });
    cardTime->SetData(event, 0);
    cardOverlayGuide->SetData(event, 0);
    // A recycled row may still have the guide of its former event open.
    cardOverlayGuide->GetObject().SetActive(false);
    const TypeEventAttendance attendance = event->TypeAttendance();
    for (const auto& [type, card] : listCardOverlay) {
        // Data comes before ShowCard, because the joined card's load reads the event's id and its
        // OnSetData would cancel a load already started. If no entry matches the attendance, no
        // overlay shows.
        card->SetData(event, 0);
        type == attendance ? card->ShowCard() : card->GetObject().SetActive(false);
    }
}

void MonsterDefeatCellView::SetData(const std::vector<Hunt>& data, int first) {
    for (int place = 0; place < std::ssize(items); place++) {
        // With 5 events, `first` at 4 and two places, place 0 shows the last event and place 1 is
        // hidden.
        const bool hasEvent = first + place < std::ssize(data);
        items[place]->GetObject().SetActive(hasEvent);
        if (hasEvent) items[place]->SetDataWithIndex(data[first + place], first);
    }
}

} // namespace game
