#pragma once
#include "engine/core/Task.h"
#include "engine/screens/ScreenController.h"
#include "engine/ui/Button.h"
#include "game/meta/shop/rewards/OnlineGiftWheel.h"

#include <memory>

namespace game {

struct MenuRequest;

struct SpinOnlineGiftWindowProperties : engine::WindowProperties {
    std::shared_ptr<OnlineGiftData> onlineGiftData;
};

/// The daily prize wheel as a popup. It can't be left during a spin or a refresh.
class SpinOnlineGiftWindow final : public engine::WindowController<SpinOnlineGiftWindowProperties> {
public:
    engine::Ref<engine::Button> buttonBack;
    engine::Ref<OnlineGiftWheel> wheel;
    REFLECT_DERIVED(SpinOnlineGiftWindow, WindowScreen, buttonBack, wheel)

    void AddListeners() override;
    void OnPropertiesSet() override { wheel->ApplySpinStatus(Properties().onlineGiftData); }

private:
    void OnBackClicked();
};

engine::Task<> OpenLuckySpinsWindow(MenuRequest request);

} // namespace game
