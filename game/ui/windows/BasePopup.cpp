/*
 * Copies title, text and size into the layout whenever properties are set; a derived popup may
 * override how it is sized.
 */
#include "game/ui/windows/BasePopup.h"

#include "engine/ui/Text.h"
#include "engine/ui/UiRect.h"

namespace game {

void BasePopup::OnPropertiesSet() {
    textTitle->text = Properties().title;
    textContent->text = Properties().content;
    SetSize(Properties().size);
}

void BasePopup::SetSize(glm::vec2 size) {
    popupTransform->sizeDelta = size;
}

} // namespace game
