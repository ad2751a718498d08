/*
 * Fills a question from its data and runs the callback of the button that is clicked. `SetData`
 * stores the data because `Answer` needs it again at the click.
 */
#include "game/ui/popups/ConfirmPopup.h"

#include "engine/core/SceneObject.h"
#include "engine/screens/Popup.h"

using namespace engine;

namespace game {

void ConfirmPopup::OnCreated() {
    ButtonConfirm->onClick.Add(this, &ConfirmPopup::OnConfirmClick);
    ButtonCancel->onClick.Add(this, &ConfirmPopup::OnCancelClick);
}

void ConfirmPopup::SetData(ConfirmPopupData newData) {
    data = std::move(newData);
    TextTitle->text = data.title;
    TextContent->text = data.message;
    TextConfirm->text = data.textConfirm;
    TextCancel->text = data.textCancel;

    SceneObject& confirm = *ButtonConfirm->GetObject().Parent();
    confirm.SetActive(data.isShowConfirm);
    ButtonCancel->GetObject().Parent()->SetActive(data.isShowCancel);
    // Index 0 puts the confirm button's holder before its siblings; without the flag the order of
    // the layout stands.
    if (data.isConfirmOnLeft) confirm.SetSiblingIndex(0);

    auto* popup = GetComponent<Popup>();
    // Past this line the popup no longer hides by itself, not even on its buttons. `Answer` then
    // decides: it still hides a closeable one, while for the others the callback has to.
    if (!popup || (data.isCloseable && !data.mustBeAnswered)) return;
    popup->hidesOnAnyButton = false;
    popup->hidesOnBackButton = false;
    popup->hidesOnOverlayClick = false;
}

void ConfirmPopup::Hide() {
    if (auto* popup = GetComponent<Popup>()) popup->Hide();
}

// The action is a copy, so it stays whole even if it calls `SetData` and thereby replaces `data`
// while it runs.
void ConfirmPopup::Answer(std::function<void()> action) {
    if (data.isCloseable) Hide();
    if (action) action();
}

} // namespace game
