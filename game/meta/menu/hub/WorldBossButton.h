#pragma once
#include "engine/core/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/ui/widgets/Countdown.h"

#include <functional>
#include <optional>
#include <string>

namespace game {

/// The lobby's way to the world boss, with the time until it opens or closes.
class WorldBossButton final : public engine::Component {
public:
    engine::Ref<engine::Button> button;
    engine::Ref<engine::SceneObject> openHolder;   // shown while it can be fought, and while there are results
    engine::Ref<engine::SceneObject> closedHolder; // shown otherwise
    engine::Ref<engine::Text> textOpen;
    engine::Ref<engine::Text> textCloseRemainTime;
    std::string closeRemainTimeFormat = "Open in <color=#0AFF22>{0}</color>";
    REFLECT(WorldBossButton, button, openHolder, closedHolder, textOpen, textCloseRemainTime, closeRemainTimeFormat)

    std::function<void()> onWorldBossOpen; // the time is over

    engine::Event<>& onClick() { return button->onClick; }
    void SetStatus(bool isClosed, std::optional<std::int64_t> seconds = {});
    /// The fights are over.
    void SetResults(std::int64_t seconds);

private:
    Countdown countdown{*this};
};

} // namespace game
