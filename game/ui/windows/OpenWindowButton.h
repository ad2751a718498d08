#pragma once
#include "engine/core/SceneObject.h"
#include "engine/data/Reflect.h"
#include "game/core/UINameType.h"

namespace game {

/// Makes the button on its object open a window.
class OpenWindowButton final : public engine::Component {
public:
    UINameType window = UINameType::Undefined;
    bool isPopup = false; // listed as a popup by the manager that opens it
    REFLECT(OpenWindowButton, window, isPopup)

    void OnStarted() override;
};

} // namespace game
