#include "game/meta/menu/hub/WorldBossButton.h"

#include "engine/core/Time.h"
#include "engine/data/TextFormat.h"
#include "game/core/time/ExtensionTime.h"

#include <algorithm>
#include <cmath>

namespace game {

void WorldBossButton::SetStatus(bool isClosed, std::optional<float> seconds) {
    openHolder->SetActive(!isClosed);
    closedHolder->SetActive(isClosed);
    button->interactable = !isClosed;
    eventDuration = seconds.value_or(0);
    ShowTime();
}

void WorldBossButton::OnFrame() {
    if (eventDuration <= 0) return;
    const float before = eventDuration;
    eventDuration = std::max(0.0f, eventDuration - engine::Time::Delta());
    if (std::floor(before) != std::floor(eventDuration)) ShowTime();
    if (eventDuration == 0 && onWorldBossOpen) onWorldBossOpen();
}

void WorldBossButton::ShowTime() {
    textCloseRemainTime->text =
        engine::FormatText(closeRemainTimeFormat, ExtensionTime::CalculateRefreshTime(eventDuration));
}

} // namespace game
