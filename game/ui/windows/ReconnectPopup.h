#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"
#include "engine/ui/Text.h"

namespace game {

/// "Reconnecting", with dots that come and go each second.
class ReconnectPopup final : public engine::Component {
public:
    engine::Ref<engine::Text> textReconnecting;
    std::string content = "Reconnecting";
    REFLECT(ReconnectPopup, textReconnecting, content)

    void OnEnabled() override;
    void OnFrame() override;

private:
    void ShowDots(int count);

    int dotCount = 0;
    float currentTime = 0; // seconds left
};

} // namespace game
