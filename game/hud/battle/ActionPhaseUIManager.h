#pragma once
#include "game/ui/windows/BaseUIManager.h"

namespace game {

class InGameWindow;

/// Holds the windows of a battle scene. The result window differs by mode: it is whichever lies below this object.
class ActionPhaseUIManager final : public BaseUIManager {
public:
    REFLECT_DERIVED(ActionPhaseUIManager, BaseUIManager)

    /// None until the windows are registered.
    InGameWindow* GetInGameWindow();

    void OnStarted() override;
};

} // namespace game
