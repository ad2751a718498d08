#include "game/meta/events/overview/EventOverviewPopup.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/screens/Popup.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/core/events/APIEventManager.h"
#include "game/meta/events/EventGameManager.h"
#include "game/meta/events/overview/EventPlayGamePanels.h"
#include "game/session/APIData.h"
#include "game/session/DayViewModel.h"
#include "game/session/OnlineGiftViewModel.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/lookups/Localization.h"
#include "game/ui/panels/ToastNew.h"

using namespace engine;

namespace game {

void EventOverviewPopup::OnCreated() {
    btnBack->onClick.Add(this, &EventOverviewPopup::OnClickClose);
    if (btnOverlay) btnOverlay->onClick.Add(this, &EventOverviewPopup::OnClickClose);
    SpecialExtensionObserver::RegisterEvent(this, LobbyEventID::GOTO_GAME_MODE, &EventOverviewPopup::OnClickClose);
    // Popups outlive their scene, and a turning wheel must not hold this one over a battle.
    APIEventManager::Dispatcher().RegisterListener(EventID::SceneStartLoading, this, &EventOverviewPopup::Hide);
    onNewDay->Add(this, [this] {
        if (IsActive()) Start(ShowNewDay());
    });
}

void EventOverviewPopup::OnStarted() {
    ShowTabs();
    BaseTabPopup::OnStarted();
}

void EventOverviewPopup::ShowTabs() {
    const EventGameManager& events = EventGameManager::Instance();
    for (const auto& [type, tab] : listTabElement) {
        tab->SetActive(type == TypeEventGameName::CALENDAR || events.IsHaveEvent(type));
    }
}

Task<> EventOverviewPopup::ShowNewDay() {
    co_await EventGameManager::Settled();
    ShowTabs();
    for (const Ref<BaseFetchPanel>& panel : panels) {
        if (panel && panel->IsActive()) Start(Logged(panel->Fetch()));
    }
}

static const PerApp<std::optional<TypeEventGameName>> wantedTab; // of the next opening

void EventOverviewPopup::OpenAt(TypeEventGameName tab) {
    *wantedTab = tab;
    SpecialExtensionUI::ShowPopup(UIId::UIPopupName::EventOverviewPopup);
}

Task<> EventOverviewPopup::ShowWantedTab() {
    co_await EventGameManager::Settled();
    co_await NextFrame(); // the tabs are set up when the popup has started
    ShowTabs();
    const auto tab = std::exchange(*wantedTab, std::nullopt);
    if (tab && EventGameManager::Instance().IsHaveEvent(*tab)) {
        toggleTabs->Toggles().at(static_cast<std::size_t>(*tab))->SetOn(true);
    }
}

void EventOverviewPopup::OnEnabled() {
    if (*wantedTab) Start(ShowWantedTab());
    _isSpinningLuckySpin = false;
    EventOverviewPanelLuckySpin::OnChangeStatusSpin().Add(this, [this](bool spins) { _isSpinningLuckySpin = spins; });
    EventOverviewPanelEventPlayGame::OnPlayGame().Add(this, &EventOverviewPopup::OnClickClose);
}

void EventOverviewPopup::OnDisabled() {
    EventOverviewPanelLuckySpin::OnChangeStatusSpin().RemoveAllOf(this);
    EventOverviewPanelEventPlayGame::OnPlayGame().RemoveAllOf(this);
}

void EventOverviewPopup::OnTabClick(Toggle& toggle) {
    BaseTabPopup::OnTabClick(toggle);
    const std::vector<Toggle*> toggles = toggleTabs->Toggles();
    const auto index = static_cast<int>(std::ranges::find(toggles, &toggle) - toggles.begin());
    const auto type = static_cast<TypeEventGameName>(index);
    if (type > TypeEventGameName::WORLD_BOSS) return Log::Error("Not parse {} to EventType", index);
    const auto background = std::ranges::find(arrBackgroundData, type, &EleEventBackground::type);
    if (background != arrBackgroundData.end()) imgBackground->sprite = background->refData;
}

bool EventOverviewPopup::TakeBack() {
    const Popup* popup = GetComponent<Popup>();
    if (!popup || !popup->IsVisible()) return false;
    OnClickClose();
    return true;
}

void EventOverviewPopup::OnClickClose() {
    if (_isSpinningLuckySpin) return ToastNew::Show(Localization::Get(TextId::Event_LuckySpinCloseNotice));
    Hide();
}

void EventOverviewPopup::Hide() {
    if (Popup* popup = GetComponent<Popup>()) popup->Hide();
}

// The wheel

static const PerApp<Event<bool>> onChangeStatusSpin;

Event<bool>& EventOverviewPanelLuckySpin::OnChangeStatusSpin() {
    return *onChangeStatusSpin;
}

void EventOverviewPanelLuckySpin::OnCreated() {
    wheel->textNormalStatus = Localization::Get(TextId::Event_LuckySpinStatusNormal);
    wheel->textNextSpinFormat = Localization::Get(TextId::Event_LuckySpinStatusNextSpin);
    wheel->textRemainSpinsFormat = Localization::Get(TextId::Event_LuckySpinRemainSpin);
    wheel->textOutOfSpinFormat = Localization::Get(TextId::Event_LuckySpinOutOfSpin);
    wheel->textSpinsButtonNormal = Localization::Get(TextId::Event_LuckySpinBtnSpin);
    wheel->textSpinButtonOutOfSpin = Localization::Get(TextId::Event_LuckySpinBtnOutOfSpin);
    wheel->textNoAd = Localization::Get(TextId::Common_CannotWatchAds);
    wheel->refreshesBehindLoadingScreen = true;
    wheel->onSpinningChanged.Add(this, [](bool spins) { OnChangeStatusSpin().Post(spins); });
}

Task<> EventOverviewPanelLuckySpin::OnFetchData() {
    if (wheel->IsBusy()) co_return;
    const auto gifts = APIManager::Data().OnlineGiftViewModel;
    wheel->ApplySpinStatus(gifts->onlineGiftData); // what is known already needn't wait for the server
    const auto fresh = co_await Logged(gifts->GetOnlineGiftData());
    if (fresh && !wheel->IsBusy()) wheel->ApplySpinStatus(*fresh);
}

} // namespace game
