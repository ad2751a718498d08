#pragma once
#include "engine/tween/Tween.h"
#include "engine/ui/Text.h"
#include "game/ui/panels/BasePanel.h"

namespace game {

/// A short message above everything else. There is one at most: the next one replaces it.
///
///     ToastNew::Show("Copied", 1.5f);
class ToastNew final : public BasePanel {
public:
    engine::Ref<engine::Text> txtMessage;
    REFLECT_DERIVED(ToastNew, BasePanel, txtMessage)

    static void Show(const std::string& message, float delayTime = usualSeconds);
    static void ShowToastComingSoon() { Show("Coming soon!"); }
    static void ShowToastMaintenance() { Show("Function is under maintenance"); }

    void TurnOff() override;

    static constexpr float usualSeconds = 1.5f;

private:
    engine::Tween _coolDown;
};

} // namespace game
