/*
 * Creates the shared popups from their templates, fills them and shows them. The confirm, notice
 * and error calls all end in the `ShowConfirm` that takes a `ConfirmPopupData`, which sets the
 * data before the popup is shown. The loading, reconnecting and airdrop popups go through
 * `ShowOne`, which keeps one reference for each name in `shownPopups`. Shows are not counted:
 * after two calls of `ShowLoading`, a single `HideLoading` hides the popup.
 */
#include "game/ui/popups/ControllerPopup.h"

#include "engine/core/App.h"
#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "game/core/OfLogin.h"
#include "game/ui/UIId.h"
#include "game/ui/windows/LoadingProcessBar.h"

#include <map>

using namespace engine;
using game::UIId::UIPopupName;

namespace game {
namespace {

struct ShownPopups {
    std::map<UIPopupName, Ref<Popup>> single;  // those of which there is one at most
    std::map<std::string, Ref<Popup>> onlyOne; // of `ConfirmPopupData::isOnlyOne`, by their message
    OfLogin<bool> isAirDropShowed;
};
const PerApp<ShownPopups> shownPopups;

/// The one that is shown, or a new one; none when there is no template.
Popup* ShowOne(UIPopupName name) {
    Ref<Popup>& shown = shownPopups->single[name];
    // A popup that still exists is used again; a new one is only fetched when the entry is empty
    // or its popup is gone. The name of the enum value is the name of the template.
    if (!shown) shown = Popup::Get(EnumName(name));
    if (shown) shown->Show();
    return shown.Get();
}

void HideOne(UIPopupName name) {
    // The entry is emptied before hiding, so a show that follows fetches a new popup instead of
    // reusing one that is about to go.
    Ref<Popup> shown = std::exchange(shownPopups->single[name], nullptr);
    if (shown) shown->Hide();
}

} // namespace

Popup& ControllerPopup::ShowConfirm(ConfirmPopupData data) {
    // Only the message is compared. A call with the same message but another title or other
    // callbacks gets the popup that is there already, and its own data is dropped. Once that popup
    // is gone the ref counts as empty and the question can be asked again.
    if (data.isOnlyOne && shownPopups->onlyOne[data.message]) return *shownPopups->onlyOne[data.message];
    Ref<Popup> popup = Popup::Get(EnumName(UIPopupName::ConfirmPopup));
    // This has to come before `SetData`, which moves `data` away and with it the message that
    // serves as the key.
    if (data.isOnlyOne) shownPopups->onlyOne[data.message] = popup;
    Ref<ConfirmPopup> question = popup->GetComponent<ConfirmPopup>();
    question->SetData(std::move(data));
    popup->Show();
    return *popup;
}

Popup& ControllerPopup::ShowConfirm(const std::string& message, Action onConfirm) {
    return ShowConfirm({.message = message,
                        .title = "Notice",
                        .textConfirm = "Confirm",
                        .onConfirm = std::move(onConfirm),
                        .isShowCancel = true});
}

Popup& ControllerPopup::ShowNotice(const std::string& message, Action onConfirm) {
    // `onConfirm` is copied here, not moved, because the same initializer tests it once more for
    // `mustBeAnswered`; after a move it could be empty by then.
    return ShowConfirm(
        {.message = message, .title = "Notice", .onConfirm = onConfirm, .mustBeAnswered = onConfirm != nullptr});
}

Popup& ControllerPopup::ShowError(const std::string& message, Action onConfirm) {
    return ShowConfirm(
        {.message = message, .title = "Error", .onConfirm = onConfirm, .mustBeAnswered = onConfirm != nullptr});
}

void ControllerPopup::ShowIAPConfirm(const std::string& message, const std::string& title, float price, int priceItemId,
                                     Action onConfirm) {
    Ref<Popup> popup = Popup::Get(EnumName(UIPopupName::IAPConfirmPopup));
    // The component is found by its interface, so nothing here depends on the class that
    // implements it.
    Ref<IIAPConfirmPopup> question = popup->GetComponent<IIAPConfirmPopup>();
    question->SetData(message, title, price, priceItemId, std::move(onConfirm));
    popup->Show();
}

void ControllerPopup::ShowLoadingProcessBar(std::vector<std::string> notes) {
    if (Popup* popup = ShowOne(UIPopupName::LoadingProcessBar)) {
        // The notes are set on each call, so a call while the bar is up hands its own notes to the
        // same popup.
        popup->GetInChildren<LoadingProcessBar>()->SetNotes(std::move(notes));
    }
}

void ControllerPopup::HideLoadingProcessBar() {
    HideOne(UIPopupName::LoadingProcessBar);
}

void ControllerPopup::ShowArenaReconnecting() {
    Log::Info("Show arena connecting");
    ShowOne(UIPopupName::ReconnectGamePopup);
}

void ControllerPopup::HideArenaConnectGamePopup() {
    HideOne(UIPopupName::ReconnectGamePopup);
}

void ControllerPopup::ShowLoading() {
    ShowOne(UIPopupName::ApiLoadingPopup);
}

void ControllerPopup::HideLoading() {
    HideOne(UIPopupName::ApiLoadingPopup);
}

void ControllerPopup::ShowAirDropPopup() {
    // `std::exchange` reads and sets the flag in one step: the first call gets false and goes on,
    // later ones get true and return. The flag is set even when no template is found.
    if (std::exchange(*shownPopups->isAirDropShowed, true)) return;
    ShowOne(UIPopupName::AirdropPopupInformation);
}

} // namespace game
