/*
 * Maps each state to a configured look, then applies its box style, its text and whether the
 * button can be pressed. Setting a state before creation keeps the initial one from being applied.
 */
#include "game/ui/widgets/UltimateButton.h"

#include "engine/core/SceneObject.h"

namespace game {

void UltimateButton::OnCreated() {
    // A screen may have chosen a look before the button was ever seen.
    if (!isSetted) SetState(initState);
}

void UltimateButton::SetState(State state, bool isInteractable) {
    isSetted = true;
    const ButtonAppearanceConfig* look = LookOf(state);
    if (!look) return;
    interactable = isInteractable;
    imageButton->style = look->style;
    if (!look->text) return;
    // Runs while `text` still points to the old label, so that one is hidden too, even if it
    // belongs to no look.
    HideAllTexts();
    text = look->text;
    text->GetObject().SetActive(true);
}

const UltimateButton::ButtonAppearanceConfig* UltimateButton::LookOf(State state) const {
    switch (state) {
    case State::green: return &greenConfig;
    case State::red: return &redConfig;
    case State::grey: return &greyConfig;
    case State::yellow: return &yellowConfig;
    }
    return nullptr;
}

void UltimateButton::HideAllTexts() {
    for (const auto& shown : {text, greenConfig.text, yellowConfig.text, redConfig.text, greyConfig.text}) {
        if (shown) shown->GetObject().SetActive(false);
    }
}

} // namespace game
