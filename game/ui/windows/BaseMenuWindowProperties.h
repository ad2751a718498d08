#pragma once
#include "engine/screens/ScreenController.h"
#include "game/ui/windows/IHeaderBarAppearanceConfig.h"

#include <cstdint>

namespace game {

enum class UINameType : std::int32_t;

/// Base of the records of main-menu windows. What the header bar shows meanwhile is set in their constructors:
///
///     struct PetWindowProperties : BaseMenuWindowProperties {
///         PetWindowProperties() : BaseMenuWindowProperties("Pets") {}
///     };
struct BaseMenuWindowProperties : engine::WindowProperties, IHeaderBarAppearanceConfig {
    /// Without a header bar.
    BaseMenuWindowProperties() = default;
    /// With the title, all buttons, and a way back to the lobby or to another window.
    explicit BaseMenuWindowProperties(std::string title);
    BaseMenuWindowProperties(std::string title, UINameType parent);
};

} // namespace game
