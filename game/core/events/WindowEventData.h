#pragma once
#include "game/core/UINameType.h"

#include <memory>
#include <utility>

namespace engine {
struct WindowProperties;
struct PanelProperties;
} // namespace engine

namespace game {

/// Asks for a window or popup. Whoever has it opens it.
struct OpenWindowEventData {
    UINameType windowType{};
    std::shared_ptr<engine::WindowProperties> properties;
    bool isPopup = false;
    bool isEmptyProperties = false; // opens without properties

    OpenWindowEventData() = default;
    explicit OpenWindowEventData(UINameType windowType, std::shared_ptr<engine::WindowProperties> properties = nullptr,
                                 bool isEmptyProperties = false, bool isPopup = false)
        : windowType(windowType), properties(std::move(properties)), isPopup(isPopup),
          isEmptyProperties(isEmptyProperties) {}
};

struct CloseWindowEventData {
    UINameType windowType{};
};

struct ShowPanelEventData {
    UINameType panelType{};
    std::shared_ptr<engine::PanelProperties> properties;
};

struct HidePanelEventData {
    UINameType panelType{};
};

} // namespace game
