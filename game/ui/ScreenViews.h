#pragma once
#include "engine/core/App.h"
#include "engine/core/Event.h"

#include <string>

namespace game {

/// Something that a player got to see.
struct ScreenView {
    std::string eventName;
    std::string screenName;
};

/// Panels and changes of scene tell it here; analytics listens.
inline const engine::PerApp<engine::Event<const ScreenView&>> ScreenViews;

} // namespace game
