#include "game/arena/world/hud/HudWidgets.h"

#include "engine/core/Time.h"
#include "engine/network/Network.h"
#include "engine/tween/UiTweens.h"
#include "game/arena/world/overhead/ArenaCharacterHeadUI.h"
#include "game/arena/world/powerups/PowerUpCollector.h"

using namespace engine;

namespace arena {

void TakeDamageScreenVfx::Trigger() {
    constexpr float riseSeconds = 0.1f;
    tweenShow.Kill();
    imageHit->alpha = 0;
    tweenShow = StartSequence(*this);
    tweenShow.Append(TweenAlpha(*imageHit, flashAlpha, riseSeconds)).Append(TweenAlpha(*imageHit, 0, visibleTime));
}

int PingDisplayController::WithoutTicks(int roundTrip, double tickInterval) {
    const int rest = roundTrip - static_cast<int>(tickInterval * 2000);
    return rest > 0 ? rest : roundTrip;
}

void PingDisplayController::OnFrame() {
    updateTick = std::max(0.0f, updateTick - Time::Delta());
    if (updateTick > 0) return;
    updateTick = updateTickTime;
    const int roundTrip = static_cast<int>(std::lround(network->RoundTripTime() * 1000));
    textPing->text = fmt::format("{} ms", hideTickRate ? WithoutTicks(roundTrip, 1 / Network::frameRate) : roundTrip);
}

void PowerUpCollectorUIHandler::OnCreated() {
    ShowCount(0);
    GetComponent<PowerUpCollector>()->onPowerUpCountChanged.Add(this, &PowerUpCollectorUIHandler::ShowCount);
}

void PowerUpCollectorUIHandler::ShowCount(int count) {
    WorldLabel& label = *ArenaCharacterHeadUI::Of(*this)->textPowerUpCollected;
    label.GetObject().SetActive(count != 0);
    label.text = std::to_string(count);
}

} // namespace arena
