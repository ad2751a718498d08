#pragma once
#include "engine/data/OrderedMap.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

#include <cstdint>
#include <string>

namespace game {

/// A button that a screen switches between looks: `button->SetGrey(false)`.
class UltimateButton final : public engine::Button {
public:
    enum class State : std::int32_t { green, red, grey, yellow };
    struct ButtonAppearanceConfig {
        std::string style;              // the button's box
        engine::Ref<engine::Text> text; // with a wording of its own; none: the text that is shown stays
        REFLECT(ButtonAppearanceConfig, style, text)
    };

    State initState = State::green;
    ButtonAppearanceConfig greenConfig{.style = "button.green"};
    ButtonAppearanceConfig yellowConfig{.style = "button.gold"};
    ButtonAppearanceConfig redConfig{.style = "button.red"};
    ButtonAppearanceConfig greyConfig{.style = "button.slate"};
    engine::Ref<engine::Image> imageButton;
    engine::Ref<engine::Text> text; // the one that is shown
    REFLECT_DERIVED(UltimateButton, Button, initState, greenConfig, yellowConfig, redConfig, greyConfig, imageButton,
                    text)

    /// A number that is none of its states changes nothing.
    void SetState(State state, bool isInteractable = true);
    void SetGreen(bool isInteractable = true) { SetState(State::green, isInteractable); }
    void SetRed(bool isInteractable = true) { SetState(State::red, isInteractable); }
    void SetGrey(bool isInteractable = true) { SetState(State::grey, isInteractable); }
    void SetYellow(bool isInteractable = true) { SetState(State::yellow, isInteractable); }
    /// Other looks keep a wording of their own.
    void SetText(const std::string& newText) { text->text = newText; }
    /// Greys or brightens the button's box; an empty material takes that off.
    void SetImageMaterial(const engine::OrderedMap<std::string, float>& material) { imageButton->SetValues(material); }

    void OnCreated() override;

private:
    const ButtonAppearanceConfig* LookOf(State state) const;
    void HideAllTexts();

    bool isSetted = false;
};

REFLECT_NAMED_ENUM(UltimateButton::State, green, red, grey, yellow)

} // namespace game
