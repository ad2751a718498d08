#pragma once
#include "game/hud/BattleWindowProperties.h"
#include "game/hud/powerups/BuffSelector.h"

namespace game {

/// The card of a power-up that the player has touched in the pause window.
class BuffInfoWindow final : public engine::WindowController<BuffInfoWindowProperties> {
public:
    engine::Ref<BuffSelector> buffSelector;
    engine::Ref<engine::Button> button; // closes it
    REFLECT_DERIVED(BuffInfoWindow, WindowScreen, buffSelector, button)

    void AddListeners() override;
    void OnPropertiesSet() override;
    void OnBackKey() override { button->Click(); }

private:
    void RevealCard();
};

} // namespace game
