/*
 * Fills one panel that is used again for each message, so every setup step also undoes what the
 * last message left. The two buttons run their callback and then close the panel; the cross and
 * the back key close it without one.
 */
#include "game/ui/panels/Notice.h"

#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "game/ui/panels/PanelM.h"

using namespace engine;

namespace game {

void Notice::Show(const std::string& message, Options options) {
    auto* notice = PanelM::OpenOnTop<Notice>();
    if (!notice) return;
    // `SetupPopup` and the button handlers read the options from here, so they must be stored
    // first.
    notice->options = std::move(options);
    notice->SetupPopup(message);
}

void Notice::AddListener() {
    btnConfirm->onClick.Add(this, &Notice::Confirm);
    btnCancel->onClick.Add(this, &Notice::Cancel);
    btnX->onClick.Add(this, &Notice::TurnOff);
    ipField->onValueChanged.Add(this, &Notice::CheckInput);
}

void Notice::SetupPopup(const std::string& message) {
    btnX->GetObject().SetActive(!options.forceChoose);
    txtHeader->text = options.header;
    SetupButton(*btnConfirm, options.txtConfirm);
    SetupButton(*btnCancel, options.txtCancel);
    // The parent of the confirm button is hidden too when neither button has a text.
    btnConfirm->GetObject().Parent()->SetActive(!options.txtConfirm.empty() || !options.txtCancel.empty());
    SetupInput();

    txtMessage->text = message;
    if (auto* view = txtMessage->GetInParents<ScrollView>()) view->SetShare({0, 0});
}

void Notice::SetupButton(Button& button, const std::string& text) {
    button.GetObject().SetActive(!text.empty());
    button.GetInChildren<Text>(true)->text = text;
}

void Notice::SetupInput() {
    bool hasInput = !options.placeholder.empty();
    ipField->GetObject().SetActive(hasInput);
    ipField->placeholder = options.placeholder;
    ipField->SetTextSilently(options.inputText);
    // The last message may have left the button disabled by an empty input, and one without an
    // input field must be confirmable.
    btnConfirm->interactable = true;
    if (!hasInput) return;
    // The text was set silently, so the check is made by hand: an empty `inputText` disables
    // confirming until something is typed.
    CheckInput(options.inputText);
    if (options.autoSelectInput) ipField->Focus();
}

void Notice::CheckInput(const std::string& value) {
    btnConfirm->interactable = !value.empty();
}

// The callback is taken by value because it may itself show a notice, which replaces `options`
// while it runs.
void Notice::Answer(Callback callback) {
    if (callback) callback(ipField->GetText());
    TurnOff();
}

void Notice::BackClick() {
    // With `forceChoose` the cross is hidden, and the back key then does nothing.
    if (btnX->GetObject().IsActiveSelf()) TurnOff();
}

} // namespace game
