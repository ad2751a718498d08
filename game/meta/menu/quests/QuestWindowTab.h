/*
 * Draws a tab's button as selected or normal and shows or hides its dot; the two are independent,
 * so a tab that isn't open can still call for attention.
 */
#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"

#include <string>

namespace game {

/// A tab's button, with a red dot that the tab's content sets.
class QuestWindowTab final : public engine::Component {
public:
    enum class State { Normal, Selected };

    engine::Ref<engine::SceneObject> selectionObject, notificationObject;
    engine::Ref<engine::Image> backgroundImage;
    std::string normalBackground = "tab", selectedBackground = "tab.lit"; // boxes of the theme
    engine::Ref<engine::Button> button;
    REFLECT(QuestWindowTab, selectionObject, notificationObject, backgroundImage, normalBackground, selectedBackground,
            button)

    void SetState(State state) {
        selectionObject->SetActive(state == State::Selected);
        backgroundImage->style = state == State::Selected ? selectedBackground : normalBackground;
    }
    void SetHaveNotification(bool value) { notificationObject->SetActive(value); }
    // Switches off the object itself, whatever the state, and no method here turns it on again.
    void Hide() { GetObject().SetActive(false); }
};

} // namespace game
