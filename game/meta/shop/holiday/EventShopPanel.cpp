/*
 * Shows a lobby panel while the first event of a server list is running, and hides it otherwise.
 * Open binds the panel to the list of the current login and fetches it; each change of the list
 * runs Show, which sets the timer and calls OnEventShown. The classes at the end supply the list,
 * the popup behind the button and any extra state.
 */
#include "game/meta/shop/holiday/EventShopPanel.h"

#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/core/UINameType.h"
#include "game/core/time/ServiceTime.h"
#include "game/session/APIData.h"
#include "game/ui/SpecialExtensionUI.h"

#include <algorithm>

namespace game {

template <class Event>
void EventShopPanel<Event>::Open() {
    // The list may belong to an earlier login, so it is released before GetList replaces it.
    if (shownList) shownList->UnBind(this);
    shownList = GetList();
    shownList->Bind(this, List::Property::Value, [this] { Show(); });
    Start(Logged(shownList->Fetch())); // after a failure, what was known before stays
}

template <class Event>
void EventShopPanel<Event>::Close() {
    if (shownList) shownList->UnBind(this);
    shownList = nullptr;
    APanel::Close();
}

template <class Event>
void EventShopPanel<Event>::Show() {
    const std::vector<Event>& events = shownList->Value();
    const std::int64_t now = ServiceTime::CurrentUnixTime();
    // The start counts and the end doesn't: an event from 100 to 200 shows at 100 and is gone at
    // 200.
    const bool isRunning = !events.empty() && events[0].DateTimeStart <= now && now < events[0].DateTimeEnd;
    GetObject().SetActive(isRunning);
    if (!isRunning) return;
    // Calls just the base Close, so the list stays bound and a later change can bring the panel
    // back.
    timer->SetEnd(events[0].DateTimeEnd, [this] { APanel::Close(); });
    OnEventShown(events[0]);
}

// The member templates are defined in this source file, so a panel for a further event type needs
// its own line here to link.
template class EventShopPanel<MysticalShopData>;
template class EventShopPanel<LunarEventData>;
template class EventShopPanel<LunarCheckInData>;

void PanelMysticalShop::OnCreated() {
    // The base connects the button, so this call has to stay.
    EventShopPanel::OnCreated();
    timer->format = "Time Remain\n<color=#A7F330>{0}</color>";
}

std::shared_ptr<PanelMysticalShop::List> PanelMysticalShop::GetList() const {
    return APIManager::Data().VmListMysticalShop;
}

void PanelMysticalShop::OnClick() {
    SpecialExtensionUI::ShowAfPopup(UINameType::MysticalShopPopup);
}

std::shared_ptr<PanelLunarEventShop::List> PanelLunarEventShop::GetList() const {
    return APIManager::Data().VmListLunarEvent;
}

void PanelLunarEventShop::OnClick() {
    const bool isKnown = LunarEventSaveDataHelper::GetSavedData().isAlreadyShow;
    SpecialExtensionUI::ShowAfPopup(isKnown ? UINameType::LunarEventShopPopup : UINameType::LunarEventTriggerPopup);
}

void PanelLunarEventShop::OnEventShown(const LunarEventData& event) {
    // Show runs again whenever the list changes, so an id that is already saved isn't written
    // again.
    if (LunarEventSaveDataHelper::GetSavedData().lunarEventId == event.EventID) return;
    LunarEventSaveDataHelper::SavedData({.lunarEventId = event.EventID});
}

std::shared_ptr<PanelLunarDailyCheckIn::List> PanelLunarDailyCheckIn::GetList() const {
    return APIManager::Data().VmListLunarCheckIn;
}

void PanelLunarDailyCheckIn::OnClick() {
    SpecialExtensionUI::ShowAfPopup(UINameType::LunarCheckInPopup);
}

void PanelLunarDailyCheckIn::OnEventShown(const LunarCheckInData& event) {
    const auto isWaiting = [now = ServiceTime::CurrentUnixTime()](const LunarCheckInRewardData& day) {
        return day.CanClaim && !day.IsClaimed && day.CanClaimAt <= now;
    };
    // One waiting day is enough. A day with CanClaimAt 500 doesn't count at 499, but does at 500
    // if it is still unclaimed.
    dot->SetActive(std::ranges::any_of(event.Rewards, isWaiting));
}

} // namespace game
