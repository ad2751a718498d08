#include "game/ui/windows/OverlayUI.h"

#include "engine/core/Faults.h"
#include "engine/core/Scenes.h"
#include "engine/screens/Popup.h"
#include "engine/ui/UiRect.h"
#include "game/backend/clients/APIGame.h"
#include "game/backend/core/ErrorScreens.h"
#include "game/backend/core/ExtensionException.h"
#include "game/backend/core/Failures.h"
#include "game/backend/core/OpenRequests.h"
#include "game/core/GameSceneManager.h"
#include "game/core/SceneLoadParameters.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/events/WindowEventData.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/panels/ToastNew.h"
#include "game/ui/popups/ConfirmPopup.h"
#include "game/ui/windows/ItemDetailPopupProperties.h"

using namespace engine;

namespace game {
namespace {

const PerApp<Ref<OverlayUI>> instance;

/// Whoever has read that the connection was lost looks whether it is back.
void ConfirmError(const std::function<void()>& callback) {
    if (callback) callback();
    if (openRequests->isInDoubt) connectionServices->catchUp();
}

void ShowErrorPopup(const ErrorPopup& error) {
    SpecialExtensionUI::ShowConfirm({.message = error.message,
                                     .title = error.title,
                                     .textConfirm = error.textConfirm,
                                     .onConfirm = std::bind_front(ConfirmError, error.confirmCallback),
                                     .textCancel = error.textCancel,
                                     .onCancel = error.cancelCallback,
                                     .isShowCancel = error.isShowCancel,
                                     .mustBeAnswered = error.confirmCallback != nullptr,
                                     .isOnlyOne = error.isOnlyOne});
}

} // namespace

Ref<OverlayUI>& OverlayUI::Instance() {
    return *instance;
}

void OverlayUI::FillErrorScreens() {
    errorScreens->hideApiLoadingScreen = SpecialExtensionUI::HideApiLoadingScreen;
    errorScreens->showConfirm = ShowErrorPopup;
}

void OverlayUI::OnCreated() {
    if (Instance()) return Destroy(&GetObject());
    Instance() = this;
    GetObject().KeepAcrossScenes();

    EventDispatcher& bus = APIEventManager::Dispatcher();
    bus.RegisterListener(EventID::OpenWindow, this, &OverlayUI::OnOpenWindow);
    bus.RegisterListener(EventID::CloseWindow, this, &OverlayUI::OnCloseWindow);
    bus.RegisterListener(EventID::ShowPanel, this, &OverlayUI::OnShowPanel);
    bus.RegisterListener(EventID::HidePanel, this, &OverlayUI::OnHidePanel);
    bus.RegisterListener(EventID::SceneStartLoading, this, &OverlayUI::OnSceneStartLoading);
    bus.RegisterListener(EventID::SceneFinishLoading, this, &OverlayUI::OnSceneFinishLoading);
    GameSceneManager::onLoadFailed->Add(this, &OverlayUI::OnSceneLoadFailed);
}

void OverlayUI::OnOpenWindow(const OpenWindowEventData& request) {
    ReportIfNobodyHolds(request);
    switch (request.windowType) {
    case UINameType::SceneLoadingScreen: return; // comes only with a change of scene
    case UINameType::LoadingScreen:
    case UINameType::ApiLoadingScreen: return ShowLoading(request.windowType, request.properties);
    case UINameType::EventLeaderboardRewardPopup: return OpenPopup(request.windowType, request.properties);
    case UINameType::ItemDetailPopup: return Start(ShowItemDetail(request.properties));
    default: return OpenWindow(request.windowType, request.properties);
    }
}

void OverlayUI::ReportIfNobodyHolds(const OpenWindowEventData& request) {
    if (Holds(request.windowType, true) || Holds(request.windowType, false)) return;
    auto holds = [&](BaseUIManager* manager) { return manager->Holds(request.windowType, !request.isPopup); };
    if (std::ranges::any_of(FindAll<BaseUIManager>(), holds)) return;
    Faults::Report("No manager opens {} as a {}", EnumName(request.windowType), request.isPopup ? "popup" : "window");
}

void OverlayUI::OnCloseWindow(const CloseWindowEventData& request) {
    HideLoading(request.windowType);
}

void OverlayUI::OnShowPanel(const ShowPanelEventData& request) {
    auto holds = [&](BaseUIManager* manager) { return manager->IsPanelRegistered(request.panelType); };
    if (!std::ranges::any_of(FindAll<BaseUIManager>(), holds)) {
        Faults::Report("No manager has the panel {}", EnumName(request.panelType));
    }
    ShowPanel(request.panelType, request.properties);
}

void OverlayUI::OnHidePanel(const HidePanelEventData& request) {
    HidePanel(request.panelType);
}

void OverlayUI::OnSceneStartLoading(const SceneLoadParameters& parameters) {
    if (parameters.ShowLoadingScreen) ShowLoading(UINameType::SceneLoadingScreen);
}

void OverlayUI::OnSceneFinishLoading(const SceneLoadParameters& parameters) {
    if (parameters.ShowLoadingScreen && parameters.AutoHideLoadingScreen) HideLoading(UINameType::SceneLoadingScreen);
}

void OverlayUI::OnSceneLoadFailed(const std::exception& failure) {
    HideLoading(UINameType::SceneLoadingScreen);
    ExtensionException::ShowException(failure);
}

static bool IsInSight(const Ref<UiRect>& place) {
    return place && place->GetObject().IsActive() && !Popup::IsAnyAbove(place->GetObject());
}

Task<> OverlayUI::ShowItemDetail(std::shared_ptr<WindowProperties> properties) {
    auto& wanted = dynamic_cast<ItemDetailPopupProperties&>(*properties);
    const bool hasPlace = static_cast<bool>(wanted.parent);
    int request = ++itemRequests;
    const auto data = co_await Shown(API::APIGame->GetItemDetailData(wanted.itemID));
    if (!data || request != itemRequests) co_return;
    if (hasPlace && !IsInSight(wanted.parent)) co_return; // the player has gone elsewhere
    if (!*data) co_return ToastNew::Show("Can not see info of this item");
    wanted.data = *data;
    OpenWindow(UINameType::ItemDetailPopup, properties);
}

void OverlayUI::ShowLoading(UINameType screen, std::shared_ptr<WindowProperties> properties) {
    if (shownLoadingScreens.contains(screen)) return;
    OpenWindow(screen, std::move(properties));
    shownLoadingScreens.insert(screen);
}

void OverlayUI::HideLoading(UINameType screen) {
    if (shownLoadingScreens.erase(screen) > 0) CloseWindow(screen);
}

} // namespace game
