#include "game/ui/windows/ReconnectPopup.h"

#include "engine/core/Time.h"
#include "engine/ui/Text.h"

namespace game {
namespace {

constexpr int dotStates = 3; // none, one and two
constexpr float dotSeconds = 1;

} // namespace

void ReconnectPopup::OnEnabled() {
    ShowDots(0);
}

void ReconnectPopup::OnFrame() {
    currentTime -= engine::Time::Delta();
    if (currentTime <= 0) ShowDots((dotCount + 1) % dotStates);
}

void ReconnectPopup::ShowDots(int count) {
    dotCount = count;
    currentTime = dotSeconds;
    textReconnecting->text = content + std::string(count, '.');
}

} // namespace game
