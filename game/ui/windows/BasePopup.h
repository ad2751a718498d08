#pragma once
#include "engine/screens/ScreenController.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiRect.h"

#include <glm/vec2.hpp>

namespace game {

struct BasePopupProperties : engine::WindowProperties {
    std::string title;
    std::string content;
    bool hideAfterPressConfirm = true; // for popups with these buttons
    bool hideAfterPressCancel = true;
    glm::vec2 size{800, 700};
};

/// A popup with a title and a text, in any size.
class BasePopup : public engine::WindowController<BasePopupProperties> {
public:
    engine::Ref<engine::Text> textTitle;
    engine::Ref<engine::Text> textContent;
    engine::Ref<engine::UiRect> popupTransform;
    REFLECT_DERIVED(BasePopup, WindowScreen, textTitle, textContent, popupTransform)

    virtual void SetSize(glm::vec2 size);
    void OnPropertiesSet() override;
};

} // namespace game
