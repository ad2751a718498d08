#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"

#include <string>

namespace game {

/// Shows or hides what stands in a password field.
class TogglePassword final : public engine::Component {
public:
    engine::Ref<engine::Image> icnToggle;
    std::string sprOn;  // while the password is hidden
    std::string sprOff; // while it can be read
    engine::Ref<engine::InputField> inputFieldPassword;
    REFLECT(TogglePassword, icnToggle, sprOn, sprOff, inputFieldPassword)

    void Init() { Hide(true); }
    void Toggle();

private:
    void Hide(bool isHidden);
};

} // namespace game
