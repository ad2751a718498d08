#pragma once
#include <cstdint>
#include <memory>

namespace engine {
struct WindowProperties;
struct PanelProperties;
} // namespace engine

namespace game {

enum class UINameType : std::int32_t;

/// Asks for a window or popup. Whoever has it opens it.
struct OpenWindowEventData {
    UINameType windowType{};
    std::shared_ptr<engine::WindowProperties> properties;
    bool isPopup = false;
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
