#include "game/account/login/TogglePassword.h"

namespace game {

using Content = engine::InputField::ContentType;

void TogglePassword::Toggle() {
    Hide(inputFieldPassword->contentType != Content::Password);
}

void TogglePassword::Hide(bool isHidden) {
    inputFieldPassword->contentType = isHidden ? Content::Password : Content::Standard;
    icnToggle->sprite = isHidden ? sprOn : sprOff;
    icnToggle->SetNativeSize();
}

} // namespace game
