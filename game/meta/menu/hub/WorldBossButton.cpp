#include "game/meta/menu/hub/WorldBossButton.h"

#include "engine/data/TextFormat.h"

#include <algorithm>

namespace game {

void WorldBossButton::SetResults(std::int64_t seconds) {
    SetStatus(false, seconds);
    textOpen->text = "Results";
}

void WorldBossButton::SetStatus(bool isClosed, std::optional<std::int64_t> seconds) {
    textOpen->text = "Open";
    openHolder->SetActive(!isClosed);
    closedHolder->SetActive(isClosed);
    button->interactable = !isClosed;
    auto showTime = [this](std::int64_t left) {
        textCloseRemainTime->text = engine::FormatText(closeRemainTimeFormat, Countdown::Clock(left));
    };
    if (!seconds) {
        countdown.Stop();
        return showTime(0);
    }
    // A state includes its last second, so the next one is at least a second away.
    countdown.Start(Countdown::In(std::max<std::int64_t>(*seconds, 1)), showTime, onWorldBossOpen);
}

} // namespace game
