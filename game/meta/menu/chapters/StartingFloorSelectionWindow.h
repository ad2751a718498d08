/*
 * Declares a window that asks for one of three floors: its opener fills in the floors and a
 * callback, and the choice comes back through that callback.
 */
#pragma once
#include "engine/screens/ScreenController.h"
#include "engine/ui/Button.h"

#include <array>
#include <functional>

namespace game {

struct StartingFloorSelectionWindowProperties : engine::WindowProperties {
    std::array<int, 3> floors{};
    // May be empty; a press then does nothing.
    std::function<void(int floor)> onSelectFloor;
};

/// Offers three floors to start from. Its opener closes it.
class StartingFloorSelectionWindow final : public engine::WindowController<StartingFloorSelectionWindowProperties> {
public:
    engine::Ref<engine::Button> buttonSelection1;
    engine::Ref<engine::Button> buttonSelection2;
    engine::Ref<engine::Button> buttonSelection3;
    REFLECT_DERIVED(StartingFloorSelectionWindow, WindowScreen, buttonSelection1, buttonSelection2, buttonSelection3)

    void AddListeners() override;
    void OnPropertiesSet() override;

private:
    // The order here pairs buttons with `floors`: place 0 is buttonSelection1 and gets floors[0].
    // Both arrays hold three, so one index serves both.
    std::array<engine::Ref<engine::Button>, 3> Buttons() const {
        return {buttonSelection1, buttonSelection2, buttonSelection3};
    }
};

} // namespace game
