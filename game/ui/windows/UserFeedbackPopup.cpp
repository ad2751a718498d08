#include "game/ui/windows/UserFeedbackPopup.h"

#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"

namespace game {

void UserFeedbackPopup::AddListeners() {
    buttonCloseWindow->onClick.Add(this, &UserFeedbackPopup::OnClose);
    buttonSendFeedback->onClick.Add(this, &UserFeedbackPopup::OnSendFeedback);
}

void UserFeedbackPopup::OnPropertiesSet() {
    textTitle->text = Properties().title;
    textContent->text = Properties().content;
    for (auto& field : {textEmail, textName, textComment}) field->SetText("");
}

void UserFeedbackPopup::OnClose() {
    auto onClose = Properties().onClose;
    UI_Close();
    if (onClose) onClose();
}

void UserFeedbackPopup::OnSendFeedback() {
    auto onSend = Properties().onSendFeedbackCallback;
    UI_Close();
    if (onSend) onSend(textEmail->GetText(), textName->GetText(), textComment->GetText());
}

} // namespace game
