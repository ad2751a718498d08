#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace game {

/// One of the difficulty buttons above the chapters. The chosen one lifts its icon and shows its name.
class ButtonDifficult final : public engine::Component {
public:
    engine::Ref<engine::Button> button;
    engine::Ref<engine::Image> icon;
    engine::Ref<engine::Image> highlightObject;
    engine::Ref<engine::Text> textDifficult;
    glm::vec2 normalIconAnchorPos{0, 0};
    glm::vec2 selectedIconAnchorPos{0, 30};
    REFLECT(ButtonDifficult, button, icon, highlightObject, textDifficult, normalIconAnchorPos, selectedIconAnchorPos)

    engine::Event<ButtonDifficult&> onSelect;

    void Active(bool selected, bool animated);

    void OnCreated() override;
};

} // namespace game
